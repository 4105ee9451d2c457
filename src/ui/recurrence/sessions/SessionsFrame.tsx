import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useTheme } from '@/ui/kit/theme';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { Sheet } from '@/ui/shell/popups/Sheet';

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
  return (
    <Sheet label={name} onClose={onClose} isFullHeight={fillsHeight}>
      <PopUpHeader title="Sessions" onClose={onClose} />
      <Text style={[typography.semiBold14px, styles.title, { color: palette.neutralShare1.main }]}>
        {title}
      </Text>
      {children}
    </Sheet>
  );
}

const styles = StyleSheet.create({
  title: { textAlign: 'center', paddingHorizontal: 24, paddingTop: 8, paddingBottom: 12 },
});
