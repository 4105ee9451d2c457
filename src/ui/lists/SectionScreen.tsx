import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ScreenHeader } from './chrome/ScreenHeader';

/** A screen of a section: its header over whatever the section lists. */
export function SectionScreen({ children }: { readonly children?: ReactNode }) {
  return (
    <View style={styles.screen}>
      <ScreenHeader />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: '#fff' } });
