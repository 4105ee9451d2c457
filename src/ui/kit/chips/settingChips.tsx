/*
 * Shows settings of a task as chips that open a sheet of choices when pressed. Each chip builds
 * pairs of a text and a callback; the hook shows the texts and runs the callback at the chosen
 * index. The chips keep no state: a choice goes to the owner through onChoose, and the chip reads
 * differently once new props arrive.
 */
import { memo } from 'react';
import { Logger } from '@/core/logging/logger';
import { InheritanceType } from '@/core/vocabulary';
import { InheritanceTypeText } from '@/model/tree/inheritance';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { ArrowIcon, TimeBlockedIcon } from '@/ui/kit/icons';
import { Chip } from './Chip';
import { IconButton } from './IconButton';
import { type ChipMargins, useChipFrame } from './useChipFrame';

/**
 * Text and action are kept in one pair, so that the order of the sheet and the order of the
 * callbacks can't drift apart.
 */
export type Choice = readonly [text: string, onChoose: () => void];

/** Offers the choices in a sheet. With a name, the one that is taken is traced under it. */
export function useChoices(name?: string) {
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  return (choices: readonly Choice[]) =>
    showZtActionSheetWithOptions(
      choices.map(([text]) => text),
      (index) => {
        if (name) Logger.consoleLog('called', name, 'onSelect');
        // The index counts in the list given to this call. One that has no choice does nothing.
        choices[index]?.[1]();
      },
    );
}

interface TimeBlockedChipProps extends ChipMargins {
  readonly value?: boolean | null;
  /** The task has no choice of its own. */
  readonly isDefault?: boolean | null;
  /**
   * Appears only in the brackets of the default's label.
   */
  readonly defaultValue?: boolean | null;
  readonly hidden?: boolean;
  readonly useIcon?: boolean;
  /** Null for the default. */
  readonly onChoose: (isBlocked: boolean | null) => void;
}

/**
 * Null and undefined read like false, so a missing default gives "Default (Bundled)".
 */
const getBlockingText = (isBlocked: boolean | null | undefined) => (isBlocked ? 'Time Blocked' : 'Bundled');

export const TimeBlockedChip = memo(function TimeBlockedChip(props: TimeBlockedChipProps) {
  const { onChoose } = props;
  const offer = useChoices('TimeBlockedChip');
  const frame = useChipFrame(props);
  // Must stay below the hooks, which have to run at each render, hidden or not.
  if (props.hidden) return null;
  const defaultLabel = `Default (${getBlockingText(props.defaultValue)})`;
  // False and null are different answers: false is the task's own choice to be bundled, null gives
  // up its own choice.
  const open = () =>
    offer([
      [getBlockingText(true), () => onChoose(true)],
      [getBlockingText(false), () => onChoose(false)],
      [defaultLabel, () => onChoose(null)],
    ]);
  if (props.useIcon)
    return <IconButton label="Time blocking" icon={<TimeBlockedIcon />} hitSlopValue={20} onPress={open} />;
  // isDefault wins over value, so a value passed along with it isn't shown. The flexGrow follows
  // the frame in the style array and lets the chip fill its row.
  return (
    <Chip
      setting="Time blocking"
      text={props.isDefault ? defaultLabel : getBlockingText(props.value)}
      rightIcon={<ArrowIcon />}
      floatRightIcon
      containerStyle={[frame, { flexGrow: 1 }]}
      onPress={open}
    />
  );
});

/**
 * Value is what the owner receives: a boolean for cascading, the type itself for the sequence.
 */
interface InheritanceChipProps<Value> extends ChipMargins {
  readonly inheritance?: { readonly value?: InheritanceType; readonly inherited?: boolean } | null;
  readonly isHidden?: boolean;
  readonly onChoose: (value: Value) => void;
}

export const CascadeChip = memo(function CascadeChip(props: InheritanceChipProps<boolean>) {
  const { inheritance, onChoose } = props;
  const offer = useChoices('CascadeChip');
  const frame = useChipFrame(props);
  const [on, off] = ['Cascade down', 'NOT cascade down'];
  // Only OFF reads as not cascading; a missing value reads "Cascade down". Without an inheritance
  // object the chip is hidden.
  return (
    <Chip
      setting="Subtasks"
      text={inheritance?.value === InheritanceType.OFF ? off : on}
      isHidden={!inheritance || props.isHidden}
      isDim={inheritance?.inherited}
      containerStyle={frame}
      onPress={() =>
        offer([
          [on, () => onChoose(true)],
          [off, () => onChoose(false)],
        ])
      }
    />
  );
});

/**
 * Their order here is their order in the sheet. OFF isn't offered.
 */
const sequences = [InheritanceType.PARALLEL, InheritanceType.SEQUENTIAL, InheritanceType.OAAT];

export const SequentialChip = memo(function SequentialChip(props: InheritanceChipProps<InheritanceType>) {
  const { inheritance, onChoose } = props;
  const offer = useChoices('SequentialChip');
  // The frame hook is called inside the JSX, which works as long as no return comes before it. A
  // missing value gives an empty text, not a hidden chip.
  return (
    <Chip
      setting="Subtasks"
      text={inheritance?.value ? InheritanceTypeText[inheritance.value] : ''}
      isHidden={props.isHidden}
      isDim={inheritance?.inherited}
      containerStyle={useChipFrame(props)}
      onPress={() => offer(sequences.map((type) => [InheritanceTypeText[type], () => onChoose(type)]))}
    />
  );
});
