import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { closePopUp } from '@/core/popups/operations';
import { getPopUpIsOpen, getToggleFilter } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState, ToggleFilter } from '@/core/store/state';
import { CompleteOption, PlanOption, ZoneOption } from '@/core/vocabulary';
import { setToggleFilter } from '@/operations/views';
import { ButtonType, ThemedButton } from '@/ui/kit/buttons';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { CheckBoxRow, RadioRow } from '@/ui/kit/touchables';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { Sheet } from '@/ui/shell/popups/Sheet';

const TITLE = 'Filter Tasks';

const planOptions = [
  { label: 'Show all', value: PlanOption.SHOW_ALL },
  { label: 'Show planned tasks', value: PlanOption.SHOW_TASKS_WITH_PLANS },
  { label: 'Show unplanned tasks', value: PlanOption.SHOW_TASKS_WITHOUT_PLANS },
];

const completeOptions = [
  { label: 'Hide all completed', value: CompleteOption.HIDE_ALL_COMPLETED },
  { label: 'Hide old completed', value: CompleteOption.HIDE_OLD_COMPLETED },
];

/** The quick filter of the lists. */
export function FilterTasksPopUp() {
  const dispatch = useDispatch<AppDispatch>();
  const isOpen = useSelector((state: RootState) => getPopUpIsOpen(state, 'FILTER_TASKS'));
  const close = () => dispatch(closePopUp('FILTER_TASKS'));
  return isOpen ? (
    <Sheet label={TITLE} onClose={close}>
      <FilterTasksPopUpContent onClose={close} />
    </Sheet>
  ) : null;
}

function FilterTasksPopUpContent({ onClose }: { readonly onClose: () => void }) {
  const dispatch = useDispatch<AppDispatch>();
  const { palette, typography } = useTheme();
  const stored = useSelector(getToggleFilter);
  // Choices count only for the stored filter that they were made on.
  const [edit, setEdit] = useState({ stored, chosen: stored });
  const chosen = edit.stored === stored ? edit.chosen : stored;
  const change = (options: Partial<ToggleFilter>) => setEdit({ stored, chosen: { ...chosen, ...options } });
  const { planOption, completeOption, zoneOption } = chosen;
  const highlightsZones = zoneOption === ZoneOption.HIGHLIGHT_ZONE;

  const labelStyle = [typography.normal16px, { color: palette.neutralShare1.main }];
  const row = { style: styles.row, labelStyle };

  function apply() {
    dispatch(setToggleFilter(planOption, completeOption, zoneOption));
    onClose();
  }

  return (
    <ScrollView>
      <PopUpHeader title={TITLE} onClose={onClose} />
      <View role="radiogroup" aria-label="Plans">
        {planOptions.map(({ label, value }) => (
          <RadioRow
            {...row}
            key={value}
            label={label}
            checked={value === planOption}
            onPress={() => change({ planOption: value })}
          />
        ))}
      </View>
      <HorizontalDivider marginTop={8} marginBottom={8} />
      {completeOptions.map(({ label, value }) => (
        <CheckBoxRow
          {...row}
          key={value}
          label={label}
          checked={value === completeOption}
          disabled={value !== completeOption && completeOption === CompleteOption.HIDE_ALL_COMPLETED}
          onPress={() =>
            change({ completeOption: value === completeOption ? CompleteOption.SHOW_ALL : value })
          }
        />
      ))}
      <CheckBoxRow
        {...row}
        label="Highlight zones"
        checked={highlightsZones}
        onPress={() =>
          change({
            zoneOption: highlightsZones ? ZoneOption.DONT_HIGHLIGHT_ZONE : ZoneOption.HIGHLIGHT_ZONE,
          })
        }
      />
      <View style={styles.buttons}>
        <ThemedButton buttonType={ButtonType.TERTIARY} onPress={onClose}>
          CANCEL
        </ThemedButton>
        <ThemedButton onPress={apply}>APPLY</ThemedButton>
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: { height: 44, gap: 18, paddingHorizontal: 30 },
  buttons: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: 24,
    paddingVertical: 16,
  },
});
