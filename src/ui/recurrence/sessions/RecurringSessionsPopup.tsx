import { useState } from 'react';
import { FlatList } from 'react-native';
import { getSessionKey, isSameSession } from '@/core/getters/session';
import type { SessionListItem } from '@/model/recurrence/sessionList';
import { HorizontalDivider } from '@/ui/kit/loading';
import { useOpenPopUp } from '@/ui/recurrence/useOpenPopUp';
import { SESSION_ROW_HEIGHT, SessionRow } from './SessionRow';
import { SessionsFrame } from './SessionsFrame';
import { SingleSessionPopup } from './SingleSessionPopup';
import { type RecurringSessionsProps, useRecurringSessions } from './useRecurringSessions';

/** Lists the sessions of a recurring plan. */
export function RecurringSessionsPopup() {
  const popUp = useOpenPopUp('RECURRING_SESSIONS', 'RecurringSessionsPopup');
  return popUp ? <RecurringSessionsList key={popUp.taskId} {...popUp} /> : null;
}

function RecurringSessionsList(props: RecurringSessionsProps) {
  const { taskId, planId, onClose } = props;
  const { title, sessions, handleCompleteSession, handleSkipSession, deferIconOnClick } =
    useRecurringSessions(props);
  const [selected, select] = useState<SessionListItem>();
  // A session that has left the list stays open as it was last seen.
  const fresh =
    selected &&
    sessions.find(({ sessionProps }) =>
      isSameSession(sessionProps.sessionId, selected.sessionProps.sessionId),
    );
  if (fresh && fresh !== selected) select(fresh);

  const ids = { taskId: taskId ?? '', planId };
  return (
    <>
      <SessionsFrame name="Sessions" title={title} fillsHeight onClose={onClose}>
        <HorizontalDivider />
        <FlatList
          data={sessions}
          initialNumToRender={20}
          keyExtractor={({ sessionProps }) => getSessionKey(sessionProps.sessionId)}
          getItemLayout={(_rows, index) => ({
            index,
            length: SESSION_ROW_HEIGHT,
            offset: index * SESSION_ROW_HEIGHT,
          })}
          renderItem={({ item }) => (
            <SessionRow
              {...ids}
              row={item}
              onComplete={() => handleCompleteSession(item)}
              onPress={() => select(item)}
            />
          )}
        />
      </SessionsFrame>
      {selected && (
        <SingleSessionPopup
          {...ids}
          row={selected}
          title={title}
          onSkip={() => handleSkipSession(selected)}
          onDefer={() => deferIconOnClick(selected.sessionProps.sessionId)}
          onClose={() => select(undefined)}
        />
      )}
    </>
  );
}
