import { LegendList } from '@legendapp/list/react-native';
import { useState } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useDispatch } from 'react-redux';
import type { Task } from '@/core/documents';
import type { AppDispatch } from '@/core/store/operation';
import { search } from '@/operations/views';
import { SearchScope } from '@/queries/search';
import { ColorCircle } from '@/ui/kit/chips';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { PopUpModal } from '@/ui/shell/popups/PopUpModal';
import { SearchTermInput } from './SearchTermInput';

const ROW_HEIGHT = 64;

interface LocalProps {
  readonly isLocalOpen: boolean;
  readonly localCallBack: (task: Task) => void;
  readonly localOnClose: () => void;
}

/** A screen's own picker of one active task, which leaves the popup table and the selected rows alone. */
export function JumpDependentMovePopUp({ isLocalOpen, localCallBack, localOnClose }: LocalProps) {
  function choose(task: Task) {
    localCallBack(task);
    localOnClose();
  }
  return (
    <PopUpModal isOpen={isLocalOpen} aria-label="Choose a task" onClose={localOnClose}>
      <TaskSearch onChoose={choose} onClose={localOnClose} />
    </PopUpModal>
  );
}

interface TaskSearchProps {
  readonly onChoose: (task: Task) => void;
  readonly onClose: () => void;
}

function TaskSearch({ onChoose, onClose }: TaskSearchProps) {
  const dispatch = useDispatch<AppDispatch>();
  const { width, height } = useWindowDimensions();
  const [{ text, tasks }, setFound] = useState<{ text: string; tasks: readonly Task[] }>({
    text: '',
    tasks: [],
  });

  function find(typed: string) {
    const found = typed ? dispatch(search(typed, SearchScope.ALL_ACTIVE_TASKS, true)).searchedTasks : null;
    setFound({ text: typed, tasks: found ?? [] });
  }

  return (
    <View style={[styles.screen, { width, height }]}>
      <PopUpHeader centerComponent={<View />} onClose={onClose} />
      <SearchTermInput placeholder="Search task titles..." value={text} onChangeText={find} />
      <HorizontalDivider />
      <LegendList
        recycleItems
        keyboardShouldPersistTaps="always"
        data={tasks}
        keyExtractor={({ id }) => id}
        getFixedItemSize={() => ROW_HEIGHT}
        renderItem={({ item }) => <ResultRow task={item} onPress={() => onChoose(item)} />}
        style={styles.list}
      />
    </View>
  );
}

function ResultRow({ task, onPress }: { readonly task: Task; readonly onPress: () => void }) {
  const { palette, typography } = useTheme();
  const { name, parentName, color } = task;
  return (
    <TouchableWrapper role="button" onPress={onPress} style={styles.row}>
      <Text numberOfLines={1} style={[typography.normal14px, { color: palette.neutralShare1.main }]}>
        {parentName ? `${parentName} / ${name ?? ''}` : name}
      </Text>
      {parentName ? (
        <View style={styles.parent}>
          <ColorCircle color={color?.bg} circleSize={12} containerSize={12} />
          <Text
            numberOfLines={1}
            style={[typography.normal12px, styles.parentName, { color: palette.neutralShare4.main }]}
          >
            {parentName}
          </Text>
        </View>
      ) : null}
    </TouchableWrapper>
  );
}

const styles = StyleSheet.create({
  screen: { maxWidth: '100%', flexShrink: 1 },
  list: { flex: 1 },
  row: { height: ROW_HEIGHT, justifyContent: 'center', gap: 4, paddingHorizontal: 24 },
  parent: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  parentName: { flexShrink: 1 },
});
