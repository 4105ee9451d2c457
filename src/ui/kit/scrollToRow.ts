import type { LegendListRef } from '@legendapp/list/react-native';

/** Scrolls until the row is at the top. */
export async function scrollToRow(list: LegendListRef | null, index: number): Promise<void> {
  await list?.scrollToIndex({ index, animated: true });
}
