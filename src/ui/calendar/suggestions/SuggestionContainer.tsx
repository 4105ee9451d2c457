/*
 * Shows the suggestions as a list with a message above it. useSuggestionData supplies the fetched
 * rows and their validity, and SuggestionsList narrows these to rows whose task is still in the
 * store. The message goes by the fetched rows, the list by the narrowed ones. Rows are identified
 * throughout by getKey, under which a snippet can ask for its row's data.
 */
import { memo, useCallback, useMemo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { shallowEqual, useSelector } from 'react-redux';
import type { ListRow, RootState } from '@/core/store/state';
import { getItemUniqueKey } from '@/core/uiState/itemKeys';
import { ViewFilter } from '@/core/vocabulary';
import { find } from '@/queries/tasks';
import { HorizontalDivider, LoadingView } from '@/ui/kit/loading';
import { useTheme } from '@/ui/kit/theme';
import { DraggableList } from '@/ui/lists/draggable/DraggableList';
import { useRowSwipes } from '@/ui/lists/draggable/useRowSwipes';
import { ListFooter } from '@/ui/lists/footer/ListFooter';
import { ListHeader } from '@/ui/lists/header/ListHeader';
import { ListSnippet } from '@/ui/lists/row/ListSnippet';
import { SectionScreen } from '@/ui/lists/SectionScreen';
import { getPlanId, getSessionId, getSuggestedTaskId } from './rowGetters';
import { useSuggestionData } from './useSuggestionData';

/** The tasks for which the last schedule run left a suggestion. */
export function SuggestionContainer() {
  // After a first fetch that failed, loading is over but suggestions is still undefined, hence the
  // check before the list.
  const { isLoading, suggestions } = useSuggestionData();
  return (
    <SectionScreen>
      <ListHeader hasHeader />
      <LoadingView isLoading={isLoading}>{suggestions && <SuggestionsList {...suggestions} />}</LoadingView>
    </SectionScreen>
  );
}

/**
 * The map and the snippets must use this same key, or a snippet's lookup would find nothing.
 */
const getKey = (row: ListRow) => getItemUniqueKey(row, ViewFilter.SUGGESTION);

interface ListProps {
  readonly items: readonly ListRow[];
  readonly validity: boolean;
}

/**
 * Expired suggestions are all held back: with 4 items and a false validity, rows is empty while
 * the message says they have expired. The filter makes a new array at each run of the selector, so
 * shallowEqual is needed to avoid a render at every change of the store.
 */
const SuggestionsList = memo(function SuggestionsList({ items, validity }: ListProps) {
  const onSwipe = useRowSwipes({ isFlatList: true });
  // A task that has left the store since the fetch would be a row without a name.
  const rows = useSelector(
    (state: RootState) => items.filter(({ task }) => validity && find(task?.id, state)),
    shallowEqual,
  );
  // Built from items, not rows, so it changes only with a new fetch and not when a task leaves the
  // store.
  const byKey = useMemo(() => new Map(items.map((row) => [getKey(row), row])), [items]);
  // Keeps its identity as long as the map does, and so does renderItem, which depends on it. Gives
  // undefined for an unknown key.
  const getItemDataFromContainer = useCallback((key: string) => byKey.get(key), [byKey]);
  const renderItem = useCallback(
    (row: ListRow) => (
      <ListSnippet
        taskId={getSuggestedTaskId(row)}
        planIdParam={getPlanId(row)}
        sessionIdParam={getSessionId(row)}
        uniqueKey={getKey(row)}
        getItemDataFromContainer={getItemDataFromContainer}
        isFlatList
      />
    ),
    [getItemDataFromContainer],
  );
  // Emptiness is taken from items: if all the tasks have since gone, the message still isn't the
  // one for no suggestions.
  return (
    <>
      <SuggestionMessage isListEmpty={items.length === 0} validity={validity} />
      <HorizontalDivider />
      <View style={styles.list}>
        <DraggableList
          items={rows}
          lastFilter={ViewFilter.SUGGESTION}
          renderItem={renderItem}
          onSwipe={onSwipe}
          isDragDisabled
          isFlatList
        />
      </View>
      <ListFooter />
    </>
  );
});

const about = 'Suggestions are related to tasks that can’t be scheduled or can be scheduled at better times.';
const messages = {
  none: `All Good! ${about} Currently, you don’t have suggestions. Learn more`,
  expired: `Suggestions Expired! Please click on Update Schedule to refresh suggestions. ${about} We offered some suggestions before but they are now expired.`,
  current:
    'This is an interim page to show tasks that could not be scheduled. Suggestions will be added later.',
};

/**
 * Being empty is tested first, so an empty list reads as "All Good!" even when validity is false.
 * Only a list with items is told apart as current or expired.
 */
function SuggestionMessage({
  isListEmpty,
  validity,
}: {
  readonly isListEmpty: boolean;
  readonly validity: boolean;
}) {
  const { palette, typography } = useTheme();
  return (
    <Text style={[typography.normal14px, styles.message, { color: palette.supportRedLight.main }]}>
      {messages[isListEmpty ? 'none' : validity ? 'current' : 'expired']}
    </Text>
  );
}

const styles = StyleSheet.create({ list: { flex: 1 }, message: { padding: 16 } });
