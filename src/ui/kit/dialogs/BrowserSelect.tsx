/*
 * Wraps the HTML select element in the theme's colours and font for a choice among numbers. It
 * keeps no choice of its own: the owner has to pass the new value back after onChange.
 */
import { useTheme } from '@/ui/kit/theme';

interface BrowserSelectProps {
  /** What a screen reader calls the list. */
  readonly label: string;
  /**
   * Should equal the value of one of the options, since the list finds its current entry by it.
   */
  readonly value: number;
  readonly options: readonly { readonly value: number; readonly text: string }[];
  readonly fontSize: number;
  readonly onChange: (value: number) => void;
}

/** The browser's own list, which phones show as a wheel or a full page. */
export function BrowserSelect({ label, value, options, fontSize, onChange }: BrowserSelectProps) {
  const { palette, typography } = useTheme();
  // The DOM gives the chosen value as a string, so it is turned back into a number: "12" reaches
  // the owner as 12.
  return (
    <select
      aria-label={label}
      value={value}
      onChange={(event) => onChange(Number(event.target.value))}
      style={{
        appearance: 'none',
        border: 0,
        borderRadius: 4,
        padding: '6px 8px',
        textAlign: 'center',
        textAlignLast: 'center',
        color: palette.neutralShare1.main,
        backgroundColor: palette.neutralShare10.main,
        fontFamily: typography.normal16px.fontFamily,
        fontSize,
      }}
    >
      {options.map((option) => (
        <option key={option.value} value={option.value}>
          {option.text}
        </option>
      ))}
    </select>
  );
}
