interface StatusBarProps {
  readonly backgroundColor: string;
  readonly barStyle: 'dark-content' | 'light-content';
}

/** A browser colours its own bar like the page's theme, and picks the colour of the texts on it by itself. */
export function StatusBar({ backgroundColor }: StatusBarProps) {
  return <meta name="theme-color" content={backgroundColor} />;
}
