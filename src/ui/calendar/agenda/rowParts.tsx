/*
 * Draws the pieces that an agenda row is put together from: the time column on the left, and the
 * day header, free time, empty day or event that fills the rest. The pieces don't measure
 * themselves; they fit into heights that geometry has worked out beforehand from the same
 * constants. Each text therefore caps its font scale at MAX_ROW_FONT_SCALE, as text that grew
 * further would no longer fit its row.
 */
import { StyleSheet, Text, View } from 'react-native';
import { getCalendarFormattedDate, getFormattedDuration, getFormattedTime } from '@/core/dates';
import type { CalendarEvent } from '@/core/documents';
import type { CalendarSnippet } from '@/core/store/viewModels';
import { TShirtValue } from '@/core/vocabulary';
import { getNormalizeColor, isEventInPast } from '@/queries/eventDisplay';
import { PinIcon } from '@/ui/kit/icons';
import { HatchPicture } from '@/ui/kit/pictures/HatchPicture';
import { useTheme } from '@/ui/kit/theme';
import { MAX_ROW_FONT_SCALE, useRowFontScale } from '@/ui/kit/theme/fontScale';
import { CheckBox } from '@/ui/kit/touchables';
import { getExternalCalendarIcon } from '@/ui/lists/row/sourceIcons';
import {
  CHECK_BOX_PADDING,
  CHECK_BOX_SIZE,
  EVENT_ROW_PADDING,
  EVENT_ROW_PADDING_TOP,
  getEventTitle,
  getRowSize,
  getTitleLines,
  LEFT_PART_WIDTH,
  ROW_MARGIN_RIGHT,
  TIME_COLUMN_HEIGHT,
} from './geometry';

/**
 * At font scale 1 this leaves 106 - 26 - 4 = 76 for the texts.
 */
const TIME_COLUMN_PADDING = 26;
/** It ends before the title, where a press is meant for the event. */
const boxTouchArea = { top: 25, right: CHECK_BOX_PADDING / 2, bottom: 25, left: 25 };

/**
 * A row without a start gets no first line, while a duration of zero is still written, because
 * only undefined leaves it out.
 */
export function CalendarTimeColumn({ row: { start, duration } }: { readonly row: CalendarSnippet }) {
  const { palette, typography } = useTheme();
  const fontScale = useRowFontScale();
  // Grows like the share that getSnippetHeight reserves for the time: 48 at scale 1, 72 at 1.5. At
  // 1.5 the left padding falls from 26 to 10, so the texts get 92 instead of 76 while the column
  // stays 106 wide. The padding stays at or above zero up to a scale of 1.8125.
  const height = TIME_COLUMN_HEIGHT * fontScale;
  // Larger texts grow to the left, since the titles need their room.
  const paddingLeft = TIME_COLUMN_PADDING - (fontScale - 1) * 32;
  const color = palette.neutralShare3.main;
  return (
    <View style={[styles.time, { height, paddingLeft }]}>
      {start ? (
        <Text maxFontSizeMultiplier={MAX_ROW_FONT_SCALE} style={[typography.semiBold12px, { color }]}>
          {getFormattedTime(start)}
        </Text>
      ) : null}
      {duration !== undefined && (
        <Text
          numberOfLines={2}
          maxFontSizeMultiplier={MAX_ROW_FONT_SCALE}
          style={[typography.normal12px, { color }]}
        >
          {getFormattedDuration(duration)}
        </Text>
      )}
    </View>
  );
}

/**
 * The background covers only the inside of the wrapper's padding, so a strip of PADDING_BOTTOM
 * stays uncoloured below the day.
 */
export function CalendarSectionRow({ sectionStart }: { readonly sectionStart: string }) {
  const { palette, typography } = useTheme();
  return (
    <View style={[styles.section, { backgroundColor: palette.neutralShare10.main }]}>
      <Text
        role="heading"
        aria-level={2}
        maxFontSizeMultiplier={MAX_ROW_FONT_SCALE}
        style={[typography.semiBold12px, { color: palette.neutralShare4.main }]}
      >
        {getCalendarFormattedDate(sectionStart)}
      </Text>
    </View>
  );
}

/**
 * Keeps the same right margin as an event, so that free and booked blocks end on one edge.
 */
