/*
 * Draws the rows of the calendar event popup, from title and parent to switches and the link to an
 * outside calendar. Line gives the other rows one layout, so icons and texts align whichever rows
 * are shown. Except for a useless-until-measured title height, the rows keep no state: they render
 * the event that EventPopupLogic holds and hand each key or press back to its handlers. The
 * changed event then comes down again as props. Which parts can be edited is decided here by
 * isBlocked and isFixedEvent.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, Switch, Text, TextInput, View } from 'react-native';
import type { CalendarEvent } from '@/core/documents';
import { getEventType, getSbColor, getTitle, isBlocked, isFixedEvent } from '@/queries/eventDisplay';
import { DeleteManualEventParentIcon } from '@/ui/kit/icons';
import { isAtDesk } from '@/ui/kit/mouse';
import { useOpenLink } from '@/ui/kit/openLink';
import { useTheme } from '@/ui/kit/theme';
import { CheckBox, TouchableWrapper } from '@/ui/kit/touchables';
import { getExternalCalendarIcon } from '@/ui/lists/row/sourceIcons';
import type { EventPopupLogic } from './useEventPopupContent';

/** A line of the popup: all icons stand in one column, and all texts begin at one edge. */
export function Line({ icon, children }: { readonly icon?: ReactNode; readonly children: ReactNode }) {
  // The icon box is drawn even without an icon, so the text of such a row still begins at the
  // common edge.
  return (
    <View style={styles.line}>
      <View style={styles.icon}>{icon}</View>
      <View style={styles.body}>{children}</View>
    </View>
  );
}

/**
 * Shows the completion box and the title. The box is disabled for a new event. For a fixed event
 * with unsaved edits, markCompleteHelper saves these together with the completion, so a tick here
 * can write more than the tick.
 */
export function TitleRow({ logic, isNew }: { readonly logic: EventPopupLogic; readonly isNew: boolean }) {
  const { palette, typography } = useTheme();
  const { event } = logic;
  // The field is controlled, so a missing name has to become an empty string.
  const name = event.name ?? '';
  // Decides both whether the field takes keys and which text it shows: the bare name when
  // editable, else what getTitle makes of it.
  const isEditable = isBlocked(event);
  // A browser's field doesn't grow with its text by itself.
  const [minHeight, setMinHeight] = useState<number>();
  const box = (
    <CheckBox
      label="Completed"
      checked={Boolean(event.completed)}
      disabled={isNew}
      width={22}
      height={22}
      onPress={logic.markCompleteHelper}
    />
  );
  // An empty name is passed on as it is, without getTitle, so that the placeholder can show.
  return (
    <Line icon={box}>
      <TextInput
        multiline
        autoFocus={isNew && isAtDesk()}
        aria-label="Event title"
        placeholder="New Event title"
        placeholderTextColor={palette.neutralShare6.main}
        readOnly={!isEditable}
        // What the title adds to the name would become a part of it with the first key.
        value={isEditable || !name ? name : getTitle(name, event)}
        onChangeText={logic.handleTitleChanges}
        onContentSizeChange={({ nativeEvent }) => setMinHeight(nativeEvent.contentSize.height)}
        style={[typography.normal18px, styles.title, { minHeight, color: palette.neutralShare1.main }]}
      />
    </Line>
  );
}

/**
 * Has three forms: a plain hint for a fixed event without a parent, a plain row naming the parent,
 * and that same row as a button that removes the parent.
 */
export function ParentRow({ event, doAsSubTask }: EventPopupLogic) {
  const { palette, typography } = useTheme();
  // An event that isn't fixed gets past this test even without a parent name, and then shows a
  // strip with an empty label.
  if (isFixedEvent(event) && !event.parentName) {
    return (
      <Line>
        <Text style={[typography.normal14px, styles.underlined, { color: palette.neutralShare5.main }]}>
          Add as sub-task to ...
        </Text>
      </Line>
    );
  }
  // Built once and used by both returns below. An empty colour falls back to green too, since the
  // test is || and not ??.
  const row = (
    <Line icon={<View style={[styles.strip, { backgroundColor: getSbColor(event) || 'green' }]} />}>
      <View style={styles.spread}>
        <Text
          numberOfLines={2}
          style={[typography.normal14px, styles.label, { color: palette.neutralShare3.main }]}
        >
          {event.parentName}
        </Text>
        {isFixedEvent(event) && <DeleteManualEventParentIcon />}
      </View>
    </Line>
  );
  if (!isBlocked(event)) return row;
  // The whole row is the button, not just its icon. Passing null as the task makes doAsSubTask
  // clear the parent.
  return (
    <TouchableWrapper
      role="button"
      aria-label={`Remove from ${event.parentName}`}
      onPress={() => doAsSubTask(null)}
    >
      {row}
    </TouchableWrapper>
  );
}

interface SwitchRowProps {
  readonly icon: ReactNode;
  readonly label: string;
  readonly value: boolean | null | undefined;
  readonly disabled?: boolean;
  /**
   * Gets no value: the handler must turn over the one it holds, as onAllDayHelper does with
   * !event.allDay.
   */
  readonly onChange: () => void;
}

/**
 * The switch shows the value it is given, with null and undefined as off, so it stays over only if
 * the handler changes that value.
 */
export function SwitchRow({ icon, label, value, disabled, onChange }: SwitchRowProps) {
  const { palette, typography } = useTheme();
  return (
    <Line icon={icon}>
      <View style={styles.spread}>
        <Text style={[typography.normal16px, styles.label, { color: palette.neutralShare1.main }]}>
          {label}
        </Text>
        <Switch aria-label={label} value={Boolean(value)} disabled={disabled} onValueChange={onChange} />
      </View>
    </Line>
  );
}

/**
 * The key type admits undefined so that any result of getEventType can be looked up. A type
 * without an entry gets the general text.
 */
const linkTexts = new Map<string | undefined, string>([
  ['GOOGLE', 'View on Google Calendar'],
  ['GRAPH', 'View on Office 365'],
]);

export function ExternalCalendarRow({ event }: { readonly event: CalendarEvent }) {
  const { palette, typography } = useTheme();
  const openLink = useOpenLink();
  // Must stay below the hooks, which have to run on each render.
  if (!event.hyperlink) return null;
  return (
    <TouchableWrapper role="link" onPress={() => openLink(event.hyperlink)}>
      <Line icon={getExternalCalendarIcon(event)}>
        <Text style={[typography.normal16px, styles.underlined, { color: palette.primaryShade3.main }]}>
          {linkTexts.get(getEventType(event)) ?? 'View on External Calendar'}
        </Text>
      </Line>
    </TouchableWrapper>
  );
}

/**
 * Shared by the icon box, the strip and the least height of the body, which keeps an icon level
 * with the first line while longer text grows downwards.
 */
const LINE_HEIGHT = 24;

/**
 * Texts begin 64 from the left edge of a line: 24 padding, 24 icon and 16 margin. A line is at
 * least 44 high: 24 and twice 10.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', paddingHorizontal: 24, paddingVertical: 10 },
  icon: { width: 24, height: LINE_HEIGHT, marginRight: 16, alignItems: 'center', justifyContent: 'center' },
  body: { flex: 1, minHeight: LINE_HEIGHT, justifyContent: 'center' },
  title: { padding: 0, textAlignVertical: 'top' },
  strip: { width: 6, height: LINE_HEIGHT, borderRadius: 2 },
  spread: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  label: { flex: 1 },
  underlined: { textDecorationLine: 'underline' },
});
