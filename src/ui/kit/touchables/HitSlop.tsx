import type { Insets } from 'react-native';

/** Phones extend a touch area themselves. */
export const HitSlop = (_: { readonly value: number | Insets }) => null;
