import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { getMomentDate, getStartOfToday } from '@/core/dates';
import type { PopUpArguments } from '@/core/popups/arguments';
import { closePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { toggleSnackbar } from '@/core/uiState/actions';
import { defer, getBaseDeferEpoch } from '@/operations/plans';
import { findEvent } from '@/queries/events';
import { DeferOption } from '@/services/deferral/dates';
import { DateTimePickerPopUp } from '@/ui/kit/dialogs';
import {
  Defer1DayIcon,
  Defer1WeekIcon,
  Defer2DayIcon,
  Defer3DayIcon,
  DeferDatePickerIcon,
  DeferSomedayIcon,
} from '@/ui/kit/icons';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useEvent } from '@/ui/kit/useEvent';
import { OptionRow } from '@/ui/shared/OptionRow';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { Sheet, whileOpen } from '@/ui/shell/popups/Sheet';

const TITLE = 'Defer until ...';

const choices = [
  ['+1 Day', Defer1DayIcon, DeferOption.ONE_DAY],
  ['+2 Day', Defer2DayIcon, DeferOption.TWO_DAYS],
  ['+3 Day', Defer3DayIcon, DeferOption.THREE_DAYS],
  ['+1 Week', Defer1WeekIcon, DeferOption.ONE_WEEK],
  ['Someday', DeferSomedayIcon, DeferOption.FLEXIBLE],
] as const;

/** Puts off a plan, a session or the work behind an event. */
export const DeferPopup = whileOpen('DEFER', DeferPopupContent);

function DeferPopupContent(entry: PopUpArguments['DEFER']) {
  const dispatch = useDispatch<AppDispatch>();
  const event = useSelector((state: RootState) => findEvent(entry.eventId, state));
  const { taskId, planId, sessionId } = event ?? entry;
  const [baseEpoch, setBaseEpoch] = useState<number>();
  const [isPicking, setIsPicking] = useState(false);

  const close = () => dispatch(closePopUp('DEFER'));
  // What can't be put off is said by the operation.
  const start = useEvent(() => {
    const epoch = dispatch(getBaseDeferEpoch(planId, taskId, sessionId, event));
    if (epoch === undefined) close();
    else setBaseEpoch(epoch);
  });
  useEffect(() => start(), []);
  if (baseEpoch === undefined) return null;

  const choose = (option: DeferOption, customDate?: Date) => {
    const hasPassed = dispatch(
      defer(planId, taskId, sessionId, event, null, option, customDate, { isQuiet: true }),
    );
    if (hasPassed) dispatch(toggleSnackbar({ message: 'Task deferred' }));
    close();
  };
  return (
    <Sheet label={TITLE} onClose={close}>
      <PopUpHeader title={TITLE} onClose={close} />
      <ScrollView>
        <OptionRow
          text="Pick a date"
          textSize="normal16px"
          left={<DeferDatePickerIcon />}
          onPress={() => setIsPicking(true)}
        />
        <HorizontalDivider />
        {choices.map(([text, Icon, option]) => (
          <OptionRow
            key={option}
            text={text}
            left={
              <View style={styles.icon}>
                <Icon />
              </View>
            }
            onPress={() => choose(option)}
          />
        ))}
      </ScrollView>
      <DateTimePickerPopUp
        isVisible={isPicking}
        mode="date"
        date={new Date(baseEpoch)}
        minimumDate={getMomentDate(getStartOfToday())}
        onConfirm={(date) => choose(DeferOption.CUSTOM_DATE, date)}
        onCancel={() => setIsPicking(false)}
      />
    </Sheet>
  );
}

// The icons differ in width, and the texts are to line up.
const styles = StyleSheet.create({ icon: { width: 22, alignItems: 'center' } });
