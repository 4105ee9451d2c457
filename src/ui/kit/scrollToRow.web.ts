import type { LegendListRef } from '@legendapp/list/react-native';

/** A busy browser adds what it had scrolled by itself only up to so many frames later. */
const LATE_FRAMES = 3;

/** The last jump has its say: one before it ends there. */
let jumps = 0;

export async function scrollToRow(list: LegendListRef | null, index: number): Promise<void> {
  if (!list) return;
  jumps += 1;
  const jump = jumps;
  await list.scrollToIndex({ index, animated: true });
  const { scroll, positionAtIndex } = list.getState();
  // A finger has stopped it on its way.
  if (Math.abs(scroll - positionAtIndex(index)) > 1) return;
  for (let frame = 0; frame < LATE_FRAMES && jump === jumps; frame++) {
    await list.scrollToIndex({ index, animated: false });
  }
}
