import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { openPopUp } from '@/core/popups/operations';
import { getIsMultiSelectionMode, getSelectedTaskIds } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import type { RootState } from '@/core/store/state';
import { updateSelectedData } from '@/core/uiState/actions';
import { setMultiSelectionMode } from '@/core/uiState/mobile';
import { NodeMenuType } from '@/core/vocabulary';
import { completeSelectedItems } from '@/operations/selection/completion';
import { IconButton } from '@/ui/kit/chips';
import { EditIcon, FooterMarkCompleteIcon, PlanIcon, VerticalDotsIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';

/** The bar that acts on all selected tasks. The popups that it opens clear the selection themselves. */
export const ListFooter = memo(function ListFooter({ isInTree = false }: { readonly isInTree?: boolean }) {
  const backgroundColor = useTheme().palette.neutralShare10.main;
  const dispatch = useDispatch<AppDispatch>();
  const store = useStore<RootState>();
  if (!useSelector(getIsMultiSelectionMode)) return null;

  const getTaskIds = () => getSelectedTaskIds(store.getState());
  const type = isInTree ? NodeMenuType.MULTI_TREE : NodeMenuType.MULTI_FLAT_LIST;
  const buttons = [
    {
      label: 'Complete selected tasks',
      icon: <FooterMarkCompleteIcon />,
      act() {
        dispatch(completeSelectedItems());
        dispatch(updateSelectedData([]));
      },
    },
    {
      label: 'Plan selected tasks',
      icon: <PlanIcon width={18.68} height={20} />,
      act: () => dispatch(openPopUp('PLAN', { isMultiSelect: true })),
    },
    {
      label: 'Edit selected tasks',
      icon: <EditIcon />,
      act: () => dispatch(openPopUp('EDIT_DETAILS', { taskIds: getTaskIds() })),
    },
    {
      label: 'Menu for selected tasks',
      icon: <VerticalDotsIcon />,
      act: () => dispatch(openPopUp('NODE_MENU', { type })),
    },
  ];
  return (
    <View style={[styles.bar, { backgroundColor }]}>
      {buttons.map(({ label, icon, act }) => (
        <IconButton
          key={label}
          label={label}
          icon={icon}
          hitSlopValue={14}
          onPress={() => {
            act();
            dispatch(setMultiSelectionMode(false));
          }}
        />
      ))}
    </View>
  );
});

const styles = StyleSheet.create({
  bar: {
    height: 48,
    marginTop: 'auto',
    paddingLeft: 29,
    paddingRight: 26,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    overflow: 'hidden',
  },
});
