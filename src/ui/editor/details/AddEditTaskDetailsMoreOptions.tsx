/*
 * Shows a toggle row and, once opened, a panel of chips for a task's less common settings. The
 * inheritance chips are written out, while the others come from getSettingChoices. Each choice
 * dispatches an operation, and the chips show what the detail prop then brings.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch } from 'react-redux';
import type { AppDispatch } from '@/core/store/operation';
import type { DetailSnippetProps } from '@/core/store/viewModels';
import { InheritanceType } from '@/core/vocabulary';
import { updateTaskNoInheritance, updateTaskSequential } from '@/operations/tasks';
import {
  CascadeChip,
  Chip,
  MARGIN_LEFT,
  MARGIN_RIGHT,
  SequentialChip,
  useChipFrame,
  useChoices,
} from '@/ui/kit/chips';
import { MoreOptionsToggle } from '@/ui/shared/MoreOptionsToggle';
import { getSettingChoices } from './optionChoices';

interface MoreOptionsProps {
  readonly taskId: string;
  readonly detail: DetailSnippetProps;
}

/** The settings that few tasks need, behind a row that opens them. */
export function AddEditTaskDetailsMoreOptions({ taskId, detail }: MoreOptionsProps) {
  // Held only in this component, so the panel is closed again after each new mount.
  const [isCollapsed, setIsCollapsed] = useState(true);
  const dispatch = useDispatch<AppDispatch>();
  const offer = useChoices();
  // Made once for all the chips below, because a hook can't be called inside the map.
  const frame = useChipFrame({});
  const { inheritance } = detail;
  // While collapsed, the panel isn't rendered and its choices aren't worked out. The sequential
  // chip needs an inheritance that isn't OFF. A setting without text keeps its chip hidden, and an
  // inherited one is dimmed. Prefixes serve as keys, so they must differ from each other.
  // Operations are wrapped in callbacks, so only the chosen one is dispatched.
  return (
    <>
      <MoreOptionsToggle isCollapsed={isCollapsed} onPress={() => setIsCollapsed(!isCollapsed)} />
      {!isCollapsed && (
        <View style={styles.panel}>
          <View style={styles.pair}>
            <CascadeChip
              inheritance={inheritance}
              onChoose={(passesDown) => dispatch(updateTaskNoInheritance(taskId, passesDown))}
            />
            <SequentialChip
              inheritance={inheritance}
              isHidden={!inheritance || inheritance.value === InheritanceType.OFF}
              onChoose={(mode) => dispatch(updateTaskSequential(taskId, mode))}
            />
          </View>
          {getSettingChoices(taskId, detail).map(({ prefix, text, isInherited, choices }) => (
            <Chip
              key={prefix}
              prefix={prefix}
              text={text ?? ''}
              isHidden={!text}
              isDim={isInherited}
              containerStyle={frame}
              onPress={() => offer(choices.map(([name, operation]) => [name, () => dispatch(operation)]))}
            />
          ))}
        </View>
      )}
    </>
  );
}

/**
 * The pair wraps, so its second chip moves to a new line where the width is too small for both.
 */
const styles = StyleSheet.create({
  panel: { gap: 14, marginLeft: MARGIN_LEFT, marginRight: MARGIN_RIGHT, marginBottom: 8 },
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
});
