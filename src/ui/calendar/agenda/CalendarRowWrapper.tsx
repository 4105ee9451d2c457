/*
 * Draws one row of the agenda list, choosing its parts by what the row holds. A row with an event
 * becomes one pressable line whose handlers come from useRowActions; a row without one is a plain
 * view filled according to its snippetType. The space left below a row here has to match what
 * getSnippetHeight counts, or the content no longer fits the reserved height.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { getNowEpoch } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import type { CalendarSnippet } from '@/core/store/viewModels';
import { SnippetType } from '@/core/vocabulary';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { getEvent, getEventTitle, PADDING_BOTTOM } from './geometry';
import {
  CalendarEmptyDayRow,
  CalendarEventRow,
  CalendarOpenRow,
  CalendarSectionRow,
  CalendarTimeColumn,
} from './rowParts';
import { useRowActions } from './useRowActions';

interface RowProps {
  readonly row: CalendarSnippet;
  /** The width left for a title. */
  readonly rowWidth: number;
}

/** Fills the height that the list has reserved. A row that says the same stays the same object, and isn't redrawn. */
export const CalendarRowWrapper = memo(function CalendarRowWrapper({ row, rowWidth }: RowProps) {
  // Checked before the type, since getEvent returns nothing for free time, whose event has no id.
  // A row with neither an event nor one of the three types below still takes its place as an empty
  // view.
  const event = getEvent(row);
  if (event) return <EventRow row={row} event={event} rowWidth={rowWidth} />;
  return (
    <View style={[styles.row, styles.spaced]}>
      {row.snippetType === SnippetType.SECTION && <CalendarSectionRow sectionStart={row.sectionStart} />}
      {row.snippetType === SnippetType.EMPTY_HOLDER && <CalendarEmptyDayRow />}
      {row.snippetType === SnippetType.OPEN && (
        <>
          <CalendarTimeColumn row={row} />
          <CalendarOpenRow />
          <NowLine row={row} />
        </>
      )}
    </View>
  );
});

/**
 * A bundle's member gets no space below, and getSnippetHeight adds none for it, so members lie
 * directly against each other.
 */
function EventRow({ row, event, rowWidth }: RowProps & { readonly event: CalendarEvent }) {
  const { onPress, onLongPress, toggleCompletion } = useRowActions(event);
  return (
    <TouchableWrapper
      testID="event row"
      // A button must not hold a check box.
      role={row.isBundleMember ? 'group' : 'button'}
      aria-label={row.isBundleMember ? getEventTitle(event) : undefined}
      onPress={onPress}
      onLongPress={onLongPress}
      style={[styles.row, !row.isBundleMember && styles.spaced]}
    >
      <CalendarTimeColumn row={row} />
      <CalendarEventRow row={row} event={event} rowWidth={rowWidth} onToggleCompletion={toggleCompletion} />
      {!event.completed && !event.allDay && <NowLine row={row} />}
    </TouchableWrapper>
  );
}

function NowLine({ row: { startEpoch, endEpoch } }: Pick<RowProps, 'row'>) {
  const backgroundColor = useTheme().palette.supportRed.main;
  const now = getNowEpoch();
  // Both ends count as inside, and a missing or zero epoch draws nothing. From 1000 to 2000, the
  // line shows at 1000 and at 2000 but not at 2001.
  if (!startEpoch || !endEpoch || now < startEpoch || now > endEpoch) return null;
  return <View testID="now line" style={[styles.nowLine, { backgroundColor }]} />;
}

/**
 * The line is positioned absolutely, so it takes no width from the columns beside it.
 */
const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row', outlineOffset: -2 },
  spaced: { paddingBottom: PADDING_BOTTOM },
  nowLine: { position: 'absolute', top: 16, left: 0, right: 0, height: 1 },
});
