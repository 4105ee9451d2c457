/*
 * Draws a full-height search popup over the results of useSearchInput. The typed text goes to that
 * hook and the rows it returns go to the list; a pressed row is reported through onChoose, and the
 * owner decides whether that ends the popup or only marks the row. LocalTaskPicker is a thin
 * wrapper for screens that keep the open state themselves.
 */
import { LegendList } from '@legendapp/list/react-native';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Task } from '@/core/documents';
import { SearchScope } from '@/queries/search';
import { ColorCircle } from '@/ui/kit/chips';
import { MarkCompleteCheckedCircleIcon } from '@/ui/kit/icons';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { SearchTermInput } from '@/ui/shared/SearchTermInput';
import { PopUpHeader } from '@/ui/shell/popups/PopUpHeader';
import { Sheet } from '@/ui/shell/popups/Sheet';
import { type Found, getOptionLabel, getParentName, useSearchInput } from './useSearchInput';

/**
 * Both the row style and the size told to the list use this number. If they differed, the list
 * would place rows wrongly while scrolling.
 */
const ROW_HEIGHT = 64;
const getRowHeight = () => ROW_HEIGHT;
const getKey = ({ id }: Found) => id;

/**
 * Scopes without an entry use the wording for task titles.
 */
const placeholders: Readonly<Partial<Record<SearchScope, string>>> = {
  DEPENDENCY: 'Search tasks and events...',
  ALL_FILTERS: 'Search filter titles...',
};

interface PickerProps {
  readonly title?: string;
  readonly scope: SearchScope;
  /**
   * Marks the row with this id. It is also given to the list as extraData, since a new choice
   * leaves the rows unchanged and the list would have no reason to draw them again.
   */
  readonly chosenId?: string;
  /**
   * Does not close the popup by itself.
   */
  readonly onChoose: (found: Found) => void;
  readonly onClose: () => void;
  /** Without it the send button is dimmed. */
  readonly onSave?: () => void;
  /** Below the search field, in place of the divider. */
  readonly extra?: ReactNode;
  /** In place of the results while nothing is typed. */
  readonly whileEmpty?: ReactNode;
}

/** A popup that finds a task, an event or a saved filter by its name. */
export function Picker({
  title,
  scope,
  chosenId,
  onChoose,
  onClose,
  onSave,
  extra,
  whileEmpty,
}: PickerProps) {
  // text decides what fills the body: while it is empty, whileEmpty replaces the list if the owner
  // gave one; otherwise the list shows whatever rows the hook returns.
  const { text, rows, onInputChange } = useSearchInput(scope);
  // Without onSave the header still gets a function, onClose, together with isSaveDisabled. Taps
  // persist through the keyboard, so the first press on a result chooses it instead of merely
  // hiding the keyboard.
  return (
    <Sheet label={title ?? 'Choose a task'} onClose={onClose} isFullHeight>
      <PopUpHeader
        title={title}
        centerComponent={title ? undefined : <View />}
        onClose={onClose}
        onSave={onSave ?? onClose}
        isSaveDisabled={!onSave}
      />
      <SearchTermInput
        placeholder={placeholders[scope] ?? 'Search task titles...'}
        value={text}
        onChangeText={onInputChange}
      />
      {extra ?? <HorizontalDivider />}
      {!text && whileEmpty ? (
        whileEmpty
      ) : (
        <LegendList
          recycleItems
          keyboardShouldPersistTaps="always"
          data={rows}
          extraData={chosenId}
          keyExtractor={getKey}
          getFixedItemSize={getRowHeight}
          renderItem={({ item }) => (
            <ResultRow found={item} isChosen={item.id === chosenId} onPress={() => onChoose(item)} />
          )}
          style={styles.fill}
        />
      )}
    </Sheet>
  );
}

interface LocalProps {
  readonly isLocalOpen: boolean;
  readonly localCallBack: (task: Pick<Task, 'id'>) => void;
  readonly localOnClose: () => void;
}

/** A screen's own picker of one active task, which leaves the popup table and the selected rows alone. */
export function LocalTaskPicker({ isLocalOpen, localCallBack, localOnClose }: LocalProps) {
  // Hands over the task before asking the owner to close, so the callback runs while the picker is
  // still open.
  const choose = (task: Found) => {
    localCallBack(task);
    localOnClose();
  };
  // The Picker is mounted only while open, so no search hook runs in a closed one.
  return isLocalOpen ? (
    <Picker scope={SearchScope.ALL_ACTIVE_TASKS} onChoose={choose} onClose={localOnClose} />
  ) : null;
}

interface ResultRowProps {
  readonly found: Found;
  readonly isChosen: boolean;
  readonly onPress: () => void;
}

/**
 * Keeps no state of its own. The list recycles its items, so a mounted row is reused for another
 * result and local state would carry over to it.
 */
function ResultRow({ found, isChosen, onPress }: ResultRowProps) {
  const { palette, typography } = useTheme();
  // Without a parent name the second line is left out and the title stands alone, centred in the
  // same row height. When present, that line is hidden from screen readers, which get the label.
  const parentName = getParentName(found);
  const label = getOptionLabel(found);
  return (
    <TouchableWrapper role="button" aria-selected={isChosen} onPress={onPress} style={styles.row}>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[typography.normal14px, { color: palette.neutralShare1.main }]}>
          {label}
        </Text>
        {parentName ? (
          <View aria-hidden style={styles.parent}>
            <ColorCircle color={found.color?.bg} circleSize={12} containerSize={12} />
            <Text
              numberOfLines={1}
              style={[typography.normal12px, styles.fill, { color: palette.neutralShare4.main }]}
            >
              {parentName}
            </Text>
          </View>
        ) : null}
      </View>
      {isChosen && <MarkCompleteCheckedCircleIcon />}
    </TouchableWrapper>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  row: { height: ROW_HEIGHT, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 24 },
  texts: { flex: 1, gap: 4 },
  parent: { flexDirection: 'row', alignItems: 'center', gap: 8 },
});
