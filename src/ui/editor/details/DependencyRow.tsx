/*
 * Draws one dependency as a coloured line of text with a link to the other item at its end. Three
 * flags taken from the dependency steer everything: missing replaces the sentence with a fixed
 * notice and hides the link, while disabled and completed change the colours and the words in
 * front. The row and the link inside it share one long-press handler, which asks before it
 * dispatches the removal; a plain press on the link leaves the sheet.
 */
import { StyleSheet, Text } from 'react-native';
import { useDispatch } from 'react-redux';
import { getFormattedDuration } from '@/core/dates';
import { closeAllPopups } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import type { NamedDependency as Dependency } from '@/core/store/viewModels';
import { AppScreens, DependencyStatus } from '@/core/vocabulary';
import { removeDependent } from '@/operations/dependencies';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { navigate } from '@/ui/shell/navigation/reference';

const NOT_FOUND_TEXT = '[disabled] This dependency is either completed more than 7 days ago or is deleted';

/** When a task is scheduled in relation to another item. A long press removes the dependency. */
export function DependencyRow({
  taskId,
  dependency,
}: {
  readonly taskId: string;
  readonly dependency: Dependency;
}) {
  const { task, event, type, gap, disabled, dependencyStatus } = dependency;
  const { palette, typography } = useTheme();
  const dispatch = useDispatch<AppDispatch>();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const isCompleted = dependencyStatus === DependencyStatus.COMPLETED;
  // Disabled and completed rows share the grey. In the text disabled wins, so a row that is both
  // reads "[disabled]" and not "[completed]".
  const backgroundColor = disabled || isCompleted ? palette.neutralShare10.main : 'rgba(255, 204, 128, 0.33)';
  const isMissing = dependencyStatus === DependencyStatus.NOT_FOUND;
  const strong = typography.semiBold14px;
  const look = [{ color: palette[disabled ? 'supportRed' : 'neutralShare1'].main }, disabled && styles.dim];

  // Both ids go along, and the side that the dependency lacks is undefined. Nothing is dispatched
  // until the option is chosen.
  const offerRemoval = () =>
    showZtActionSheetWithOptions(['Remove Dependency'], () =>
      dispatch(removeDependent(taskId, task?.id, event?.id)),
    );
  // Closing all popups unmounts the details sheet too, and its cleanup saves a name that is still
  // pending.
  const showOther = () => {
    navigate(AppScreens.TASK_TREE_SCREEN, { taskId: task?.id });
    dispatch(closeAllPopups());
  };
  // A missing item has no link to focus, so the row itself becomes reachable by keyboard and
  // screen reader. The typeof test lets a gap of 0 through to the formatter, where a plain truth
  // test would drop it.
  return (
    <TouchableWrapper
      isTouchableWithoutFeedback
      accessible={isMissing}
      tabIndex={isMissing ? 0 : -1}
      onLongPress={offerRemoval}
      style={[styles.row, { backgroundColor }]}
    >
      <Text style={[typography.normal14px, look]}>
        {isMissing ? (
          NOT_FOUND_TEXT
        ) : (
          <>
            {disabled ? '[disabled] ' : isCompleted && <Text style={strong}>[completed] </Text>}
            Schedule
            {typeof gap === 'number' && <Text style={strong}> {getFormattedDuration(gap)?.trim()}</Text>}
            {` ${type?.toLowerCase() ?? ''} `}
          </>
        )}
      </Text>
      {/* A browser's text knows no long press, and would follow the link in its place. */}
      <TouchableWrapper
        role="link"
        isHidden={isMissing}
        onPress={showOther}
        onLongPress={offerRemoval}
        style={styles.name}
      >
        <Text style={[strong, look]}>{task?.name || event?.name}</Text>
      </TouchableWrapper>
    </TouchableWrapper>
  );
}

const styles = StyleSheet.create({
  name: { maxWidth: '100%' },
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    marginHorizontal: 16,
    marginTop: 8,
    paddingHorizontal: 12,
    paddingVertical: 10,
    borderRadius: 4,
  },
  dim: { opacity: 0.5 },
});
