import { View } from 'react-native';
import type { BoxProps } from './types';

/** A view that only places what is in it. Rows of lists are built of these. */
export const Box = (props: BoxProps) => <View {...props} />;
