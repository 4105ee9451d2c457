/*
 * Shows either its children or one of three loading displays in their place. `isLoading` decides
 * first, and only while it is true does `type` choose between the list picture, the shimmer and a
 * plain indicator.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { ListLoadingPicture } from '@/ui/kit/pictures';
import { ShimmerView } from './ShimmerView';

/**
 * `as const` keeps the literal strings, from which the type of the `type` prop is derived, so a
 * value added here is accepted there at once. Without a case of its own in the switch it would
 * show the plain indicator.
 */
export const LOADING_TYPE = {
  DATA_LOADING: 'data-loading',
  FLAT_LIST_LOADING: 'flat-list-loading',
} as const;

interface LoadingViewProps {
  readonly isLoading?: boolean;
  /** Without one of the types a plain activity indicator turns. */
  readonly type?: (typeof LOADING_TYPE)[keyof typeof LOADING_TYPE] | null;
  /** Not built before loading has ended. */
  readonly children?: ReactNode;
}

/**
 * `isLoading` is false by default, so leaving it out shows the children, whatever `type` says.
 */
export function LoadingView({ isLoading = false, type, children }: LoadingViewProps) {
  // The parent has already created the child elements; what waits is their rendering. If loading
  // starts again, they leave the tree and lose their local state.
  if (!isLoading) return children;
  switch (type) {
    case LOADING_TYPE.FLAT_LIST_LOADING:
      return (
        <View role="progressbar" aria-label="Loading" style={[styles.centred, styles.white]}>
          <ListLoadingPicture />
        </View>
      );
    case LOADING_TYPE.DATA_LOADING:
      return <ShimmerView />;
    // Takes in both null and undefined.
    default:
      return (
        <View style={styles.centred}>
          <ActivityIndicator aria-label="Loading" />
        </View>
      );
  }
}

/**
 * `flex: 1` lets the display fill the room that the parent gives, so that the indicator or picture
 * sits in the middle of it.
 */
const styles = StyleSheet.create({
  centred: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  white: { backgroundColor: '#FFFFFF' },
});
