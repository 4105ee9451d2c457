import { Fragment, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import type { CriterionValue } from '@/core/documents';
import { ValueBox } from '@/ui/kit/fields';
import { useTheme } from '@/ui/kit/theme';
import { CriterionEditor } from './CriterionEditor';
import { emptyDurationFields, typeDurationBound } from './editorValues';

const bounds = [
  { bound: 'lowerBound', label: 'Greater than or equal:' },
  { bound: 'upperBound', label: 'Less than or equal:' },
] as const;

interface DurationRangePopUpProps {
  readonly isOpen: boolean;
  readonly setDuration: (duration: CriterionValue) => void;
  readonly onClose: () => void;
}

/** Remembers its texts from one opening to the next. */
export function DurationRangePopUp({ isOpen, setDuration, onClose }: DurationRangePopUpProps) {
  const { palette, typography } = useTheme();
  const [fields, setFields] = useState(emptyDurationFields);
  const { lowerBound, upperBound } = fields;

  function save() {
    setDuration({ lowerBound: lowerBound.value, upperBound: upperBound.value });
    onClose();
  }

  return (
    <CriterionEditor
      isOpen={isOpen}
      title="Filter by duration"
      disabledAdd={!lowerBound.isValid || !upperBound.isValid}
      onCancel={onClose}
      onAdd={save}
    >
      {bounds.map(({ bound, label }) => (
        <Fragment key={bound}>
          <Text style={[typography.normal14px, styles.label, { color: palette.neutralShare1.main }]}>
            {label}
          </Text>
          <ValueBox
            isInput
            label={label}
            placeholder="not set"
            text={fields[bound].text}
            isInValid={!fields[bound].isValid}
            marginBottom={8}
            onChangeText={(text) => setFields(typeDurationBound(fields, bound, text))}
          />
        </Fragment>
      ))}
    </CriterionEditor>
  );
}

const styles = StyleSheet.create({ label: { marginVertical: 8 } });
