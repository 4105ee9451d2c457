import { memo, useEffect } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import type { Task } from '@/core/documents';
import { noEntries } from '@/core/getters/field';
import { getQuickAddTaskPopupValue } from '@/core/popups/builders';
import { togglePopUp } from '@/core/popups/operations';
import { getPopUpIsOpen, getRootIdOfTree, getTaskPropsForDetailSnippet } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { DetailSnippetProps, RootState } from '@/core/store/state';
import { InheritanceType, PopUpKey } from '@/core/vocabulary';
import { markComplete, openTaskDetail } from '@/operations/tasks';
import { find } from '@/queries/tasks';
import { CascadeChip, IconButton, SequentialChip, TimeBlockedChip } from '@/ui/kit/chips';
import { ArrowIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { CheckBox, TouchableWrapper } from '@/ui/kit/touchables';
import { PlanRows } from './PlanRows';

const selectZoomedTask = (state: RootState) => find(getRootIdOfTree(state), state);

/** They load their own task into the one view model that the store has room for. */
const editors = [PopUpKey.ADD_EDIT_TASK_DETAILS, PopUpKey.EDIT_DETAILS, PopUpKey.QUICK_ADD_TASK];

export const TreeHeaderCollapsed = memo(function TreeHeaderCollapsed(props: {
  readonly expandHeader: () => void;
}) {
  const { palette, typography } = useTheme();
  const task = useSelector(selectZoomedTask);
  const color = palette.primaryShade1.main;
  return (
    <View style={styles.collapsed}>
      <View style={styles.row}>
        <Text role="heading" numberOfLines={2} style={[typography.semiBold16px, styles.title, { color }]}>
          {task?.name}
        </Text>
        <IconButton
          label="Show header"
          icon={<ArrowIcon />}
          width={60}
          height={48}
          onPress={props.expandHeader}
        />
      </View>
      {task?.shortNote ? (
        <Text style={[typography.normal12px, styles.shortNote, { color }]}>{task.shortNote}</Text>
      ) : null}
    </View>
  );
});

/** The details of the zoomed task. The root and the inbox have none. */
export const TreeHeader = memo(function TreeHeader() {
  const task = useSelector(selectZoomedTask);
  const isCovered = useSelector((state: RootState) => editors.some((key) => getPopUpIsOpen(state, key)));
  return task && !task.isRoot && !task.isInbox && !isCovered ? <Details task={task} /> : null;
});

function Details({ task }: { readonly task: Task }) {
  const { id: taskId } = task;
  const { palette, typography } = useTheme();
  const dispatch = useDispatch<AppDispatch>();
  const loaded = useSelector(getTaskPropsForDetailSnippet);
  const detail: DetailSnippetProps = loaded.id === taskId ? loaded : noEntries;
  useEffect(() => {
    dispatch(openTaskDetail(taskId));
  }, [taskId, dispatch]);

  const isCompleted = Boolean(task.zentConfig?.completed);
  const { inheritance } = detail;
  const color = palette.neutralShare1.main;
  return (
    <ScrollView style={{ backgroundColor: palette.neutralShare10.main }}>
      <TouchableWrapper
        role="group"
        aria-label={`Details of ${task.name ?? ''}`}
        isTouchableWithoutFeedback
        onPress={() =>
          dispatch(togglePopUp(PopUpKey.QUICK_ADD_TASK, getQuickAddTaskPopupValue(true, taskId, true, true)))
        }
        style={styles.details}
      >
        <View style={styles.row}>
          <CheckBox
            label={task.name || 'Unnamed task'}
            useCircleIcon
            checked={isCompleted}
            style={styles.box}
            onPress={() => dispatch(markComplete([taskId], !isCompleted))}
          />
          <Text style={[typography.semiBoldAg16px, styles.title, styles.name, { color }]}>{task.name}</Text>
        </View>
        <View style={styles.body}>
          <Text style={[typography.normal12px, styles.note, { color }]}>{task.shortNote}</Text>
          <PlanRows task={task} detail={detail} />
          <TimeBlockedChip taskId={taskId} {...detail.timeBlocked} marginBottom={8} />
          <View style={styles.inheritance}>
            <CascadeChip taskId={taskId} inheritance={inheritance} />
            <SequentialChip
              taskId={taskId}
              inheritance={inheritance}
              isHidden={!inheritance || inheritance.value === InheritanceType.OFF}
            />
          </View>
        </View>
      </TouchableWrapper>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  collapsed: {
    paddingTop: 24,
    paddingBottom: 32,
    paddingLeft: 18,
    paddingRight: 10,
    backgroundColor: '#fff',
  },
  row: { flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1 },
  shortNote: { marginTop: 16, marginRight: 14 },
  details: { paddingVertical: 16, paddingLeft: 16, paddingRight: 24 },
  box: { width: 32, height: 32 },
  name: { marginLeft: 16 },
  body: { marginLeft: 48 },
  note: { minHeight: 16, marginBottom: 8 },
  inheritance: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
