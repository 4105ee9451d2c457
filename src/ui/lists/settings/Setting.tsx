/*
 * Draws the settings screen with its one choice, the page the app opens with. The chip shows the
 * stored page by its text, and a press on it opens a sheet with the texts of startPages. The sheet
 * answers with an index, which leads back through the same array to the screen that gets stored.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { getAppOpeningStartPage } from '@/core/selectors';
import { setAppOpeningStartPage } from '@/core/uiState/mobile';
import { AppScreens } from '@/core/vocabulary';
import { Chip } from '@/ui/kit/chips';
import { useActionSheetWithCancel } from '@/ui/kit/dialogs';
import { ArrowIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { SectionScreen } from '@/ui/lists/SectionScreen';

/**
 * The order is that of the sheet, and the index it returns counts from here. The first entry also
 * provides the text when the stored page is none of these.
 */
const startPages = [
  { text: 'Today', screen: AppScreens.TODAY },
  { text: 'Outline', screen: AppScreens.TASK_TREE_SCREEN },
  { text: 'Calendar', screen: AppScreens.CALENDAR_SCREEN },
] as const;

/** The settings that this client keeps for itself. A new start page counts from the next start on. */
export function Setting() {
  const { palette, typography } = useTheme();
  const dispatch = useDispatch();
  const { showZtActionSheetWithOptions } = useActionSheetWithCancel();
  const startPage = useSelector(getAppOpeningStartPage);
  // Only the text falls back to 'Today'; the stored value stays as it is until a page is chosen.
  const { text } = startPages.find(({ screen }) => screen === startPage) ?? startPages[0];

  const chooseStartPage = () =>
    showZtActionSheetWithOptions(
      startPages.map((page) => page.text),
      (index) => {
        // An index outside 0 to 2 finds no page, and then nothing is stored. Index 1 stores the
        // screen of 'Outline'.
        const chosen = startPages[index];
        if (chosen) dispatch(setAppOpeningStartPage(chosen.screen));
      },
    );

  return (
    <SectionScreen>
      <View style={styles.content}>
        <Text style={[typography.normal14px, styles.label, { color: palette.neutralShare6.main }]}>
          Default opening page:
        </Text>
        <Chip
          setting="Default opening page"
          text={text}
          rightIcon={<ArrowIcon />}
          isFullWidth
          onPress={chooseStartPage}
          containerStyle={[styles.chip, { borderColor: palette.neutralShare7.main }]}
          textStyle={[typography.normal14px, styles.chipText, { color: palette.primaryShade1.main }]}
        />
      </View>
    </SectionScreen>
  );
}

const styles = StyleSheet.create({
  content: { margin: 32 },
  label: { marginBottom: 15 },
  chip: { width: 185, minHeight: 34, borderWidth: 1, borderRadius: 5, paddingHorizontal: 12 },
  chipText: { flexGrow: 1 },
});
