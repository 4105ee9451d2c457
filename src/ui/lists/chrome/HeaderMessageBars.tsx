import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { getIgnoredZoneInFilter, getOnline } from '@/core/selectors';
import { useTheme } from '@/ui/kit/theme';

const offlineMessage =
  'You seem to be offline. You may continue to make edits and they will sync with Zentimo after you’re online';

interface HeaderMessageBarsProps {
  readonly show?: boolean;
  readonly message?: string;
}

/** The notices under a screen's header: that the device is offline, and that the list is filtered. */
export const HeaderMessageBars = memo(function HeaderMessageBars({
  show = false,
  message,
}: HeaderMessageBarsProps) {
  const { palette, typography } = useTheme();
  const isOnline = useSelector(getOnline);
  const hasZoneFilter = Boolean(useSelector(getIgnoredZoneInFilter)?.length);
  return (
    <View aria-live="polite">
      {!isOnline && (
        <View style={[styles.offline, { backgroundColor: palette.neutralShare10.main }]}>
          <Text style={[typography.normal12px, styles.text, { color: palette.supportYellow.main }]}>
            {offlineMessage}
          </Text>
        </View>
      )}
      {(show || hasZoneFilter) && (
        <View style={[styles.filtered, { backgroundColor: palette.supportYellow.main }]}>
          <Text style={[typography.normal12px, styles.text, { color: palette.primaryShade10.main }]}>
            {message ?? (hasZoneFilter ? 'Zone Filter is ON' : '')}
          </Text>
        </View>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  offline: { paddingVertical: 5, paddingHorizontal: 10 },
  filtered: { height: 18, justifyContent: 'center' },
  text: { textAlign: 'center' },
});
