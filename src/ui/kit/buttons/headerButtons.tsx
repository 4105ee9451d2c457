import { StyleSheet, View } from 'react-native';
import { BackArrowIcon, SearchIcon, TaskFilterIcon } from '@/ui/kit/icons';
import { TouchableWrapper, type TouchableWrapperProps } from '@/ui/kit/touchables';

export const SCREEN_HEADER_HEIGHT = 64;

interface BackArrowButtonProps extends Pick<TouchableWrapperProps, 'onPress'> {
  readonly color?: string;
  readonly marginLeft?: number;
}

export function BackArrowButton({ onPress, color, marginLeft }: BackArrowButtonProps) {
  return (
    <TouchableWrapper
      isTouchableWithoutFeedback
      hasHitSlop
      onPress={onPress}
      role="button"
      aria-label="Back"
      style={{ marginLeft }}
    >
      <View style={styles.backArrow}>
        <BackArrowIcon color={color} />
      </View>
    </TouchableWrapper>
  );
}

interface HeaderButtonProps extends Omit<TouchableWrapperProps, 'children'> {
  readonly color?: string;
}

export function SearchButton({ color, ...others }: HeaderButtonProps) {
  return (
    <TouchableWrapper isTouchableOpacity role="button" aria-label="Search" {...others}>
      <View style={styles.search}>
        <SearchIcon color={color} />
      </View>
    </TouchableWrapper>
  );
}

interface FilterButtonProps extends HeaderButtonProps {
  readonly isFilterActive?: boolean;
}

export function FilterButton({ isFilterActive, color, ...others }: FilterButtonProps) {
  return (
    <TouchableWrapper isTouchableOpacity role="button" aria-label="Filter" {...others}>
      <View style={styles.filter}>
        <TaskFilterIcon isFilterActive={isFilterActive} color={color} />
      </View>
    </TouchableWrapper>
  );
}

const styles = StyleSheet.create({
  backArrow: { width: 30, height: 30, alignItems: 'center', justifyContent: 'center' },
  search: { width: 38, height: SCREEN_HEADER_HEIGHT, alignItems: 'flex-end', justifyContent: 'center' },
  filter: { width: 36, height: SCREEN_HEADER_HEIGHT, alignItems: 'center', justifyContent: 'center' },
});
