export type ContrastColor = 'black' | 'white';

/** The colour in which text can be read on a hexadecimal colour; no value for what is not a text. */
export function getContrast(color: unknown): ContrastColor | undefined {
  if (typeof color !== 'string') return undefined;
  const digits = (color || '#ffffff').replace(/^#/, '');
  const hex = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits;
  const channel = (position: number) => Number.parseInt(hex.slice(position, position + 2), 16);
  const brightness = (299 * channel(0) + 587 * channel(2) + 114 * channel(4)) / 1000;
  return brightness >= 128 ? 'black' : 'white';
}
