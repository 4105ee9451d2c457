/*
 * Builds the address and password fields on one shared row, which handles focus, the underline and
 * the text events. The parent gets the text through onChange and keeps it; no value is passed back
 * into the input. Beside the text, the address field shows a mark once the address is valid, and
 * the password field a button that shows or hides it.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { Animated, StyleSheet, TextInput, type TextInputProps, View } from 'react-native';
import { isValidEmailAddress } from '@/core/utils';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { CheckCircleIcon, EyeIcon, EyeOffIcon } from './inputIcons';

interface InputProps {
  readonly onChange: (text: string) => void;
  readonly onSubmit: () => void;
}

/**
 * The native onChange hands over an event, so it is left out in favour of the one from InputProps,
 * which takes the text.
 */
interface InputRowProps extends InputProps, Omit<TextInputProps, 'onChange'> {
  readonly label: string;
  /** Beside the text. */
  readonly children: ReactNode;
}

/**
 * Props in others can replace the defaults above them, but not the handlers below. onChange is
 * called again with the final text when editing ends, so it must bear repeats. With autoFocus, a
 * row that appears later takes the focus, as the password row does in SignIn.
 */
function InputRow({ label, onChange, onSubmit, children, ...others }: InputRowProps) {
  const { typography } = useTheme();
  const [isFocused, setFocused] = useState(false);
  return (
    <View style={[styles.row, isFocused && styles.focusedRow]}>
      <TextInput
        autoFocus
        autoCapitalize="none"
        autoCorrect={false}
        blurOnSubmit={false}
        placeholder={label}
        placeholderTextColor="#ddd"
        aria-label={label}
        {...others}
        onChangeText={onChange}
        onEndEditing={({ nativeEvent }) => onChange(nativeEvent.text)}
        onSubmitEditing={onSubmit}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={[typography.normal16px, styles.input]}
      />
      {children}
    </View>
  );
}

/** The field keeps the blanks around an address, and hands on none. */
export function EmailInput({ email, onChange, ...others }: InputProps & { readonly email: string }) {
  return (
    <InputRow
      label="Your Email Address"
      inputMode="email"
      autoComplete="off"
      onChange={(text) => onChange(text.trim())}
      {...others}
    >
      {isValidEmailAddress(email) && <ValidMark />}
    </InputRow>
  );
}

/**
 * Unlike the address, a password is handed on untrimmed.
 */
export function PasswordInput(props: InputProps) {
  const [isHidden, setHidden] = useState(true);
  return (
    <InputRow label="Your Password" autoComplete="current-password" secureTextEntry={isHidden} {...props}>
      <TouchableWrapper
        isTouchableOpacity
        role="button"
        aria-label={isHidden ? 'Show password' : 'Hide password'}
        onPress={() => setHidden(!isHidden)}
      >
        {isHidden ? <EyeOffIcon /> : <EyeIcon />}
      </TouchableWrapper>
    </InputRow>
  );
}

/** Bounces in. */
function ValidMark() {
  // The initializer function makes one Animated.Value for the life of the mark. EmailInput mounts
  // the mark only while the address is valid, so the bounce plays again each time it becomes
  // valid.
  const [scale] = useState(() => new Animated.Value(0.3));
  useEffect(() => {
    Animated.spring(scale, { toValue: 1, friction: 3, useNativeDriver: false }).start();
  }, [scale]);
  return (
    <Animated.View aria-hidden style={{ transform: [{ scale }] }}>
      <CheckCircleIcon />
    </Animated.View>
  );
}

/**
 * Border and bottom padding add up to 2 in both states, 1 + 1 and 2 + 0, so the row keeps its
 * height when it gets the focus.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginBottom: 8,
    borderBottomWidth: 1,
    borderBottomColor: 'rgba(255, 255, 255, 0.6)',
    paddingBottom: 1,
  },
  focusedRow: { borderBottomWidth: 2, borderBottomColor: '#fff', paddingBottom: 0 },
  input: {
    flex: 1,
    minWidth: 0,
    height: 48,
    padding: 0,
    color: '#fff',
  },
});
