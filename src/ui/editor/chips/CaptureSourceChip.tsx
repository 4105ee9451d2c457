/*
 * Shows a chip with the name and icon of the service a task was captured from, and opens the
 * task's link when pressed. The exported table decides which capture types get a chip.
 */
import { memo, type ReactNode } from 'react';
import type { CaptureType } from '@/core/documents';
import { Chip, type ChipMargins, useChipFrame } from '@/ui/kit/chips';
import { AsanaIcon, EvernoteIcon, ZapierIcon } from '@/ui/kit/icons';
import { useOpenLink } from '@/ui/kit/openLink';

/** The services that a captured task links back to. */
export const captureSources: Partial<Record<CaptureType, { name: string; icon: ReactNode }>> = {
  EVERNOTE: { name: 'Evernote', icon: <EvernoteIcon /> },
  ASANA: { name: 'Asana', icon: <AsanaIcon /> },
  ZAPIER: { name: 'Zapier', icon: <ZapierIcon /> },
};

interface CaptureSourceChipProps extends ChipMargins {
  readonly captureType?: CaptureType | null;
  readonly hyperlink?: string | null;
  readonly isDim?: boolean;
  readonly disableOnPress?: boolean;
}

export const CaptureSourceChip = memo(function CaptureSourceChip({
  captureType,
  hyperlink,
  isDim,
  disableOnPress,
  ...margins
}: CaptureSourceChipProps) {
  // Both hooks stand before the early return, since they must run on each render, also when no
  // chip is shown.
  const openLink = useOpenLink();
  const frame = useChipFrame(margins);
  // A missing type and a type without an entry both end in no chip.
  const source = captureType && captureSources[captureType];
  if (!source) return null;
  return (
    <Chip
      text={source.name}
      leftIcon={source.icon}
      isDim={isDim}
      containerStyle={frame}
      disableOnPress={disableOnPress}
      onPress={() => openLink(hyperlink)}
    />
  );
});
