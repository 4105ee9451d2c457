/*
 * Shows the first toast of its queue and, unseen, the first announcement for screen readers, both
 * in one live region. Each queue has its own timer: when the time is up, the first entry is
 * removed, the next takes its place and a new timer starts. So neither queue waits for the other.
 */
import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/ui/kit/theme';
import { announcements, toasts, useFirst } from './queue';
import { TopLayer } from './TopLayer';
import type { ToastPosition } from './types';

const TOAST_DURATION = 2000;
const ANNOUNCEMENT_DURATION = 1000;

/** The region stays on the page between toasts: screen readers only announce what changes in one. */
export function ToastLayer({ position }: { readonly position: ToastPosition }) {
  const { palette, typography } = useTheme();
  const toast = useFirst(toasts);

  // If the layer unmounts early, the timer is cleared and the toast stays in the queue.
  useEffect(() => {
    if (!toast) return;
    const timer = setTimeout(() => toasts.remove(toast), TOAST_DURATION);
    return () => clearTimeout(timer);
  }, [toast]);

  return (
    <TopLayer>
      <View role="status" aria-live="polite" style={[styles.layer, styles[position]]}>
        {toast && (
          <View key={toast.id} style={[styles.toast, { backgroundColor: palette.neutralShare2.main }]}>
            <Text style={[typography.normal14px, styles.text]}>{toast.request.message}</Text>
          </View>
        )}
        <Announcement />
      </View>
    </TopLayer>
  );
}

function Announcement() {
  const announcement = useFirst(announcements);
  useEffect(() => {
    if (!announcement) return;
    const timer = setTimeout(() => announcements.remove(announcement), ANNOUNCEMENT_DURATION);
    return () => clearTimeout(timer);
  }, [announcement]);
  // The id as key makes a new text element even when the same words come twice, so there is a
  // change to announce.
  return announcement ? (
    <Text key={announcement.id} style={styles.unseen}>
      {announcement.request}
    </Text>
  ) : null;
}

/**
 * The unseen text is shrunk and transparent rather than not displayed, which would hide it from
 * screen readers too.
 */
const styles = StyleSheet.create({
  layer: { position: 'absolute', left: 24, right: 24, alignItems: 'center' },
  top: { top: 64 },
  // Clear of the add button and of a popup's lowest buttons.
  bottom: { bottom: 88 },
  toast: { maxWidth: 400, paddingHorizontal: 20, paddingVertical: 12, borderRadius: 24 },
  text: { color: '#fff', textAlign: 'center' },
  unseen: { position: 'absolute', width: 1, height: 1, overflow: 'hidden', opacity: 0 },
});
