import { memo, type ReactNode } from 'react';
import { Platform, StyleSheet, Text, View } from 'react-native';
import { BackArrowButton, SCREEN_HEADER_HEIGHT } from '@/ui/kit/buttons/headerButtons';
import { IconButton } from '@/ui/kit/chips';
import { SendIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { useWayOut } from './typedText';

export interface PopUpHeaderProps {
  readonly title?: string;
  readonly onClose?: () => void;
  /** Without it there is no send button. */
  readonly onSave?: () => void;
  readonly isSaveDisabled?: boolean;
  /** Replace the back arrow, the title and the send button. */
  readonly leftComponent?: ReactNode;
  readonly centerComponent?: ReactNode;
  readonly rightComponent?: ReactNode;
  readonly paddingTop?: number;
  readonly paddingBottom?: number;
  /** Without the drop shadow. */
  readonly hideBorder?: boolean;
  readonly backgroundColor?: string;
  /** The form of the screens' headers: a fixed height, which its parts fill from edge to edge. */
  readonly isScreenHeader?: boolean;
  /** The colour of the back arrow. */
  readonly contrastColor?: string;
}

const doNothing = () => {};

export const PopUpHeader = memo(function PopUpHeader({
  title,
  onClose = doNothing,
  onSave,
  isSaveDisabled = false,
  leftComponent,
  centerComponent,
  rightComponent,
  paddingTop = 16,
  paddingBottom = 22,
  hideBorder = false,
  backgroundColor = '#fff',
  isScreenHeader = false,
  contrastColor,
}: PopUpHeaderProps) {
  const { palette, typography } = useTheme();
  const leave = useWayOut();
  return (
    <View
      style={[
        styles.row,
        { paddingTop, paddingBottom, backgroundColor },
        isScreenHeader ? styles.screenHeader : styles.popUpHeader,
        !hideBorder && styles.shadow,
      ]}
    >
      {leftComponent ?? (
        <View style={styles.backArrow}>
          <BackArrowButton onPress={() => leave(onClose)} color={contrastColor} />
        </View>
      )}
      {centerComponent ?? (
        <Text
          role="heading"
          style={[typography.normal16px, { color: palette.primaryShade1.main }, styles.title]}
        >
          {title}
        </Text>
      )}
      <View style={[styles.right, isSaveDisabled && styles.dim]}>
        {rightComponent ?? (
          <IconButton
            label="Save"
            icon={<SendIcon />}
            width={32}
            height={32}
            isHidden={!onSave}
            disabled={isSaveDisabled}
            onPress={onSave}
          />
        )}
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 48 },
  popUpHeader: { paddingHorizontal: 24, marginBottom: 8 },
  screenHeader: { height: SCREEN_HEADER_HEIGHT, paddingTop: 0, paddingBottom: 0 },
  // The shadow falls on what comes below the header, which is drawn later.
  shadow: {
    zIndex: 1,
    ...Platform.select({
      android: { elevation: 8 },
      default: { boxShadow: '0px 4px 3px rgba(0, 0, 0, 0.2)' },
    }),
  },
  backArrow: { width: 50 },
  title: { flexShrink: 1 },
  right: { minWidth: 50, alignItems: 'flex-end' },
  dim: { opacity: 0.5 },
});
