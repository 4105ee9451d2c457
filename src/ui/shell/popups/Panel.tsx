import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/kit/theme';
import type { PanelCorners } from './modalProps';

interface PanelProps {
  readonly corners?: PanelCorners;
  readonly children: ReactNode;
}

/**
 * The ground of a popup's content. It takes the focus first, so that no button is pressed by a key that was
 * meant for the screen below.
 */
export function Panel({ corners, children }: PanelProps) {
  const { palette } = useTheme();
  return (
    <View
      tabIndex={-1}
      accessibilityViewIsModal
      style={[styles.panel, { backgroundColor: palette.appLayerBackground2.main }, corners]}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    maxWidth: '100%',
    maxHeight: '100%',
    overflow: 'hidden',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
});
