/*
 * Draws a placeholder page from the window size in the store: a title, as many rows as the height
 * allows, and one `Sheen` over them all. The width sizes the shapes and is also the distance the
 * light travels. The area hides its overflow, because the light starts outside its left edge.
 */
import { Dimensions, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Logger } from '@/core/logging/logger';
import { getWindowHeight, getWindowWidth } from '@/core/selectors';
import type { RootState } from '@/core/store/state';
import { ShimmerCheckBoxIcon, ShimmerRootTitleIcon, ShimmerTaskTitleIcon } from '@/ui/kit/icons';
import { Sheen } from './Sheen';

/**
 * Read once, when the module loads. It serves only while the store's width or height is missing or
 * 0.
 */
const windowAtStart = Dimensions.get('window');

/** Stands in for a task list until the first data arrives. */
export function ShimmerView() {
  const width = useSelector((state: RootState) => {
    Logger.consoleLog('called', 'ShimmerView', 'mapStateToProps');
    return getWindowWidth(state) || windowAtStart.width;
  });
  const height = useSelector((state: RootState) => getWindowHeight(state) || windowAtStart.height);
  // The 48 is the height in `styles.row`, so the two must change together. A height of 800 gives
  // 11.58 and so 11 rows.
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

const styles = StyleSheet.create({
  area: { flex: 1, alignItems: 'flex-start', backgroundColor: '#fff', overflow: 'hidden' },
  list: { paddingTop: 42, paddingLeft: 16 },
  title: { marginBottom: 49 },
  row: { flexDirection: 'row', height: 48, paddingTop: 13, paddingBottom: 15 },
  checkBox: { marginRight: 17 },
});
