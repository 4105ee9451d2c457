import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { getTaskTimeMapOperation } from '@/core/getters/task';
import { getUser } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { getMessageOfRecurringComponentData } from '@/model/recurrence/ruleText';
import { toggleTimeMapOperation } from '@/operations/tasks';
import { TagTimeMapBudgetChipList } from '@/ui/kit/chips';
import { useTheme } from '@/ui/kit/theme';
import { CheckBoxRow } from '@/ui/kit/touchables';
import type { PageProps } from './controls';

const flags = [
  { flag: 'ignoreUnscheduled', label: "If a session can't be scheduled, add it to suggestions" },
  { flag: 'ignoreMissed', label: 'If I miss a session, add it to suggestions' },
] as const;

export function BestTimesStep({ wizard }: PageProps) {
  const { task, state, send, data, selectedTimeMaps, areTimeMapsInherited } = wizard;
  const { palette, typography } = useTheme();
  const dispatch = useDispatch<AppDispatch>();
  const user = useSelector(getUser);
  const timeMapOperation = getTaskTimeMapOperation(task);
  return (
    <>
      <View style={[styles.band, { backgroundColor: palette.neutralShare10.main }]}>
        <Text style={[typography.normal14px, styles.rule, { color: palette.neutralShare1.main }]}>
          {getMessageOfRecurringComponentData(user, data)}
        </Text>
      </View>
      <TagTimeMapBudgetChipList
        isTimeMap
        items={selectedTimeMaps}
        taskId={task?.id ?? ''}
        isDim={areTimeMapsInherited}
        timeMapOperation={timeMapOperation}
        onToggleOperation={() => task && dispatch(toggleTimeMapOperation(task.id, timeMapOperation))}
      />
      {flags.map(({ flag, label }) => (
        <CheckBoxRow
          key={flag}
          label={label}
          checked={!state[flag]}
          labelStyle={[typography.normal12px, styles.flag]}
          onPress={() => send({ type: 'toggleFlag', flag })}
        />
      ))}
    </>
  );
}

const styles = StyleSheet.create({
  band: { minHeight: 48, justifyContent: 'center', padding: 12, marginBottom: 16 },
  rule: { textAlign: 'center' },
  flag: { width: 210 },
});
