/*
 * Draws a task's tags, time maps or zone as chips, with the buttons that go beside them. The list
 * passes its flags on to a single chip for each item, and with no items it draws one chip without
 * an item, so the text for an empty setting comes from one place. A press on a chip and a press on
 * the plus button dispatch the same popup request, built from the task's id and the flags. The
 * labels aren't changed here: that is left to the popup and to the owner's callback.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch } from 'react-redux';
import type { Budget, TimeMapOperation as Operation, Tag, TimeMap } from '@/core/documents';
import { Logger } from '@/core/logging/logger';
import { openPopUp } from '@/core/popups/operations';
import type { AppDispatch } from '@/core/store/operation';
import { BudgetIcon, IntersectionIcon, PlusIcon, TagIcon, TimeMapIcon, UnionIcon } from '@/ui/kit/icons';
import { Chip } from './Chip';
import { ColorCircle } from './ColorCircle';
import { IconButton } from './IconButton';
import { type ChipMargins, useChipFrame } from './useChipFrame';

/**
 * The chips read only the id, name and color of a label, so the three kinds can share one
 * component.
 */
type Label = Tag | TimeMap | Budget;

/** One of the three flags is set. A budget is a zone. */
interface LabelProps extends ChipMargins {
  readonly isTag?: boolean;
  readonly isTimeMap?: boolean;
  readonly isBudget?: boolean;
  /** The task whose picker a press opens. */
  readonly taskId?: string | null;
  readonly isDim?: boolean;
  readonly allowEmptyChip?: boolean;
  readonly disableOnPress?: boolean;
  readonly useListStyle?: boolean;
}

const kinds = {
  tag: { name: 'Tags', emptyText: 'No Tags', Icon: TagIcon },
  timeMap: { name: 'Time Maps', emptyText: 'No Time Maps', Icon: TimeMapIcon },
  zone: { name: 'Zone', emptyText: 'No Zone', Icon: BudgetIcon },
};

/**
 * The tag flag goes before the time map flag, and with neither set the answer is the zone.
 * isBudget isn't read here, so props without any flag are named "Zone" too.
 */
const getKind = ({ isTag, isTimeMap }: LabelProps) => kinds[isTag ? 'tag' : isTimeMap ? 'timeMap' : 'zone'];

const openPicker = ({ taskId, isTag, isTimeMap, isBudget }: LabelProps) =>
  openPopUp('TAG_TIME_MAP_BUDGET', { taskId, isTag, isTimeMap, isBudget });

interface LabelChipProps extends LabelProps {
  /** Without one the chip says that there is none. */
  readonly item?: Label | null;
  readonly useIcon?: boolean;
  readonly isHidden?: boolean;
}

export const TagTimeMapBudgetChip = memo(function TagTimeMapBudgetChip(props: LabelChipProps) {
  const { item, allowEmptyChip = true, useListStyle } = props;
  const dispatch = useDispatch<AppDispatch>();
  const frame = useChipFrame(props);
  // This return has to stay below the hooks, since React needs the same hooks in the same order at
  // each render.
  if (props.isHidden || (!item && !allowEmptyChip)) return null;

  const { name, emptyText, Icon } = getKind(props);
  const open = () => {
    Logger.consoleLog('called', 'TagTimeMapBudgetChip', 'onPress');
    dispatch(openPicker(props));
  };
  // The icon form shows no item, so its label is the name of the kind, such as "Time Maps",
  // whether or not something is set.
  if (props.useIcon) return <IconButton label={name} icon={<Icon />} hitSlopValue={20} onPress={open} />;
  // A zone is drawn in the foreground colour of its item, the other kinds in the background
  // colour. Without an item the colour is undefined.
  const color = item?.color?.[props.isBudget ? 'fg' : 'bg'];
  // A time map has the circle in both styles, a tag only in the list style. Otherwise the icon of
  // the kind takes the colour.
  const hasCircle = props.isTimeMap || (props.isTag && useListStyle);
  return (
    <Chip
      setting={name}
      text={item?.name || emptyText}
      leftIcon={
        hasCircle ? <ColorCircle color={color} circleSize={12} containerSize={16} /> : <Icon color={color} />
      }
      isDim={props.isDim}
      useListStyle={useListStyle}
      disableOnPress={props.disableOnPress}
      containerStyle={frame}
      onPress={open}
    />
  );
});

interface LabelListProps extends LabelProps {
  readonly items?: readonly Label[] | null;
  readonly timeMapOperation?: Operation | null;
  /** Without it the button that changes the operation isn't shown. */
  readonly onToggleOperation?: () => void;
  /**
   * Dims the chips just as isDim does; they can still be pressed.
   */
  readonly inherited?: boolean;
  readonly hideAddMore?: boolean;
  /** The chips stand in the owner's own row. */
  readonly disableWrapping?: boolean;
}

/** A task's tags, time maps or zone, with the button that adds one. */
export const TagTimeMapBudgetChipList = memo(function TagTimeMapBudgetChipList({
  items,
  timeMapOperation,
  inherited,
  isDim,
  onToggleOperation,
  hideAddMore,
  disableWrapping,
  marginRight = 12,
  ...shared
}: LabelListProps) {
  const dispatch = useDispatch<AppDispatch>();
  const { marginBottom } = shared;
  // Null, undefined and an empty list all end here. allowEmptyChip is still among the shared
  // props, so with false nothing is drawn, not even the plus button. isDim and inherited were
  // taken out above and don't reach this chip.
  if (!items?.length) return <TagTimeMapBudgetChip {...shared} marginRight={marginRight} />;
  // The buttons take the bottom margin of the chips, so that they stay level with them when the
  // row wraps.
  const button = { width: 30, height: 30, hitSlopValue: 0, marginBottom };
  // Each value but 'AND', a missing one included, is shown as a union.
  const isIntersection = timeMapOperation === 'AND';
  const content = (
    <>
      {items.map((item) => (
        <TagTimeMapBudgetChip
          key={item.id}
          {...shared}
          item={item}
          isDim={isDim || inherited}
          marginRight={marginRight}
        />
      ))}
      {shared.isTimeMap && items.length > 1 && onToggleOperation && (
        <IconButton
          {...button}
          label={isIntersection ? 'All of the time maps' : 'Any of the time maps'}
          icon={isIntersection ? <IntersectionIcon /> : <UnionIcon />}
          marginRight={8}
          onPress={() => {
            // The button keeps no state. Its icon and label change once the owner passes another
            // timeMapOperation.
            Logger.consoleLog('called', 'TimeMapOperation', 'onPress');
            onToggleOperation();
          }}
        />
      )}
      {!hideAddMore && (
        <IconButton
          {...button}
          label={`Add ${getKind(shared).name}`}
          icon={<PlusIcon />}
          disabled={shared.disableOnPress}
          onPress={() => {
            Logger.consoleLog('called', 'TagTimeMapBudgetChipList', 'onPress');
            // The shared props still hold the task's id and the three flags, which is all that the
            // request reads.
            dispatch(openPicker(shared));
          }}
        />
      )}
    </>
  );
  // Without the wrapping view the chips become direct children of the owner's row, whose layout
  // then decides where they break.
  return disableWrapping ? content : <View style={styles.wrapping}>{content}</View>;
});

const styles = StyleSheet.create({
  wrapping: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', flexShrink: 1 },
});
