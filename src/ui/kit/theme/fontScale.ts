import { PixelRatio, useWindowDimensions } from 'react-native';

/** Rows get their height before they are drawn. Up to this text size they grow, and from there on their texts don't. */
export const MAX_ROW_FONT_SCALE = 1.5;

const limit = (scale: number) => Math.min(Math.max(scale, 1), MAX_ROW_FONT_SCALE);

/** By how much a row's texts are larger than their styles say. */
export const useRowFontScale = (): number => limit(useWindowDimensions().fontScale);

/** For a row itself: whoever gives it its height draws it again when the text size changes. */
export const scaleWithRowTexts = (height: number): number => height * limit(PixelRatio.getFontScale());
