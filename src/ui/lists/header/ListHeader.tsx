import { memo, type Ref, useEffect, useImperativeHandle, useState } from 'react';
import { PanResponder, StyleSheet, View } from 'react-native';
import { animateNextLayout } from '@/ui/kit/layoutAnimation';
import { useTheme } from '@/ui/kit/theme';
import { useLatest } from '@/ui/kit/useLatest';
import { Breadcrumbs } from './Breadcrumbs';
import { FilterHeader, TrashHeader } from './flatHeaders';
import { RescheduleButton } from './RescheduleButton';
import { TreeHeader, TreeHeaderCollapsed } from './TreeHeader';
import type { ListHeaderHandle } from './useCollapseHeaderOnScroll';

const DRAG_DISTANCE = 30;

interface ListHeaderProps {
  readonly hasHeader?: boolean;
  readonly isTree?: boolean;
  readonly advancedFilterId?: string | null;
  readonly isTrash?: boolean;
  /** What "Restore All" takes out of the Trash. */
  readonly taskIds?: readonly string[] | null;
  readonly ref?: Ref<ListHeaderHandle>;
}

function useCollapsing() {
  const [isCollapsed, setIsCollapsed] = useState(true);
  const latest = useLatest(isCollapsed);
  const [controls] = useState(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const cancel = () => clearTimeout(timer);
    // Outside the gesture or the scroll event that asked for it; the last request wins.
    const request = (collapses: boolean) => {
      cancel();
      if (collapses === latest.current) return;
      timer = setTimeout(() => {
        animateNextLayout();
        setIsCollapsed(collapses);
      }, 0);
    };
    const { panHandlers } = PanResponder.create({
      onMoveShouldSetPanResponder: (_event, { dy }) => {
        const isDrag = Math.abs(dy) > DRAG_DISTANCE;
        if (isDrag) request(dy < 0);
        return isDrag;
      },
    });
    return { collapseHeader: () => request(true), expandHeader: () => request(false), cancel, panHandlers };
  });
  useEffect(() => controls.cancel, [controls]);
  return { isCollapsed, controls };
}

/** The block above a list. It is dragged open and shut, and closes when the list is scrolled. */
export const ListHeader = memo(function ListHeader(props: ListHeaderProps) {
  const { hasHeader, isTree, advancedFilterId, isTrash, taskIds, ref } = props;
  const backgroundColor = useTheme().palette.appLayerBackground2.main;
  const { isCollapsed, controls } = useCollapsing();
  useImperativeHandle(ref, () => controls, [controls]);
  if (!hasHeader) return null;

  function getContent() {
    if (isTree && isCollapsed) return <TreeHeaderCollapsed expandHeader={controls.expandHeader} />;
    if (isTree) {
      return (
        <>
          <RescheduleButton />
          <Breadcrumbs />
          <TreeHeader />
        </>
      );
    }
    if (advancedFilterId) return <FilterHeader filterId={advancedFilterId} isCollapsed={isCollapsed} />;
    return isTrash && !isCollapsed ? <TrashHeader taskIds={taskIds} /> : <RescheduleButton />;
  }
  return (
    <View {...controls.panHandlers} style={[styles.header, { backgroundColor }]}>
      {getContent()}
    </View>
  );
});

// In a low window the list keeps a strip to be scrolled by, which closes the header.
const styles = StyleSheet.create({ header: { overflow: 'hidden', maxHeight: '70%', userSelect: 'none' } });
