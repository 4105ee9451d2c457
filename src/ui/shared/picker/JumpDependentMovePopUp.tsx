/*
 * Lets the user pick a task, event or filter and runs the operation that the popup's type asks
 * for. For most types one choice is enough: the jobs table gives the title, the search scope and
 * the operation, and end dispatches it and closes the popup. A dependency needs more input, so it
 * has its own picker that collects a choice, an order and a gap before it calls the same end.
 */
import { useRef, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import type { Dependency } from '@/core/documents';
import type { PopUpArguments } from '@/core/popups/arguments';
import { closePopUp } from '@/core/popups/operations';
import { getFavoriteTrees } from '@/core/selectors';
import type { AppDispatch, Operation } from '@/core/store/operation';
import { toggleSnackbar, updateSelectedData } from '@/core/uiState/actions';
import { setTaskParent } from '@/core/uiState/mobile';
import { AppScreens, JumpDependentMovePopUpType } from '@/core/vocabulary';
import { addDependentTask } from '@/operations/dependencies';
import { assignFilterToTask, moveTasks } from '@/operations/tasks';
import { SearchScope } from '@/queries/search';
import { find } from '@/queries/tasks';
import { Chip, useChipFrame } from '@/ui/kit/chips';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { ValueBox } from '@/ui/kit/fields';
import { ArrowIcon } from '@/ui/kit/icons';
import { FavoritesTreeSection } from '@/ui/lists/tree/FavoritesTreeSection';
import { durationTextParser, getMinutes } from '@/ui/phrases';
import { LabelledRow } from '@/ui/shared/LabelledRow';
import { navigate } from '@/ui/shell/navigation/reference';
import { whileOpen } from '@/ui/shell/popups/Sheet';
import { Picker } from './Picker';
import { type Found, isEvent } from './useSearchInput';

type Ids = readonly string[];

/**
 * What one popup type searches and does. act builds an operation but does not run it; end
 * dispatches it.
 */
interface Job {
  readonly title?: string;
  readonly scope: SearchScope;
  /** Without it nothing in this client takes the choice. */
  readonly act?: (chosenId: string, taskIds: Ids) => Operation<unknown>;
}

const { ALL_ACTIVE_TASKS, ALL_FILTERS, DEPENDENCY } = SearchScope;

/** The jobs that one choice ends. */
const jobs: Readonly<Partial<Record<string, Job>>> = {
  MOVE_TASKS: {
    title: 'Move to:',
    scope: ALL_ACTIVE_TASKS,
    // The message appears only if moveTasks returns something truthy. setTaskParent is dispatched
    // in either case, with null when the id finds no task.
    act: (parentId, taskIds) => (dispatch, getState) => {
      const parent = find(parentId, getState());
      if (dispatch(moveTasks(taskIds, parent, null, null)))
        dispatch(toggleSnackbar({ message: 'Task moved.' }));
      dispatch(setTaskParent(parent ?? null));
    },
  },
  JUMP_TO_TASK: {
    title: 'Jump to:',
    scope: ALL_ACTIVE_TASKS,
    // An operation that dispatches nothing: it opens the outline with the chosen task as both its
    // root and its task.
    act: (rootId) => () => navigate(AppScreens.OUTLINE_STACK, { rootId, taskId: rootId }),
  },
  SET_FILTER: { title: 'Set filter:', scope: ALL_FILTERS },
  TASK_SET_FILTER: {
    title: 'Set filter for task',
    scope: ALL_FILTERS,
    // Works on the first task alone; further ids are not used.
    act: (filterId, [taskId]) => assignFilterToTask(taskId, filterId),
  },
};

/** Chooses the new parent of tasks, or what a task depends on. */
export const JumpDependentMovePopUp = whileOpen('JUMP_DEPENDENT_MOVE', JumpDependentMovePopUpContent);

function JumpDependentMovePopUpContent({ type, taskIds }: PopUpArguments['JUMP_DEPENDENT_MOVE']) {
  const dispatch = useDispatch<AppDispatch>();
  // Offered while nothing is typed, but just for the scope of active tasks, because the tree leads
  // to tasks and not to filters.
  const [favorites] = useSelector(getFavoriteTrees);
  // A ref, not state: it changes at once, so a second press before the next render already sees
  // it.
  const hasEnded = useRef(false);
  /** Acts once, however quickly two rows are pressed. */
  const end = (operation?: Operation<unknown>) => {
    if (hasEnded.current) return;
    hasEnded.current = true;
    // The operation is dispatched first, then the popup is closed and the selection cleared.
    // Called without an operation, as on cancel, it does the last two alone.
    if (operation) dispatch(operation);
    dispatch(closePopUp('JUMP_DEPENDENT_MOVE'));
    dispatch(updateSelectedData([]));
  };
  // Stands below the hooks of this component. The dependency's own state lives in DependencyPicker
  // and is made only for this type.
  if (type === JumpDependentMovePopUpType.DEPENDENT)
    return <DependencyPicker taskId={taskIds[0]} end={end} />;

  // A missing type, or one not in the table, searches active tasks without a title or an
  // operation.
  const { title, scope, act }: Job = jobs[type ?? ''] ?? { scope: ALL_ACTIVE_TASKS };
  // Used by search results and pressed favourites alike. If the job has no act, the choice just
  // closes the popup.
  const choose = ({ id }: Found) => end(act?.(id, taskIds));
  return (
    <Picker
      title={title}
      scope={scope}
      onChoose={choose}
      onClose={() => end()}
      whileEmpty={
        favorites &&
        scope === ALL_ACTIVE_TASKS && (
          <FavoritesTreeSection tree={favorites} onFavoriteItemPress={choose} preventDefaultOnItemPress />
        )
      }
    />
  );
}

/**
 * satisfies checks the keys against the dependency types while as const keeps them literal. The
 * order matters: the first entry is the default, and the action sheet answers with an index into
 * this list.
 */
const dependencyMenuOptions = [
  { key: 'BEFORE', text: 'Before' },
  { key: 'AFTER', text: 'After' },
] as const satisfies readonly { key: Dependency['type']; text: string }[];

interface DependencyPickerProps {
  readonly taskId: string | undefined;
  readonly end: (operation?: Operation<unknown>) => void;
}

/**
 * Gathers the three parts of a dependency. Pressing a row here only marks it; the operation is
 * built when the user saves.
 */
function DependencyPicker({ taskId, end }: DependencyPickerProps) {
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const frame = useChipFrame({});
  const [chosen, setChosen] = useState<Found>();
  const [order, setOrder] = useState<(typeof dependencyMenuOptions)[number]>(dependencyMenuOptions[0]);
  const [gapText, setGapText] = useState('');
  // An empty field means no gap and leaves this undefined, so it is passed on as undefined and not
  // as zero minutes.
  const gap = gapText ? durationTextParser(gapText, true) : undefined;
  // No gap counts as valid. With text in the field the parser decides, and an invalid text marks
  // the field and withholds onSave, which dims the send button.
  const isValid = gap?.isValid ?? true;

  const save = (other: Found) => {
    // Fills exactly one of the two ids: a task with id "x" gives "x" and null, an event with id
    // "x" gives null and "x".
    const [otherTaskId, eventId] = isEvent(other) ? [null, other.id] : [other.id, null];
    end(addDependentTask(taskId, otherTaskId, eventId, gap && getMinutes(gap.hour, gap.minute), order.key));
  };
  // An index outside the menu keeps the present order.
  const chooseOrder = () =>
    showZtActionSheetWithOptions(
      dependencyMenuOptions.map(({ text }) => text),
      (index) => setOrder(dependencyMenuOptions[index] ?? order),
    );
  return (
    <Picker
      title="Dependency:"
      scope={DEPENDENCY}
      chosenId={chosen?.id}
      onChoose={setChosen}
      onClose={() => end()}
      onSave={chosen && isValid ? () => save(chosen) : undefined}
      extra={
        <>
          <LabelledRow label="Must be schedule">
            <Chip
              text={order.text}
              rightIcon={<ArrowIcon />}
              floatRightIcon
              containerStyle={[frame, { width: 124 }]}
              onPress={chooseOrder}
            />
          </LabelledRow>
          <LabelledRow label="Gap (optional)">
            <ValueBox
              isInput
              label="Gap"
              text={gapText}
              placeholder="0"
              isInValid={!isValid}
              onChangeText={setGapText}
            />
          </LabelledRow>
        </>
      }
    />
  );
}
