import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { HorizontalDivider } from '@/ui/kit/loading/HorizontalDivider';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { ModalLayer } from './ModalLayer';
import type { ActionSheetRequest } from './types';

interface ActionSheetProps {
  readonly sheet: ActionSheetRequest;
  readonly onClose: () => void;
}

export function ActionSheet({ sheet, onClose }: ActionSheetProps) {
  const { palette, typography } = useTheme();
  const { options, cancelButtonIndex, destructiveButtonIndex, title, message } = sheet;

  const choose = (index: number) => {
    onClose();
    sheet.onClose(index);
  };
  const dismiss = () => choose(cancelButtonIndex);

  const getColor = (index: number) => {
    if (index === destructiveButtonIndex) return palette.supportRed.main;
    return index === cancelButtonIndex ? palette.neutralShare5.main : palette.neutralShare1.main;
  };

  const drawOption = (index: number) => (
    <TouchableWrapper key={index} role="button" style={styles.option} onPress={() => choose(index)}>
      <Text style={[typography.normal16px, { color: getColor(index) }]}>{options[index]}</Text>
    </TouchableWrapper>
  );

  return (
    <ModalLayer
      label={title ?? 'Options'}
      placement="bottom"
      onBackButton={dismiss}
      onTouchBackdrop={dismiss}
    >
      <ScrollView style={styles.list} contentContainerStyle={styles.content}>
        {title || message ? (
          <View style={styles.texts}>
            {title ? (
              <Text role="heading" style={[typography.semiBold14px, { color: palette.neutralShare3.main }]}>
                {title}
              </Text>
            ) : null}
            {message ? (
              <Text style={[typography.normal13px, { color: palette.neutralShare5.main }]}>{message}</Text>
            ) : null}
          </View>
        ) : null}
        {options.map((_, index) => index !== cancelButtonIndex && drawOption(index))}
      </ScrollView>
      {/* The way out stays in sight, however long the list is. */}
      {options[cancelButtonIndex] !== undefined && (
        <View style={styles.footer}>
          <HorizontalDivider isHidden={options.length === 1} />
          {drawOption(cancelButtonIndex)}
        </View>
      )}
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 0, flexShrink: 1 },
  content: { paddingTop: 8 },
  footer: { paddingBottom: 8 },
  texts: { paddingHorizontal: 24, paddingVertical: 12, gap: 4 },
  option: { minHeight: 52, paddingHorizontal: 24, paddingVertical: 12, justifyContent: 'center' },
});
