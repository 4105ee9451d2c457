import type { TextStyle } from 'react-native';
import { faces } from './faces';

type TypographyStyle = Required<
  Pick<TextStyle, 'fontFamily' | 'fontStyle' | 'fontWeight' | 'fontSize' | 'lineHeight'>
> &
  Pick<TextStyle, 'textDecorationLine'>;

const regular = { ...faces.regular, fontStyle: 'normal' } as const;
const semiBold = { ...faces.semiBold, fontStyle: 'normal' } as const;
const bold = { ...faces.bold, fontStyle: 'normal' } as const;

/** The text styles that all themes share. */
export const typography = {
  normal12px: { ...regular, fontSize: 12, lineHeight: 16 },
  normal13px: { ...regular, fontSize: 13, lineHeight: 17 },
  normal14px: { ...regular, fontSize: 14, lineHeight: 19 },
  normal15px: { ...regular, fontSize: 15, lineHeight: 20 },
  normal16px: { ...regular, fontSize: 16, lineHeight: 21 },
  normal18px: { ...regular, fontSize: 18, lineHeight: 24 },
  normal24px: { ...regular, fontSize: 24, lineHeight: 32 },
  normal32px: { ...regular, fontSize: 32, lineHeight: 43 },
  semiBold12px: { ...semiBold, fontSize: 12, lineHeight: 16 },
  semiBold14px: { ...semiBold, fontSize: 14, lineHeight: 19 },
  semiBold15px: { ...semiBold, fontSize: 15, lineHeight: 20 },
  semiBold16px: { ...semiBold, fontSize: 16, lineHeight: 21 },
  semiBold20px: { ...semiBold, fontSize: 20, lineHeight: 27 },
  semiBoldUnderline14px: { ...semiBold, fontSize: 14, lineHeight: 19, textDecorationLine: 'underline' },
  semiBoldAg16px: { ...semiBold, fontSize: 16, lineHeight: 21 },
  boldAg20px: { ...bold, fontSize: 20, lineHeight: 27 },
  bold26px: { ...bold, fontSize: 26, lineHeight: 34 },
} as const satisfies Record<string, TypographyStyle>;

export type TextStyleName = keyof typeof typography;
export type Typography = Readonly<Record<TextStyleName, Readonly<TypographyStyle>>>;
