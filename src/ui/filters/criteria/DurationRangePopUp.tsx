import { Fragment, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import type { CriterionValue } from '@/core/documents';
import { ValueBox } from '@/ui/kit/fields';
import { useTheme } from '@/ui/kit/theme';
import { CriterionEditor } from './CriterionEditor';
import { getDurationFields, typeDurationBound } from './editorValues';

const bounds = [
  { bound: 'lowerBound', label: 'Greater than or equal:' },
  { bound: 'upperBound', label: 'Less than or equal:' },
] as const;

interface DurationRangePopUpProps {
  readonly present: CriterionValue;
  readonly setDuration: (duration: CriterionValue) => void;
  readonly onClose: () => void;
}

export function DurationRangePopUp({ present, setDuration, onClose }: DurationRangePopUpProps) {
  const { palette, typography } = useTheme();
  const [fields, setFields] = useState(() => getDurationFields(present));
  const { lowerBound, upperBound } = fields;

  function save() {
    setDuration({ lowerBound: lowerBound.value, upperBound: upperBound.value });
    onClose();
  }

  return (
    <CriterionEditor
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