export function CalendarOpenRow() {
  const { palette, typography } = useTheme();
  return (
    <View style={[styles.centred, styles.open]}>
      <HatchPicture />
      <Text
        maxFontSizeMultiplier={MAX_ROW_FONT_SCALE}
        style={[typography.normal12px, { color: palette.neutralShare7.main }]}
      >
        Open
      </Text>
    </View>
  );
}

/**
 * Has no time column beside it, so its text is centred over the whole width of the row.
 */
export function CalendarEmptyDayRow() {
  const { palette, typography } = useTheme();
  return (
    <View style={styles.centred}>
      <Text
        maxFontSizeMultiplier={MAX_ROW_FONT_SCALE}
        style={[typography.normal14px, { color: palette.neutralShare7.main }]}
      >
        Nothing scheduled yet
      </Text>
    </View>
  );
}

interface EventRowProps {
  readonly row: CalendarSnippet;
  readonly event: CalendarEvent;
  /**
   * Has to be the width that the row's height was computed with, because a bundle member's line
   * count depends on it.
   */
  readonly rowWidth: number;
  /**
   * Reached only through the check box, which a bundle's member alone has.
   */
  readonly onToggleCompletion: () => void;
}

/**
 * Draws an event in one of two looks. A bundle's member is a check box and a title on no
 * background; any other event is a filled block, with its title centred vertically when the row is
 * small and at the top otherwise.
 */
export function CalendarEventRow({ row, event, rowWidth, onToggleCompletion }: EventRowProps) {
  const theme = useTheme();
  const { palette, typography } = theme;
  // Passed to getTitleLines so that the title is cut at the line count its height was reserved
  // for. At a width of 163, a member's title turns to two lines at 35 letters at scale 1, but at
  // 24 letters at 1.5.
  const fontScale = useRowFontScale();
  const { isBundleMember } = row;
  const { bg, fg } = getNormalizeColor(event, null, null, theme);
  const title = getEventTitle(event);
  // A member has no fill behind its title, so the event's own foreground colour, meant for the
  // fill, isn't used there.
  const color = isBundleMember ? palette.neutralShare3.main : fg || palette.appLayerBackground2.main;
  const calendarIcon = getExternalCalendarIcon(event);
  return (
    <View
      style={[
        styles.event,
        !isBundleMember && [styles.filled, { backgroundColor: bg || palette.primaryShade8.main }],
        !isBundleMember && getRowSize(row) === TShirtValue.SMALL && styles.small,
        isEventInPast(event) && styles.past,
      ]}
    >
      {isBundleMember && (
        <View style={styles.box}>
          <CheckBox
            label={title}
            checked={Boolean(event.completed)}
            width={CHECK_BOX_SIZE}
            height={CHECK_BOX_SIZE}
            hitSlopValue={boxTouchArea}
            onPress={onToggleCompletion}
          />
        </View>
      )}
      <Text
        numberOfLines={getTitleLines(row, rowWidth, fontScale)}
        maxFontSizeMultiplier={MAX_ROW_FONT_SCALE}
        style={[typography.normal14px, styles.title, { color }, event.completed && styles.struck]}
      >
        {title}
      </Text>
      <View>
        {event.pinned && (
          <View style={styles.icon}>
            <PinIcon />
          </View>
        )}
        {calendarIcon ? <View style={styles.icon}>{calendarIcon}</View> : null}
      </View>
    </View>
  );
}

/**
 * The vertical padding of a filled block is part of its height: a small one of 37 less 2 * 9
 * leaves 19, exactly one title line at scale 1.
 */
const styles = StyleSheet.create({
  time: { width: LEFT_PART_WIDTH, paddingRight: 4 },
  section: { flex: 1, justifyContent: 'center', paddingHorizontal: 16 },
  centred: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  open: { marginRight: ROW_MARGIN_RIGHT },
  event: {
    flex: 1,
    flexDirection: 'row',
    // A title that fills the height shows what should be cut off.
    alignItems: 'flex-start',
    marginRight: ROW_MARGIN_RIGHT,
    paddingHorizontal: EVENT_ROW_PADDING,
    borderRadius: 4,
  },
  filled: { paddingVertical: EVENT_ROW_PADDING_TOP, overflow: 'hidden' },
  small: { alignItems: 'center' },
  past: { opacity: 0.4 },
  box: { paddingHorizontal: CHECK_BOX_PADDING },
  title: { flex: 1 },
  struck: { textDecorationLine: 'line-through' },
  icon: { marginLeft: EVENT_ROW_PADDING, marginBottom: 5 },
});
