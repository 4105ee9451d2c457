import { Fragment, memo, useRef } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { getBreadCrumbsStack } from '@/core/selectors';
import type { AppDispatch } from '@/core/store/operation';
import { updateBreadCrumbsStack } from '@/operations/views';
import { interactionScheduler } from '@/ui/kit/interactions';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';

/** The path from the outline's root to the zoomed task. Its deepest entries stay in view. */
export const Breadcrumbs = memo(function Breadcrumbs() {
  const { palette, typography } = useTheme();
  const dispatch = useDispatch<AppDispatch>();
  const stack = useSelector(getBreadCrumbsStack);
  const strip = useRef<ScrollView>(null);
  const text = [typography.normal16px, { color: palette.neutralShare3.main }];
  return (
    <View style={styles.strip}>
      <ScrollView
        ref={strip}
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="always"
        contentContainerStyle={styles.entries}
        onContentSizeChange={() => strip.current?.scrollToEnd()}
      >
        {stack.map(({ id, name }) => (
          <Fragment key={id}>
            <TouchableWrapper
              role="button"
              aria-label={name || 'Unnamed task'}
              onPress={() =>
                interactionScheduler.runAfterInteractions(() => dispatch(updateBreadCrumbsStack(id)))
              }
            >
              <Text numberOfLines={1} style={[text, styles.name]}>
                {name}
              </Text>
            </TouchableWrapper>
            <Text style={text}>/</Text>
          </Fragment>
        ))}
      </ScrollView>
    </View>
  );
});

const styles = StyleSheet.create({
  strip: { height: 32, paddingHorizontal: 24, backgroundColor: '#fff' },
  entries: { alignItems: 'center', gap: 4 },
  name: { maxWidth: 100 },
});
