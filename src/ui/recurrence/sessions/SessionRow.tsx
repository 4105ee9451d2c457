import { StyleSheet, Text, View } from 'react-native';
import { getFormattedDuration, showPlanFor } from '@/core/dates';
import type { SessionListItem } from '@/model/recurrence/sessionList';
import { PlanStatusIcon } from '@/ui/kit/chips';
import { isIOS } from '@/ui/kit/interactions';
import { useTheme } from '@/ui/kit/theme';
import { CheckBox, TouchableWrapper } from '@/ui/kit/touchables';
import { getExtStyle, isCompleted } from './useRecurringSessions';

export const SESSION_ROW_HEIGHT = 48;

export interface SessionProps {
  readonly taskId: string;
  readonly planId: string | null;
  readonly row: SessionListItem;
}

export function SessionStatusIcon({
  taskId,
  planId,
  row,
  icon2x,
}: SessionProps & { readonly icon2x?: boolean }) {
  return (
    <PlanStatusIcon
      taskId={taskId}
      planId={planId}
      sessionId={row.sessionProps.sessionId}
      iconShapeAndColor={row}
      icon2x={icon2x}
    />
  );
}

interface SessionRowProps extends SessionProps {
  readonly onComplete: () => void;
  readonly onPress: () => void;
}

export function SessionRow({ onComplete, onPress, ...session }: SessionRowProps) {
  const { row } = session;
  const { palette, typography } = useTheme();
  const text = [typography.normal12px, { color: palette.neutralShare1.main }];
  return (
    <View style={styles.row}>
      <CheckBox
        label={`Complete ${row.text}`}
        checked={isCompleted(row)}
        width={24}
        height={24}
        hitSlopValue={0}
        style={styles.checkBox}
        onPress={onComplete}
      />
      {/* The status icon is a button of its own, so the row's lies behind the columns instead of around them. */}
      <View style={styles.columns}>
        <TouchableWrapper
          role="button"
          aria-label={`Session ${row.text}`}
          style={StyleSheet.absoluteFill}
          onPress={onPress}
        />
        <View style={styles.name}>
          <Text numberOfLines={1} style={[text, getExtStyle(row)]}>
            {row.text}
          </Text>
        </View>
        {/* On iOS the summary would open below this popup. */}
        <View style={[styles.status, isIOS() && styles.untouchable]}>
          <SessionStatusIcon {...session} />
        </View>
        <View style={styles.timeFrame}>
          <Text numberOfLines={1} style={text}>
            {showPlanFor(row.planStartDate, row.planEndDate)}
          </Text>
        </View>
        <View style={styles.duration}>
          <Text numberOfLines={1} style={text}>
            {row.isLeaf && getFormattedDuration(row.duration?.remainingTime)}
          </Text>
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { height: SESSION_ROW_HEIGHT, flexDirection: 'row' },
  checkBox: { width: 52, height: SESSION_ROW_HEIGHT },
  columns: { flex: 1, flexDirection: 'row', alignItems: 'center', paddingRight: 4 },
  name: { width: 75, flexGrow: 1, pointerEvents: 'none' },
  status: { width: 48, alignItems: 'center', pointerEvents: 'box-none' },
  untouchable: { pointerEvents: 'none' },
  timeFrame: { width: 130, paddingRight: 20, flexShrink: 1, pointerEvents: 'none' },
  duration: { width: 50, pointerEvents: 'none' },
});
