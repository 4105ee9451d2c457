import type { ColorObject } from '@/core/documents';
import { namesOf } from '@/core/vocabulary';

/** In the order in which the colour picker shows them. */
export const ColorName = namesOf(
  'RED',
  'RED_VIVID',
  'ORANGE_VIVID',
  'YELLOW_VIVID',
  'GREEN',
  'TEAL',
  'LIME_GREEN',
  'CYAN',
  'INDIGO',
  'BLUE',
  'PURPLE',
  'LIGHT_BLUE_VIVID',
  'PINK',
  'MAGENTA',
  'PURPLE_VIVID',
  'MAGENTA_VIVID',
  'BLUE_GREY',
  'GREY',
  'BROWN',
  'WARM_GREY',
);
export type ColorName = keyof typeof ColorName;

export const PaletteColor = namesOf(
  'COLOR1',
  'COLOR2',
  'COLOR3',
  'COLOR4',
  'COLOR5',
  'COLOR6',
  'COLOR7',
  'COLOR8',
  'COLOR9',
  'COLOR10',
  'COLOR11',
  'COLOR12',
);
export type PaletteColor = keyof typeof PaletteColor;

const colorObjects: Readonly<Record<ColorName | PaletteColor, ColorObject>> = {
  BLUE: { bg: '#B6E0FE', sb: '#1C9ACE', fg: '#003E6B' },
  BLUE_GREY: { bg: '#D9E2EC', sb: '#627D98', fg: '#102A43' },
  BROWN: { bg: '#EBDFD5', sb: '#FFEFE3', fg: '#61442E' },
  CYAN: { bg: '#BEF8FD', sb: '#2CB1BC', fg: '#044E54' },
  GREEN: { bg: '#C1EAC5', sb: '#3F9142', fg: '#05400A' },
  GREY: { bg: '#E8E8E8', sb: '#B8B8B8', fg: '#474747' },
  INDIGO: { bg: '#BED0F7', sb: '#4C63B6', fg: '#19216C' },
  LIGHT_BLUE_VIVID: { bg: '#B3ECFF', sb: '#2BB0ED', fg: '#035388' },
  LIME_GREEN: { bg: '#E2F7C2', sb: '#7BB026', fg: '#2B4005' },
  MAGENTA: { bg: '#ECBDF2', sb: '#A23DAD', fg: '#4E0754' },
  MAGENTA_VIVID: { bg: '#F8C4FE', sb: '#E019D0', fg: '#6E0560' },
  ORANGE_VIVID: { bg: '#FFD0B5', sb: '#F35627', fg: '#841003' },
  PINK: { bg: '#FAB8D9', sb: '#C42D78', fg: '#5C0B33' },
  PURPLE: { bg: '#C4C6FF', sb: '#5D55FA', fg: '#0C008C' },
  PURPLE_VIVID: { bg: '#DAC4FF', sb: '#FF3889', fg: '#44056E' },
  RED: { bg: '#FACDCD', sb: '#BA2525', fg: '#610404' },
  RED_VIVID: { bg: '#FFBDBD', sb: '#EB5757', fg: '#610316' },
  TEAL: { bg: '#C6F7E2', sb: '#27AB83', fg: '#014D40' },
  WARM_GREY: { bg: '#E8E6E1', sb: '#857F72', fg: '#27241D' },
  YELLOW_VIVID: { bg: '#FFF3C4', sb: '#F9BF52', fg: '#8D2B0B' },
  COLOR1: { bg: '#FFFF94', sb: '#CCCC76', fg: '#665100' },
  COLOR2: { bg: '#FFF3C4', sb: '#CCC29D', fg: '#665100' },
  COLOR3: { bg: '#CFFFCC', sb: '#A5CCA3', fg: '#3E6600' },
  COLOR4: { bg: '#E6FFBF', sb: '#B8CC99', fg: '#3E6600' },
  COLOR5: { bg: '#C1FEF6', sb: '#9BCCC6', fg: '#026457' },
  COLOR6: { bg: '#D2ECFE', sb: '#A8BECC', fg: '#026457' },
  COLOR7: { bg: '#EBECFF', sb: '#BCBDCC', fg: '#5C0066' },
  COLOR8: { bg: '#FDEBFF', sb: '#CABCCC', fg: '#5C0066' },
  COLOR9: { bg: '#FFD0B5', sb: '#CCA691', fg: '#662500' },
  COLOR10: { bg: '#FFDEDB', sb: '#CCB2AF', fg: '#662500' },
  COLOR11: { bg: '#CCE5E5', sb: '#B5CCCC', fg: '#5B6666' },
  COLOR12: { bg: '#EBEBEB', sb: '#CCCCCC', fg: '#666666' },
};

/** A new record each time. Null for a name that is not in the palette. */
export function getColorObjectFromColorName(name: string | null | undefined): ColorObject | null {
  return isPaletteName(name) ? { ...colorObjects[name] } : null;
}

function isPaletteName(name: string | null | undefined): name is ColorName | PaletteColor {
  return typeof name === 'string' && Object.hasOwn(colorObjects, name);
}

/** The colour of a saved filter for which none was picked. */
export function getInitialColorObj(): ColorObject {
  return { ...colorObjects.COLOR12 };
}

interface ColoredDocument {
  readonly color?: Partial<ColorObject> | null;
  readonly inheritedConfigs?: { readonly color?: Partial<ColorObject> | null };
}

/** The document's own colour, else the one it takes over from its parent. An empty record is no colour. */
function getEffectiveColor(document: ColoredDocument | null | undefined): Partial<ColorObject> | undefined {
  const candidates = [document?.color, document?.inheritedConfigs?.color];
  return candidates.find((color) => color && Object.keys(color).length > 0) ?? undefined;
}

/** The colour that marks a task or saved filter in the drawer. */
export function getColor(document: ColoredDocument | null | undefined): string | undefined {
  return getEffectiveColor(document)?.sb;
}
