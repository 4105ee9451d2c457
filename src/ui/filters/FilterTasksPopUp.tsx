import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { getFilterTasksPopupValue } from '@/core/popups/builders';
import { togglePopUp } from '@/core/popups/operations';
import { getPopUpIsOpen, getToggleFilter } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState, ToggleFilter } from '@/core/store/state';
import { CompleteOption, PlanOption, PopUpKey, ZoneOption } from '@/core/vocabulary';
import { setToggleFilter } from '@/operations/views';
import { ButtonType, ThemedButton } from '@/ui/kit/buttons';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { FormCheckBox, RadioButton } from '@/ui/kit/touchables';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { PopUpModal } from '@/ui/shell/popups/PopUpModal';

const TITLE = 'Filter Tasks';
const ZONES = 'Highlight zones';

const planOptions = [
  { label: 'Show all', value: PlanOption.SHOW_ALL },
  { label: 'Show planned tasks', value: PlanOption.SHOW_TASKS_WITH_PLANS },
  { label: 'Show  unplanned tasks', value: PlanOption.SHOW_TASKS_WITHOUT_PLANS },
];

const completeOptions = [
  { label: 'Hide all completed', value: CompleteOption.HIDE_ALL_COMPLETED },
  { label: 'Hide old completed', value: CompleteOption.HIDE_OLD_COMPLETED },
];

/** The quick filter of the lists. */
export function FilterTasksPopUp() {
  const dispatch = useDispatch<AppDispatch>();
  const isOpen = useSelector((state: RootState) => getPopUpIsOpen(state, PopUpKey.FILTER_TASKS));
  const close = () => dispatch(togglePopUp(PopUpKey.FILTER_TASKS, getFilterTasksPopupValue(null, false)));
  return isOpen ? (
    <PopUpModal isOpen aria-label={TITLE} onClose={close}>
      <FilterTasksPopUpContent onClose={close} />
    </PopUpModal>
  ) : null;
}

function FilterTasksPopUpContent({ onClose }: { readonly onClose: () => void }) {
  const dispatch = useDispatch<AppDispatch>();
  const { width } = useWindowDimensions();
  const stored = useSelector(getToggleFilter);
  // Choices count only for the stored filter that they were made on.
  const [edit, setEdit] = useState({ stored, chosen: stored });
  const chosen = edit.stored === stored ? edit.chosen : stored;
  const change = (options: Partial<ToggleFilter>) => setEdit({ stored, chosen: { ...chosen, ...options } });
  const { planOption, completeOption, zoneOption } = chosen;
  const highlightsZones = zoneOption === ZoneOption.HIGHLIGHT_ZONE;

  function apply() {
    dispatch(setToggleFilter(planOption, completeOption, zoneOption));
    onClose();
  }

  return (
    <ScrollView style={[styles.form, { width }]}>
      <PopUpHeader title={TITLE} onClose={onClose} />
      <View role="radiogroup" aria-label="Plans">
        {planOptions.map(({ label, value }) => (
          <Row key={value} label={label}>
            <RadioButton
              label={label}
              checked={value === planOption}
              onPress={() => change({ planOption: value })}
            />
          </Row>
        ))}
      </View>
      <HorizontalDivider marginTop={8} marginBottom={8} />
      {completeOptions.map(({ label, value }) => (
        <Row key={value} label={label}>
          <FormCheckBox
            label={label}
            checked={value === completeOption}
            disabled={value !== completeOption && completeOption === CompleteOption.HIDE_ALL_COMPLETED}
            onPress={() =>
              change({ completeOption: value === completeOption ? CompleteOption.SHOW_ALL : value })
            }
          />
        </Row>
      ))}
      <Row label={ZONES}>
        <FormCheckBox
          label={ZONES}
          checked={highlightsZones}
          onPress={() =>
            change({
              zoneOption: highlightsZones ? ZoneOption.DONT_HIGHLIGHT_ZONE : ZoneOption.HIGHLIGHT_ZONE,
            })
          }
        />
      </Row>
      <View style={styles.buttons}>
        <ThemedButton buttonType={ButtonType.TERTIARY} onPress={onClose}>
          CANCEL
        </ThemedButton>
        <ThemedButton onPress={apply}>APPLY</ThemedButton>
      </View>
    </ScrollView>
  );
}

function Row({ label, children }: { readonly label: string; readonly children: ReactNode }) {
  const { palette, typography } = useTheme();
  return (
    <View style={styles.row}>
      {children}
      <Text style={[typography.normal16px, { color: palette.neutralShare1.main }]}>{label}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  form: { maxWidth: '100%' },
  row: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 20 },
  buttons: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: 24,
    paddingVertical: 16,
  },
});
