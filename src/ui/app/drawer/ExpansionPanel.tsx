import { memo, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { getExpandedExpansionPanels } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { setExpandedExpansionPanels } from '@/core/uiState/actions';
import { namesOf } from '@/core/vocabulary';
import { useTheme } from '@/ui/kit/theme';
import { ExpandArrow } from '@/ui/lists/row/ExpandArrow';

export const UsageType = namesOf('LEFT_PANE', 'CALENDAR_SETTINGS', 'CALENDAR_SETTINGS_LEFT_PANE');
export type UsageType = (typeof UsageType)[keyof typeof UsageType];

interface ExpansionPanelProps {
  readonly title: string;
  readonly titleIcon?: ReactNode;
  /** Under which the device remembers whether the panel is open. */
  readonly expandedKey: string;
  readonly forceCollapse?: boolean;
  /** A control at the end of the header. */
  readonly plusComponent?: ReactNode;
  /** Neither of the two changes anything here: a panel looks and works the same for every use. */
  readonly usageType?: UsageType;
  readonly disabled?: boolean;
  readonly children?: ReactNode;
}

/** A header that opens and closes what stands below it. */
export const ExpansionPanel = memo(function ExpansionPanel({
  title,
  titleIcon,
  expandedKey,
  forceCollapse = false,
  plusComponent,
  children,
}: ExpansionPanelProps) {
  const { palette, typography } = useTheme();
  const dispatch = useDispatch<AppDispatch>();
  const isExpanded = useSelector(getExpandedExpansionPanels)[expandedKey] ?? false;
  return (
    <View>
      <View style={styles.header}>
        {titleIcon && <View style={styles.titleIcon}>{titleIcon}</View>}
        <Text
          numberOfLines={2}
          style={[typography.normal14px, styles.title, { color: palette.neutralShare6.main }]}
        >
          {title}
        </Text>
        <ExpandArrow
          label={title}
          isExpanded={isExpanded}
          onPress={() => dispatch(setExpandedExpansionPanels(expandedKey, !isExpanded))}
        />
        {plusComponent}
      </View>
      {isExpanded && !forceCollapse && children}
    </View>
  );
});

const styles = StyleSheet.create({
  // Keeps the arrow's wide touch area off the rows above and below.
  header: { height: 48, flexDirection: 'row', alignItems: 'center', paddingRight: 12, overflow: 'hidden' },
  titleIcon: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  title: { flex: 1, marginLeft: 14 },
});
