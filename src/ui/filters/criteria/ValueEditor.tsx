import type { ComponentType } from 'react';
import { convertToValidDateFormat } from '@/core/dates';
import type { CriterionValue } from '@/core/documents';
import type { ValueControl } from '@/data/filters/controls';
import type { CriteriaType } from '@/data/filters/criterionKinds';
import { applyAbsoluteDateRange, type SelectedFilterValues } from '@/data/filters/editorActions';
import { DateRangeType } from '@/data/filters/vocabulary';
import type { FieldAction } from '@/ui/filters/state/editorState';
import { DateRangePicker } from '@/ui/kit/dialogs';
import { LocalTaskPicker } from '@/ui/shared/picker/Picker';
import { DurationRangePopUp } from './DurationRangePopUp';
import { RelativeDateRangePickerPopUp } from './RelativeDateRangePickerPopUp';

type NamedEditor = Extract<ValueControl['chooser'], string>;

export interface OpenEditor {
  readonly kind: NamedEditor | 'relative' | 'absolute' | 'parent';
  /** The criterion that its result goes to, and the action that takes it there. */
  readonly owner: CriteriaType;
  readonly action: FieldAction['type'];
}

interface ValueEditorProps {
  readonly editor: OpenEditor;
  /** What the filter has of the criterion. */
  readonly present: SelectedFilterValues;
  readonly onChoose: (action: FieldAction) => void;
  readonly setDateRange: (value: CriterionValue, type: CriteriaType) => void;
  readonly onClose: () => void;
}

const editors: Readonly<Record<OpenEditor['kind'], ComponentType<ValueEditorProps>>> = {
  relative: ({ editor, ...props }) => (
    <RelativeDateRangePickerPopUp {...props} currentDatePickerType={editor.owner} />
  ),
  absolute: AbsoluteRangeEditor,
  duration: ({ editor, present, onChoose, onClose }) => (
    <DurationRangePopUp
      present={present}
      setDuration={(payload) => onChoose({ type: editor.action, payload })}
      onClose={onClose}
    />
  ),
  parent: ({ editor, onChoose, onClose }) => (
    <LocalTaskPicker
      isLocalOpen
      localCallBack={({ id }) => onChoose({ type: editor.action, payload: { string: id } })}
      localOnClose={onClose}
    />
  ),
};

/** The popup that sets the value of a criterion. One opening, which starts with the present value. */
export function ValueEditor(props: ValueEditorProps) {
  const Editor = editors[props.editor.kind];
  return <Editor {...props} />;
}

function AbsoluteRangeEditor({ editor, present, onChoose, onClose }: ValueEditorProps) {
  const { string, lowerBound, upperBound } = present;
  const isRange = string === DateRangeType.ABSOLUTE && lowerBound && upperBound;
  return (
    <DateRangePicker
      isVisible
      range={
        isRange
          ? { start: convertToValidDateFormat(lowerBound), end: convertToValidDateFormat(upperBound) }
          : undefined
      }
      onConfirm={(start, end) => {
        applyAbsoluteDateRange(editor.owner, start, end, onChoose);
        onClose();
      }}
      onCancel={onClose}
    />
  );
}
