/*
 * Shows a full-size popup with a picture and a status text, and closes it by itself. The popup's
 * state in the store decides whether it is open. The spinner view waits for two things, a least
 * time on screen and the end of the run, and then dispatches the same close operation that the
 * modal uses.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { closePopUp } from '@/core/popups/operations';
import { getPopUpIsOpen, getShowFullPageSpinnerRescheduleIcon } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { CalendarPicture } from '@/ui/kit/pictures';
import { useTheme } from '@/ui/kit/theme';
import { PopUpModal } from '@/ui/shell/popups/PopUpModal';

/**
 * In milliseconds, counted from the mounting of the spinner view.
 */
const LEAST_DURATION = 3000;

const close = () => closePopUp('RESCHEDULE_POPUP');

/** Covers the app while "Update Schedule" runs. Closing it early doesn't stop the run. */
export function ReschedulePopup() {
  const dispatch = useDispatch<AppDispatch>();
  const isOpen = useSelector((state: RootState) => getPopUpIsOpen(state, 'RESCHEDULE_POPUP'));
  return (
    <PopUpModal isOpen={isOpen} aria-label="Update Schedule" size="cover" onClose={() => dispatch(close())}>
      <RescheduleSpinnerView />
    </PopUpModal>
  );
}

function RescheduleSpinnerView() {
  const { typography } = useTheme();
  const dispatch = useDispatch<AppDispatch>();
  const isRunning = useSelector(getShowFullPageSpinnerRescheduleIcon);
  const [hasLasted, setHasLasted] = useState(false);
  // Clearing the timer on unmount keeps it from setting state in a view that is gone.
  useEffect(() => {
    const timer = setTimeout(() => setHasLasted(true), LEAST_DURATION);
    return () => clearTimeout(timer);
  }, []);
  // Whichever condition comes last closes the popup: a run of 1 second closes it at 3 seconds, one
  // of 10 seconds at 10. Waiting for hasLasted also keeps it open if the run's flag isn't set yet
  // at mounting.
  useEffect(() => {
    if (hasLasted && !isRunning) dispatch(close());
  }, [hasLasted, isRunning, dispatch]);
  return (
    <View style={styles.view}>
      <CalendarPicture />
      <Text role="status" style={[typography.normal16px, styles.text]}>
        Optimizing your schedule...
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  view: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: '#F2F2F2' },
  text: { marginTop: 20, color: '#000' },
});
