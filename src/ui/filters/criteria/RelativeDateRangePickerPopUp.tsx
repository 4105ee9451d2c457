import { useState } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { useDispatch } from 'react-redux';
import type { CriterionValue } from '@/core/documents';
import type { AppDispatch } from '@/core/store/operation';
import { toggleSnackbar } from '@/core/uiState/actions';
import type { OptionTable } from '@/data/filters/controls';
import type { CriteriaType } from '@/data/filters/criterionKinds';
import { ADVANCED_FILTER_QUICK_BOARD_FILTER } from '@/data/filters/editorTables';
import { DateRangeType } from '@/data/filters/vocabulary';
import { useTheme } from '@/ui/kit/theme';
import { RadioRow } from '@/ui/kit/touchables';
import { CriterionEditor } from './CriterionEditor';
import { getRelativeRanges } from './controls';
import { readRelativeRange } from './editorValues';

interface DayCount {
  readonly word: string;
  readonly keyboardType: 'numeric' | 'number-pad';
  readonly refusal: string;
}

/** The options that have a field for a number of days. */
const dayCounts: Readonly<Record<string, DayCount>> = {
  PAST_X_DAYS: {
    word: 'Past',
    keyboardType: 'number-pad',
    refusal: 'Please enter a valid days number in the past',
  },
  NEXT_X_DAYS: {
    word: 'Next',
    keyboardType: 'numeric',
    refusal: 'Please enter a valid days number in the future',
  },
};

interface RelativeDateRangePickerProps {
  readonly currentDatePickerType: CriteriaType | null;
  readonly present: CriterionValue;
  /** Offers only the few ranges of the priority board's quick filter. */
  readonly isQuick?: boolean;
  readonly setDateRange: (value: CriterionValue, type: CriteriaType) => void;
  readonly onClose: () => void;
}

export function RelativeDateRangePickerPopUp({
  currentDatePickerType: type,
  present,
  isQuick,
  setDateRange,
  onClose,
}: RelativeDateRangePickerProps) {
  const dispatch = useDispatch<AppDispatch>();
  const { palette, typography } = useTheme();
  const ranges = getRelativeRanges(type);
  const options: OptionTable = isQuick ? ADVANCED_FILTER_QUICK_BOARD_FILTER : (ranges?.options ?? {});
  const { string, number } = present;
  const [selectedKey, setKey] = useState<string>(
    string && Object.hasOwn(options, string) ? string : DateRangeType.TODAY,
  );
  const [days, setDays] = useState<Readonly<Record<string, string>>>({
    PAST_X_DAYS: '1',
    NEXT_X_DAYS: '1',
    ...(string && string in dayCounts && number && { [string]: String(number) }),
  });
  const title = ranges?.title ?? '';
  const text = [typography.normal14px, { color: palette.neutralShare1.main }];

  function save() {
    const range = readRelativeRange(selectedKey, days[selectedKey]);
    if (!range) {
      dispatch(toggleSnackbar({ message: dayCounts[selectedKey]?.refusal }));
      return;
    }
    if (type) setDateRange(range, type);
    onClose();
  }

  return (
    <CriterionEditor title={title} onCancel={onClose} onAdd={save}>
      <View role="radiogroup" aria-label={title}>
        {Object.entries(options).map(([key, label]) => {
          const count = dayCounts[key];
          return (
            <View key={key} style={styles.option}>
              <RadioRow
                name={label}
                label={count?.word ?? label}
                checked={key === selectedKey}
                onPress={() => setKey(key)}
                style={[styles.choice, !count && styles.wide]}
                labelStyle={text}
              />
              {count && (
                <>
                  <TextInput
                    aria-label={`${count.word} days`}
                    keyboardType={count.keyboardType}
                    value={days[key]}
                    onChangeText={(typed) => {
                      setDays({ ...days, [key]: typed });
                      setKey(key);
                    }}
                    style={[text, styles.days, { borderColor: palette.neutralShare7.main }]}
                  />
                  <Text style={text}>days</Text>
                </>
              )}
            </View>
          );
        })}
      </View>
    </CriterionEditor>
  );
}

const styles = StyleSheet.create({
  option: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  choice: { height: 44, gap: 18, paddingLeft: 10 },
  wide: { flex: 1 },
  days: { width: 48, height: 34, padding: 0, borderBottomWidth: 1, textAlign: 'center' },
});
