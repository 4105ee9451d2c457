import { LinearGradient } from 'expo-linear-gradient';
import { Animated, Dimensions, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { getWindowHeight, getWindowWidth } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { ShimmerCheckBoxIcon, ShimmerRootTitleIcon, ShimmerTaskTitleIcon } from '@/ui/kit/icons';
import { useLoop } from '@/ui/kit/useLoop';

const windowAtStart = Dimensions.get('window');
const SHEEN_WIDTH = 160;

/** Stands in for a task list until the first data arrives. */
export function ShimmerView() {
  const width = useSelector((state: RootState) => {
    Logger.consoleLog('called', 'ShimmerView', 'mapStateToProps');
    return getWindowWidth(state) || windowAtStart.width;
  });
  const height = useSelector((state: RootState) => getWindowHeight(state) || windowAtStart.height);
  const rowCount = Math.max(0, Math.trunc((height - 100) / 48 - 3));

  return (
    <View role="progressbar" aria-label="Loading" style={[styles.area, { width }]}>
      <View style={[styles.list, { width }]}>
        <View style={styles.title}>
          <ShimmerRootTitleIcon width={width - 32} />
        </View>
        {Array.from({ length: rowCount }, (_, row) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows are all the same
          <View key={row} style={[styles.row, { width }]}>
            <View style={styles.checkBox}>
              <ShimmerCheckBoxIcon />
            </View>
            <ShimmerTaskTitleIcon width={width - 69} />
          </View>
        ))}
      </View>
      <Sheen distance={width} />
    </View>
  );
}

/** One light moves over all shapes. On the white ground between them it can't be seen. */
function Sheen({ distance }: { readonly distance: number }) {
  const translateX = useLoop(1, 1200).interpolate({
    inputRange: [0, 1],
    outputRange: [-SHEEN_WIDTH, distance],
  });
  return (
    <Animated.View style={[styles.sheen, { transform: [{ translateX }] }]}>
      <LinearGradient
        colors={['rgba(255, 255, 255, 0)', 'rgba(255, 255, 255, 0.8)', 'rgba(255, 255, 255, 0)']}
        start={{ x: 0, y: 0.5 }}
        end={{ x: 1, y: 0.5 }}
        style={StyleSheet.absoluteFill}
      />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1, alignItems: 'flex-start', backgroundColor: '#fff', overflow: 'hidden' },
  list: { paddingTop: 42, paddingLeft: 16 },
  title: { marginBottom: 49 },
  row: { flexDirection: 'row', height: 48, paddingTop: 13, paddingBottom: 15 },
  checkBox: { marginRight: 17 },
  sheen: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    left: 0,
    width: SHEEN_WIDTH,
  },
});
