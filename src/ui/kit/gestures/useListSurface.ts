import { useRef } from 'react';
import type { View } from 'react-native';
import type { ListSurface } from './listSurface';

export function useListSurface(): ListSurface {
  const ref = useRef<View>(null);
  return useRef({ ref, drawDistance: 800, hold() {}, release() {} }).current;
}
