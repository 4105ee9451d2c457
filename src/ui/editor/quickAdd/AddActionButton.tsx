import { memo, type ReactNode, useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useBackButton } from '@/ui/kit/backButton';
import { moveFocus } from '@/ui/kit/focus';
import { ActionCalendarIcon, ActionCloseIcon, ActionPlusIcon } from '@/ui/kit/icons';
import { useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';

interface AddActionButtonProps {
  readonly addTask: () => void;
  readonly addEvent: () => void;
}

/** The floating button over every screen, which unfolds into its two actions. */
export const AddActionButton = memo(function AddActionButton({ addTask, addEvent }: AddActionButtonProps) {
  const { palette } = useTheme();
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  useBackButton(
    isOpen
      ? () => {
          close();
          return true;
        }
      : null,
  );
  const mainButton = useRef<View>(null);
  const choose = (action: () => void) => () => {
    // The chosen button goes, and the popup that opens now gives the focus back to what has it.
    moveFocus(mainButton.current);
    close();
    action();
  };

  return (
    <View style={[StyleSheet.absoluteFill, styles.layer]}>
      {isOpen && <Pressable aria-hidden tabIndex={-1} onPress={close} style={styles.backdrop} />}
      <View style={styles.group}>
        <TouchableWrapper
          ref={mainButton}
          role="button"
          aria-label="Add"
          aria-expanded={isOpen}
          isTouchableOpacity
          onPress={() => setOpen(!isOpen)}
          style={[styles.main, styles.raised, { backgroundColor: palette.supportRed.main }]}
        >
          {isOpen ? <ActionCloseIcon /> : <ActionPlusIcon color="#fff" />}
        </TouchableWrapper>
        {isOpen && <Action text="AddEvent" icon={<ActionCalendarIcon />} onPress={choose(addEvent)} />}
        {isOpen && <Action text="Add Task" icon={<ActionPlusIcon />} onPress={choose(addTask)} />}
      </View>
    </View>
  );
});

interface ActionProps {
  readonly text: string;
  readonly icon: ReactNode;
  readonly onPress: () => void;
}

function Action({ text, icon, onPress }: ActionProps) {
  const { palette, typography } = useTheme();
  const card = [styles.raised, { backgroundColor: palette.appLayerBackground2.main }];
  return (
    <TouchableWrapper role="button" isTouchableOpacity onPress={onPress} style={styles.action}>
      <View style={[card, styles.label]}>
        <Text style={[typography.normal14px, { color: palette.neutralShare1.main }]}>{text}</Text>
      </View>
      <View style={[card, styles.actionIcon]}>{icon}</View>
    </TouchableWrapper>
  );
}

const centered = { alignItems: 'center', justifyContent: 'center' } as const;

const styles = StyleSheet.create({
  layer: { alignItems: 'flex-end', justifyContent: 'flex-end', pointerEvents: 'box-none' },
  backdrop: { position: 'absolute', inset: 0, backgroundColor: 'rgba(0, 0, 0, 0.5)' },
  // From the bottom up, so that the Tab key leads from the button into its actions.
  group: {
    // The app's frame already keeps clear of the screen's edges.
    margin: 16,
    flexDirection: 'column-reverse',
    alignItems: 'flex-end',
    gap: 16,
    pointerEvents: 'box-none',
  },
  raised: { boxShadow: '0 2px 6px rgba(0, 0, 0, 0.3)' },
  main: { ...centered, width: 56, height: 56, borderRadius: 28 },
  action: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingRight: 8 },
  label: { paddingHorizontal: 12, paddingVertical: 6, borderRadius: 5 },
  actionIcon: { ...centered, width: 40, height: 40, borderRadius: 20 },
});
