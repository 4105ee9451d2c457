import { memo } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useDispatch } from 'react-redux';
import { getFormattedDate } from '@/core/dates';
import type { SessionId } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { openPopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import type { IconShapeAndColor } from '@/model/recurrence/statusIcon';
import { Box } from '@/ui/kit/box/Box';
import { getPlanStatusIconColor } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { MAX_ROW_FONT_SCALE } from '@/ui/kit/theme/fontScale';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { getIconAndText } from './planStatus';
import { type ChipMargins, getMargins } from './useChipFrame';

interface PlanStatusIconProps extends ChipMargins {
  readonly iconShapeAndColor?: IconShapeAndColor | null;
  /** The status number of a suggestion. */
  readonly code?: number | null;
  readonly isRecurring?: boolean | null;
  readonly ignoreText?: boolean;
  readonly icon2x?: boolean;
  /** What the summary is to explain. */
  readonly taskId?: string | null;
  readonly eventId?: string | null;
  readonly planId?: string | null;
  readonly sessionId?: SessionId | null;
  readonly disableOnPress?: boolean;
}

/** The scheduler's verdict on a task, a plan or a session. A press opens the plan summary. */
export const PlanStatusIcon = memo(function PlanStatusIcon(props: PlanStatusIconProps) {
  const { iconShapeAndColor, taskId = null, eventId = null, planId = null, sessionId = null } = props;
  const theme = useTheme();
  const dispatch = useDispatch<AppDispatch>();
  const eventStart = iconShapeAndColor?.eventStart;
  const iconShapeText = eventStart ? getFormattedDate(eventStart) : undefined;
  const status = getIconAndText({ ...props, ...iconShapeAndColor, iconShapeText });
  if (!status) return null;

  const color = getPlanStatusIconColor(status.color, theme);
  const Icon = status.icons?.[props.icon2x ? 1 : 0];
  const content = Icon ? (
    <Icon iconColorValue={status.color} />
  ) : (
    <Text
      numberOfLines={1}
      maxFontSizeMultiplier={MAX_ROW_FONT_SCALE}
      style={[theme.typography.normal12px, styles.text, { color }]}
    >
      {status.text}
    </Text>
  );
  const place = { 'aria-label': status.toolTipText, style: { ...area, ...getMargins(props) } };
  if (props.disableOnPress) {
    return (
      <Box role="img" {...place}>
        {content}
      </Box>
    );
  }
  return (
    <TouchableWrapper
      role="button"
      {...place}
      hasHitSlop
      onPress={() => {
        Logger.consoleLog('called', 'PlanStatusIcon', 'onPress');
        dispatch(openPopUp('PLAN_SUMMARY', { taskId, eventId, planId, sessionId }));
      }}
    >
      {content}
    </TouchableWrapper>
  );
});

const area = { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' } as const;

const styles = StyleSheet.create({
  text: { borderRadius: 5, paddingHorizontal: 8, minHeight: 16, textAlign: 'center', flexShrink: 1 },
});
