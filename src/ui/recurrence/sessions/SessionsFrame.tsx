import type { ReactNode } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useTheme } from '@/ui/kit/theme';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { PopUpModal } from '@/ui/shell/popups/PopUpModal';

interface SessionsFrameProps {
  /** What a screen reader calls the popup. */
  readonly name: string;
  readonly title: string;
  readonly fillsHeight?: boolean;
  readonly onClose: () => void;
  readonly children: ReactNode;
}

/** What the list of sessions and the single session share. */
export function SessionsFrame({ name, title, fillsHeight, onClose, children }: SessionsFrameProps) {
  const { palette, typography } = useTheme();
  const { width, height } = useWindowDimensions();
  return (
    <PopUpModal isOpen aria-label={name} onClose={onClose}>
      <View style={[styles.body, { width }, fillsHeight && { height }]}>
        <PopUpHeader title="Sessions" onClose={onClose} />
        <Text style={[typography.semiBold14px, styles.title, { color: palette.neutralShare1.main }]}>
          {title}
        </Text>
        {children}
      </View>
    </PopUpModal>
  );
}

const styles = StyleSheet.create({
  body: { maxWidth: '100%', flexShrink: 1 },
  title: { textAlign: 'center', paddingHorizontal: 24, paddingTop: 8, paddingBottom: 12 },
});
