import { useEffect, useRef, useState } from 'react';
import { type StyleProp, Text, type TextStyle } from 'react-native';
import { noItems } from '@/core/getters/field';
import type { SettingChoices } from '@/core/popups/arguments';
import {
  getBackspaceIndex,
  MarkedTextInput,
  saveOnEnter,
  type TextEdit,
  type TextMark,
} from '@/ui/kit/fields';
import { type Theme, useTheme } from '@/ui/kit/theme';
import { TouchableWrapper } from '@/ui/kit/touchables';
import { useEvent } from '@/ui/kit/useEvent';
import { ENTITY_TYPES, type NameHighlight, useTaskNameHighlighterWithState } from '@/ui/phrases';

const PLACEHOLDER = 'Add task title ...';

/** What is set by other means than the name. */
export interface SettingsOfName {
  /** Whoever chooses a setting by its own control means that, and no longer what the name says about it. */
  readonly choices: SettingChoices;
  /** Whether the task has it. Once it is taken back, the name counts again. */
  readonly present: Readonly<Record<keyof SettingChoices, boolean>>;
  /** No date can be added to a repeating plan. */
  readonly repeats: boolean;
}

interface AddEditTaskNameProps {
  /** The stored name. It is shown until the user's first edit, and replaces nothing after that. */
  readonly name?: string | null;
  /** Shows the name as a text to press in place of the field. */
  readonly isEditMode?: boolean;
  readonly onPress?: () => void;
  readonly autoFocus?: boolean;
  /** Recognises dates and durations while the user types. */
  readonly useNLP?: boolean;
  readonly settings?: SettingsOfName | undefined;
  /** Gets whatever the field shows, the stored name too. */
  readonly onChangeText: (text: string) => void;
  readonly onHighlightsChange?: (highlights: readonly NameHighlight[]) => void;
  readonly onBlur?: () => void;
  /** At a desk, Enter saves. */
  readonly onEnter?: () => void;
  readonly style?: StyleProp<TextStyle>;
}

const highlightTypes = [ENTITY_TYPES.PLAN, ENTITY_TYPES.DUE_DATE, ENTITY_TYPES.DURATION] as const;

interface Typed {
  readonly text: string;
  readonly highlights: readonly NameHighlight[];
}

export function AddEditTaskName({
  name,
  isEditMode = false,
  onPress,
  autoFocus,
  useNLP = false,
  settings,
  onChangeText,
  onHighlightsChange,
  onBlur,
  onEnter,
  style,
}: AddEditTaskNameProps) {
  const theme = useTheme();
  const highlighter = useTaskNameHighlighterWithState();
  const [typed, setTyped] = useState<Typed>();
  const storedName = name ?? '';

  const offerStoredName = useEvent((text: string) => {
    if (!typed) onChangeText(text);
  });
  useEffect(() => offerStoredName(storedName), [storedName]);

  const formerSettings = useRef(settings);
  const heardChoices = useRef(new Map<string, number | undefined>());
  useEffect(() => {
    if (!settings) return;
    const former = formerSettings.current;
    formerSettings.current = settings;
    const { choices, present } = settings;
    const takenBack = highlightTypes.filter((type) => former?.present[type] && !present[type]);
    takenBack.forEach(highlighter.restoreSetting);
    // Not before the task has it: the device may have no room for it.
    const chosen = highlightTypes.filter(
      (type) => present[type] && choices[type] !== heardChoices.current.get(type),
    );
    for (const type of chosen) {
      heardChoices.current.set(type, choices[type]);
      highlighter.replaceSetting(type);
    }
    if (typed && chosen.length + takenBack.length > 0) show(typed.text);
  });

  function show(text: string) {
    const found = useNLP ? highlighter.parseHighlights({ text }) : noItems;
    const highlights = settings?.repeats ? found.filter(({ type }) => type !== ENTITY_TYPES.PLAN) : found;
    setTyped({ text, highlights });
    onChangeText(text);
    onHighlightsChange?.(highlights);
  }

  function handleEdit(edit: TextEdit) {
    // Backspace in a highlight takes its colour and leaves its characters.
    const index = getBackspaceIndex(edit);
    const hasDismissed = index !== undefined && highlighter.removeHighlightWithNameIndex(index).hasRemoved;
    show(hasDismissed ? edit.oldText : edit.text);
  }

  const textStyle = [theme.typography.normal18px, { color: theme.palette.neutralShare1.main }, style];
  if (isEditMode) {
    return (
      <TouchableWrapper role="button" onPress={onPress}>
        <Text style={textStyle}>{storedName || PLACEHOLDER}</Text>
      </TouchableWrapper>
    );
  }
  return (
    <MarkedTextInput
      label="Task name"
      value={typed?.text ?? storedName}
      marks={typed?.highlights.map((highlight) => toMark(highlight, theme)) ?? noItems}
      onEdit={handleEdit}
      onBlur={onBlur}
      {...saveOnEnter(onEnter)}
      autoFocus={autoFocus}
      placeholder={PLACEHOLDER}
      placeholderTextColor={theme.palette.neutralShare6.main}
      style={textStyle}
    />
  );
}

function toMark({ type, startIndex, endIndex }: NameHighlight, { palette }: Theme): TextMark {
  const backgrounds = {
    [ENTITY_TYPES.DURATION]: palette.neutralShare3.main,
    [ENTITY_TYPES.PLAN]: palette.primaryShade3.main,
    [ENTITY_TYPES.DUE_DATE]: '#00bcd4',
  };
  return { start: startIndex, end: endIndex, color: '#fff', backgroundColor: backgrounds[type] };
}
