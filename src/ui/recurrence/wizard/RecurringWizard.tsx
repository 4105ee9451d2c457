import { type ComponentType, useState } from 'react';
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { ButtonType, ThemedButton } from '@/ui/kit/buttons';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { ChoiceLabel } from '@/ui/kit/touchables';
import { DropDownButton, dimmed } from '@/ui/recurrence/buttons';
import { BestTimesStep } from './BestTimesStep';
import type { NumberInput, PageProps } from './controls';
import { DateRangeStep } from './DateRangeStep';
import * as frequency from './frequencyPages';
import { NumberInputPopUp } from './NumberInputPopUp';
import { getWizardPage, WIZARD_STEPS, type WizardPage } from './state';
import { type RecurringProps, useRecurring } from './useRecurring';
import { WizardHeader } from './WizardHeader';

const questions = [
  'Select a date range for the series:',
  'How often does this task repeat?',
  'What are the best times to schedule this task?',
];

const tabs = ['Daily', 'Weekly', 'Monthly', 'Yearly', 'Periodically'];

const pages: Readonly<Record<WizardPage, ComponentType<PageProps>>> = {
  dateRange: DateRangeStep,
  daily: frequency.DailyPage,
  weekly: frequency.WeeklyPage,
  months: frequency.MonthsPage,
  kind: frequency.KindPage,
  dayNumbers: frequency.DayNumbersPage,
  weekdays: frequency.WeekdaysPage,
  certainWeek: frequency.CertainWeekPage,
  periodically: frequency.PeriodicallyPage,
  bestTimes: BestTimesStep,
};

/** Below this height the question and the message give up room to the choices. */
const LOW_WINDOW = 480;

export function RecurringWizard(props: RecurringProps) {
  const { palette, typography } = useTheme();
  const { height } = useWindowDimensions();
  const recurring = useRecurring(props);
  const [input, openNumber] = useState<NumberInput>();
  const { state, send, message, isFinished, handleNext } = recurring;
  const { activeStep, tabIndexValue } = state;
  const page = getWizardPage(state);
  const Page = pages[page];
  const isLow = height < LOW_WINDOW;
  const hasError = message !== '';
  const cannotGoBack = hasError || activeStep === WIZARD_STEPS.DATE_RANGE;

  return (
    <View style={styles.wizard}>
      <WizardHeader activeStep={activeStep} onBack={props.onClose} />
      <HorizontalDivider />
      <View style={[styles.question, isLow && styles.lowQuestion]}>
        <ChoiceLabel style={styles.centred}>{questions[activeStep]}</ChoiceLabel>
      </View>
      <HorizontalDivider />
      <ScrollView key={page} contentContainerStyle={styles.page}>
        {activeStep === WIZARD_STEPS.FREQUENCY && (
          <View style={styles.tabs}>
            <DropDownButton
              name="Frequency"
              caption={tabs[tabIndexValue] ?? ''}
              options={tabs}
              onSelect={(tab) => send({ type: 'tab', tab })}
            />
          </View>
        )}
        <Page wizard={{ ...recurring, openNumber }} />
      </ScrollView>
      <View role="alert" style={[styles.message, isLow && styles.lowMessage]}>
        <Text style={[typography.normal12px, { color: palette.supportRed.main }]}>{message}</Text>
      </View>
      <View style={styles.footer}>
        <ThemedButton
          buttonType={ButtonType.TERTIARY}
          disabled={cannotGoBack}
          style={[styles.button, cannotGoBack && dimmed]}
          onPress={() => send({ type: 'back' })}
        >
          Back
        </ThemedButton>
        <ThemedButton disabled={hasError} style={[styles.button, hasError && dimmed]} onPress={handleNext}>
          {isFinished ? 'Finish' : 'Next'}
        </ThemedButton>
      </View>
      {input && (
        <NumberInputPopUp
          title={input.title}
          inputValue={state[input.field]}
          errorMessage={message}
          onChangeText={(text) => send({ type: 'enter', field: input.field, text })}
          onClose={() => openNumber(undefined)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  wizard: { flex: 1 },
  question: { height: 64, justifyContent: 'center', paddingHorizontal: 24 },
  lowQuestion: { height: 32 },
  centred: { textAlign: 'center' },
  page: {
    gap: 8,
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    paddingHorizontal: 24,
    paddingVertical: 16,
  },
  tabs: { marginBottom: 8 },
  message: { minHeight: 36, justifyContent: 'center', paddingHorizontal: 24 },
  lowMessage: { minHeight: 20 },
  footer: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 24, marginBottom: 12 },
  button: { width: 122 },
});
