import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/kit/theme';
import type { PanelCorners, PanelSize } from './modalProps';

interface PanelProps {
  readonly size?: PanelSize;
  readonly corners?: PanelCorners;
  readonly children: ReactNode;
}

/**
 * The ground of a popup's content. It takes the focus first, so that no button is pressed by a key that was
 * meant for the screen below.
 */
export function Panel({ size, corners, children }: PanelProps) {
  const { palette } = useTheme();
  return (
    <View
      tabIndex={-1}
      accessibilityViewIsModal
      style={[
        styles.panel,
        size && styles[size],
        { backgroundColor: palette.appLayerBackground2.main },
        corners,
      ]}
    >
      {children}
    </View>
  );
}

const wide = { width: '100%', maxWidth: 600 } as const;

const styles = StyleSheet.create({
  panel: {
    maxWidth: '100%',
    maxHeight: '100%',
    overflow: 'hidden',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  wide,
  full: { ...wide, flex: 1 },
  cover: { width: '100%', flex: 1 },
});
