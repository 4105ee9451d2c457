import { useCallback, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import {
  convertToValidDateFormat,
  getCalendarListTimFrame,
  getDateOfEpoch,
  getMomentDate,
  toFormat,
} from '@/core/dates';
import { Logger } from '@/core/logging/logger';
import { getFilteredEvents, getWindowWidth, isAllDataLoaded } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { ViewFilter } from '@/core/vocabulary';
import { loadFilter, refreshView } from '@/operations/views';
import { Chip } from '@/ui/kit/chips';
import { DateTimePickerPopUp } from '@/ui/kit/dialogs';
import { ArrowIcon } from '@/ui/kit/icons';
import { LOADING_TYPE, LoadingView } from '@/ui/kit/loading';
import { ListHeader } from '@/ui/lists/header/ListHeader';
import { SectionScreen } from '@/ui/lists/SectionScreen';
import { useKeptPresent } from '@/ui/lists/useKeptPresent';
import { type AgendaHandle, AgendaList } from './AgendaList';
import { CalendarDateRanges } from './CalendarDateRanges';

/** The schedule from a week ago to three weeks ahead, day by day. */
export function CalendarContainer() {
  const isLoaded = useSelector(isAllDataLoaded);
  return (
    <SectionScreen>
      <LoadingView type={LOADING_TYPE.DATA_LOADING} isLoading={!isLoaded}>
        <ListHeader hasHeader />
        <Agenda />
      </LoadingView>
    </SectionScreen>
  );
}

/** None until this screen has asked for them: the store still holds those of the view before. */
function useCalendarRows() {
  const dispatch = useDispatch<AppDispatch>();
  const listed = useSelector(getFilteredEvents);
  const [hasAsked, setAsked] = useState(false);
  useLayoutEffect(() => {
    dispatch(loadFilter(ViewFilter.MOBILE_CALENDAR));
    setAsked(true);
  }, [dispatch]);
  useKeptPresent(() => dispatch(refreshView(ViewFilter.MOBILE_CALENDAR)));
  return useMemo(
    () => (hasAsked ? listed.flatMap((row) => ('snippetType' in row ? row : [])) : []),
    [hasAsked, listed],
  );
}

function Agenda() {
  const snippets = useCalendarRows();
  const windowWidth = useSelector(getWindowWidth) ?? 0;
  const [frame] = useState(getCalendarListTimFrame);
  const [selectedDate, setSelectedDate] = useState(() => convertToValidDateFormat());
  const [firstDay, setFirstDay] = useState(selectedDate);
  const [isPickerVisible, setPickerVisible] = useState(false);

  const list = useRef<AgendaHandle>(null);
  const scrollToDate = useCallback((day: string) => {
    Logger.consoleLog('called', 'CalendarContainer', 'scrollToDate');
    list.current?.scrollToDate(day);
  }, []);

  return (
    <>
      <View style={styles.chips}>
        <Chip
          text={toFormat(firstDay, 'MMMM YYYY')}
          rightIcon={<ArrowIcon />}
          onPress={() => setPickerVisible(true)}
        />
        <Chip text="TODAY" onPress={() => scrollToDate(convertToValidDateFormat())} />
      </View>
      <CalendarDateRanges
        startDate={frame.start}
        endDate={frame.end}
        selectedDate={selectedDate}
        windowWidth={windowWidth}
        rowOnPress={scrollToDate}
        onFirstDayChange={setFirstDay}
      />
      {snippets.length > 0 && (
        <AgendaList ref={list} snippets={snippets} windowWidth={windowWidth} onDayChange={setSelectedDate} />
      )}
      <DateTimePickerPopUp
        isVisible={isPickerVisible}
        mode="date"
        date={getMomentDate(selectedDate)}
        minimumDate={getDateOfEpoch(frame.startEpoch)}
        maximumDate={getDateOfEpoch(frame.endEpoch)}
        onConfirm={(date) => {
          setPickerVisible(false);
          scrollToDate(convertToValidDateFormat(date));
        }}
        onCancel={() => setPickerVisible(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 16, paddingTop: 8 },
});
