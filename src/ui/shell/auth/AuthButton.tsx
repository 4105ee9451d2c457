/*
 * Draws the buttons of the sign-in screens. The look decides border, fill, pressed colour and
 * default label colour together, and loading swaps the picture and label for a spinner.
 * HaveAccountButton is the same button with a fixed label and target, for screens that offer a way
 * to signing in.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text } from 'react-native';
import { LOGO_BG_COLOR_2022 } from '@/core/colors';
import { faces, useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { navigate } from '@/ui/shell/navigation/reference';
import { AuthScreens } from './authScreens';

interface AuthButtonProps {
  readonly label: string;
  readonly look?: 'filled' | 'outlined' | 'plain';
  readonly labelColor?: string;
  /** Stands before the label. */
  readonly picture?: ReactNode;
  /** Shows that the press is being worked on. */
  readonly isLoading?: boolean;
  /**
   * Loading doesn't hold presses back here, so a caller that must not run twice has to check for
   * it, as the submit functions of SignIn and SignUp do.
   */
  readonly onPress: () => void;
}

/**
 * The default labelColor can read look because look stands before it in the list. The aria-label
 * stays on the wrapper, so the button keeps its name while the spinner replaces the text.
 */
export function AuthButton({
  label,
  look = 'filled',
  labelColor = look === 'filled' ? LOGO_BG_COLOR_2022 : '#fff',
  picture,
  isLoading = false,
  onPress,
}: AuthButtonProps) {
  const { typography } = useTheme();
  return (
    <TouchableWrapper
      onPress={onPress}
      role="button"
      aria-label={label}
      aria-busy={isLoading}
      underlayColor={look === 'filled' ? '#D9E2EC' : 'rgba(255, 255, 255, 0.15)'}
      style={[styles.button, look !== 'plain' && styles.border, look === 'filled' && styles.filled]}
    >
      {isLoading ? (
        <ActivityIndicator aria-label="Loading" size="small" color={labelColor} />
      ) : (
        <>
          {picture}
          <Text style={[typography.semiBold15px, styles.label, { color: labelColor }]}>{label}</Text>
        </>
      )}
    </TouchableWrapper>
  );
}

export function HaveAccountButton() {
  return (
    <AuthButton
      look="outlined"
      label="I ALREADY HAVE A ZENTIMO ACCOUNT"
      onPress={() => navigate(AuthScreens.SignIn)}
    />
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 50,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderRadius: 4,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
  },
  border: { borderWidth: 1, borderColor: '#fff' },
  filled: { backgroundColor: '#fff' },
  label: { ...faces.bold, flexShrink: 1, textAlign: 'center' },
});
