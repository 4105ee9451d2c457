import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { getFormattedDate } from '@/core/dates';
import { PlanActionType } from '@/model/plans/typedSettings';
import {
  CalendarIcon,
  FlexibleIcon,
  NextWeekIcon,
  ThisWeekIcon,
  TodayIcon,
  TomorrowIcon,
} from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import {
  getPopularPlanOptionsDate,
  type PlanPeriod,
  PlanPhraseParser,
  type PopularPlanOption,
  popularPlanOptionsText,
} from '@/ui/phrases';

/** The editor's inset at the left and the right. */
export const PADDING = 48;

export interface PlanChoice extends PlanPeriod {
  readonly text: string;
  readonly icon: ReactNode;
  readonly planType: PlanActionType;
  /** The end is saved with its time of day. */
  readonly hasTime?: boolean;
}

const icons: Readonly<Record<PopularPlanOption, ReactNode>> = {
  Flexible: <FlexibleIcon />,
  'Later Today': <TodayIcon />,
  Tomorrow: <TomorrowIcon />,
  'This Week': <ThisWeekIcon />,
  'Next Week': <NextWeekIcon />,
};

export function getPopularOptions(): readonly PlanChoice[] {
  const dates = getPopularPlanOptionsDate();
  return Object.values(popularPlanOptionsText).map((text) => ({
    text,
    icon: icons[text],
    planType: dates[text].planEnd ? PlanActionType.HAS_DATED_PLAN : PlanActionType.HAS_SOMEDAY_PLAN,
    ...dates[text],
  }));
}

export const getTypedOptions = (text: string): readonly PlanChoice[] =>
  PlanPhraseParser.parse(text).map((record) => ({
    ...record,
    text: record.customText || getFormattedDate(record.planEnd) || record.text,
    icon: <CalendarIcon />,
  }));

interface PlanActionRowProps {
  readonly text: string;
  readonly icon?: ReactNode;
  readonly color?: string;
  readonly onPress: () => void;
}

export function PlanActionRow({ text, icon, color = '#000000', onPress }: PlanActionRowProps) {
  const { typography } = useTheme();
  return (
    <TouchableWrapper role="button" onPress={onPress} style={styles.row}>
      {icon ? <View style={styles.icon}>{icon}</View> : null}
      <Text style={[typography.normal14px, styles.text, { color }]}>{text}</Text>
    </TouchableWrapper>
  );
}

interface PlanOptionsProps {
  readonly options: readonly PlanChoice[];
  readonly onPress: (option: PlanChoice) => void;
}

export function PlanOptions({ options, onPress }: PlanOptionsProps) {
  return options.map((option) => (
    <PlanActionRow
      key={`${option.text} ${option.planStart?.valueOf()} ${option.planEnd?.valueOf()}`}
      text={option.text}
      icon={option.icon}
      color={option.text === popularPlanOptionsText.flexible ? '#0E7C86' : undefined}
      onPress={() => onPress(option)}
    />
  ));
}

const styles = StyleSheet.create({
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 16, paddingHorizontal: PADDING },
  icon: { minWidth: 18, alignItems: 'center' },
  text: { flexShrink: 1 },
});
