import { useState } from 'react';
import { FlatList } from 'react-native';
import { useDispatch } from 'react-redux';
import { getSessionKey, isSameSession } from '@/core/getters/session';
import type { PopUpArguments } from '@/core/popups/arguments';
import { closePopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import type { SessionListItem } from '@/model/recurrence/sessionList';
import { HorizontalDivider } from '@/ui/kit/loading';
import { whileOpen } from '@/ui/shell/popups/Sheet';
import { SESSION_ROW_HEIGHT, SessionRow } from './SessionRow';
import { SessionsFrame } from './SessionsFrame';
import { SingleSessionPopup } from './SingleSessionPopup';
import { useRecurringSessions } from './useRecurringSessions';

/** Lists the sessions of a recurring plan. */
export const RecurringSessionsPopup = whileOpen('RECURRING_SESSIONS', RecurringSessionsList);

function RecurringSessionsList(entry: PopUpArguments['RECURRING_SESSIONS']) {
  const { taskId, planId = null } = entry;
  const dispatch = useDispatch<AppDispatch>();
  const close = () => dispatch(closePopUp('RECURRING_SESSIONS'));
  const { title, sessions, handleCompleteSession, handleSkipSession, deferIconOnClick } =
    useRecurringSessions({ ...entry, onClose: close });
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
      <SessionsFrame name="Sessions" title={title} fillsHeight onClose={close}>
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
