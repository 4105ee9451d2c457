import { StyleSheet, TextInput } from 'react-native';

/**
 * Android raises no keyboard for the field of a web page that takes the focus by itself, but one that is up stays for
 * it. So this unseen field raises it, until the page asks for the focus.
 */
export const KeyboardRaiser = () => <TextInput autoFocus aria-hidden style={styles.field} />;

const styles = StyleSheet.create({
  field: { position: 'absolute', width: 1, height: 1, padding: 0, opacity: 0 },
});
