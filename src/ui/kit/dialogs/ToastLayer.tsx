import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/ui/kit/theme';
import { toasts, useFirst } from './queue';
import { TopLayer } from './TopLayer';
import type { ToastPosition } from './types';

const TOAST_DURATION = 2000;

/** The region stays on the page between toasts: screen readers only announce what changes in one. */
export function ToastLayer({ position }: { readonly position: ToastPosition }) {
  const { palette, typography } = useTheme();
  const toast = useFirst(toasts);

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
      </View>
    </TopLayer>
  );
}

const styles = StyleSheet.create({
  layer: { position: 'absolute', left: 24, right: 24, alignItems: 'center' },
  top: { top: 64 },
  // Clear of the add button and of a popup's lowest buttons.
  bottom: { bottom: 88 },
  toast: { maxWidth: 400, paddingHorizontal: 20, paddingVertical: 12, borderRadius: 24 },
  text: { color: '#fff', textAlign: 'center' },
});
