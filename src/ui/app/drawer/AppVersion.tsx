/*
 * Shows the version and build of the mobile app in a footer under a thin line.
 */
import { StyleSheet, Text, View } from 'react-native';
import { mobileVersion } from '@/core/logging/versions';
import { useTheme } from '@/ui/kit/theme';

export function AppVersion() {
  const { palette, typography } = useTheme();
  // The build number's function is taken off its object and called bare, so it must not depend on
  // this.
  const { APP_VERSION, BUILD_DATE, getBuildNumber } = mobileVersion;
  return (
    <View style={[styles.footer, { borderTopColor: palette.neutralShare9.main }]}>
      <Text style={[typography.normal14px, { color: palette.neutralShare8.main }]}>
        Version {APP_VERSION}
      </Text>
      <Text style={[typography.normal12px, { color: palette.neutralShare7.main }]}>
        Build No {getBuildNumber()} {BUILD_DATE}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  footer: { borderTopWidth: 1, paddingVertical: 12, paddingHorizontal: 16 },
});
