/*
 * Lays out the popup for one event, with all state and handlers coming from a single hook whose
 * result is handed to the parts. The kind of event decides the layout: a fixed event can be saved
 * from the header and has sideline and all-day switches, while a dynamic one has a pin switch and
 * buttons for its task. An event of neither kind shows just the header. Title, parent, times, note
 * and the delete button are common to both.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { isRecurringEvent } from '@/model/events/readings';
import { isBlocked, isDynamic, isFixedEvent, isImported } from '@/queries/eventDisplay';
import { ButtonType, ThemedButton } from '@/ui/kit/buttons';
import {
  EventPopupContentAllDayIcon,
  EventPopupContentDescriptionIcon,
  EventPopupContentPinBigIcon,
  EventPopupContentPinIcon,
  EventPopupContentSideLineIcon,
} from '@/ui/kit/icons';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { NoteView } from '@/ui/shared/note/NoteView';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { TypedText } from '@/ui/shell/popups/typedText';
import { EventTimes } from './EventTimes';
import { ExternalCalendarRow, Line, ParentRow, SwitchRow, TitleRow } from './eventRows';
import { type EventPopupLogic, type EventPopupProps, useEventPopupContent } from './useEventPopupContent';

export function EventPopupContent(props: EventPopupProps) {
  const logic = useEventPopupContent(props);
  const { event, note } = logic;
  const isFixed = isFixedEvent(event);
  // A name of blanks alone trims to nothing and blocks saving, even when something else has
  // changed.
  const canSave = logic.isEventChanged && Boolean(event.name?.trim());
  // Built for each event but handed to the header only for a fixed one.
  const saveButton = (
    <ThemedButton
      disabled={!canSave}
      onPress={logic.addOrUpdate}
      style={[styles.save, !canSave && styles.dim]}
    >
      SAVE
    </ThemedButton>
  );
  // Typed text counts as present only when a fixed event's name differs from the one passed in. A
  // missing name and an empty one are treated as equal, so opening an unnamed event isn't taken
  // for typing. Taps are handled while the keyboard is up, so a button reacts to the first press
  // instead of just closing the keyboard.
  return (
    <View style={styles.screen}>
      <TypedText exists={() => isFixed && (event.name ?? '') !== (props.eventParam.name ?? '')} />
      <PopUpHeader
        centerComponent={<View />}
        onClose={props.onClose}
        rightComponent={isFixed && saveButton}
      />
      {(isFixed || isDynamic(event)) && (
        <ScrollView keyboardShouldPersistTaps="handled">
          <TitleRow logic={logic} isNew={props.isNew} />
          <ParentRow {...logic} />
          <Line>
            <EventTimes {...logic} />
          </Line>
          <Line icon={<EventPopupContentDescriptionIcon />}>{note ? <NoteView html={note} /> : null}</Line>
          <HorizontalDivider marginTop={8} marginBottom={8} />
          {isFixed ? <FixedSettings {...logic} /> : <PinSettings {...logic} />}
          <Buttons {...logic} />
        </ScrollView>
      )}
    </View>
  );
}

/**
 * Drawn for a dynamic event that isn't fixed. There is no SAVE button in that case, so the
 * switch's handler is the only step the user takes.
 */
function PinSettings({ event, togglePinHelper }: EventPopupLogic) {
  const { palette, typography } = useTheme();
  return (
    <>
      <SwitchRow
        icon={<EventPopupContentPinBigIcon />}
        label="Pin"
        value={event.pinned}
        onChange={togglePinHelper}
      />
      {event.pinned && (
        <Line icon={<EventPopupContentPinIcon />}>
          <Text style={[typography.normal14px, { color: palette.supportRed.main }]}>
            Pinned on the calendar
          </Text>
        </Line>
      )}
    </>
  );
}

/**
 * An imported event also shows its external calendar. Its All Day switch can be read but not
 * changed unless the event is blocked too.
 */
function FixedSettings({ event, handleSideLineSwitchChange, handleAllDaySwitchChange }: EventPopupLogic) {
  const { palette, typography } = useTheme();
  // Affects only the sentence below the switches, which appears for blocked events: red when
  // sidelined, grey-toned otherwise.
  const color = palette[event.sideLined ? 'supportRed' : 'neutralShare4'].main;
  return (
    <>
      {isImported(event) && <ExternalCalendarRow event={event} />}
      <SwitchRow
        icon={<EventPopupContentSideLineIcon />}
        label="Sideline"
        value={event.sideLined}
        onChange={handleSideLineSwitchChange}
      />
      <SwitchRow
        icon={<EventPopupContentAllDayIcon />}
        label="All Day"
        value={event.allDay}
        disabled={!isBlocked(event)}
        onChange={handleAllDaySwitchChange}
      />
      {isBlocked(event) && (
        <Line>
          <Text style={[typography.normal14px, { color }]}>
            {event.sideLined ? 'This is a side-lined event.' : 'This is a fixed time block'}
          </Text>
        </Line>
      )}
    </>
  );
}

/**
 * Delete is offered for both kinds. Beside a dynamic event's other buttons it steps down to the
 * tertiary type, while alone it is secondary. Skip needs a recurring event, since it leaves out
 * one occurrence.
 */
function Buttons({ event, onEditTask, deferHelper, onSkip, deleteItemHelper }: EventPopupLogic) {
  const red = useTheme().palette.supportRed.main;
  const { SECONDARY, TERTIARY } = ButtonType;
  return (
    <View style={styles.buttons}>
      {isDynamic(event) && (
        <>
          <ThemedButton style={styles.button} onPress={onEditTask}>
            Edit Task
          </ThemedButton>
          <ThemedButton buttonType={SECONDARY} style={styles.button} onPress={deferHelper}>
            Defer
          </ThemedButton>
          {isRecurringEvent(event) && (
            <ThemedButton buttonType={SECONDARY} style={styles.button} onPress={onSkip}>
              Skip
            </ThemedButton>
          )}
        </>
      )}
      <ThemedButton
        buttonType={isDynamic(event) ? TERTIARY : SECONDARY}
        style={[styles.button, { borderColor: red }]}
        textStyle={{ color: red }}
        onPress={deleteItemHelper}
      >
        Delete
      </ThemedButton>
    </View>
  );
}

/**
 * Equal minimum and maximum hold the save button at 32 whatever the header's layout would give it,
 * and the fixed width lines up the buttons in their centred column.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  save: { height: 32, minHeight: 32, maxHeight: 32 },
  dim: { opacity: 0.7 },
  buttons: { alignItems: 'center', gap: 12, padding: 24 },
  button: { width: 200 },
});
