/** Each swatch with the colour of a text on it. */
const swatches: readonly (readonly (readonly [background: string, text: string])[])[] = [
  [
    ['#427E53', '#eef6f1'],
    ['#3C68BB', '#d8e2f3'],
    ['#C73F27', '#f7dad4'],
    ['#008EAA', '#ccf6ff'],
    ['#B13F94', '#f1daeb'],
  ],
  [
    ['#FF7000', '#ffe2cc'],
    ['#D38B96', '#4a1c23'],
    ['#D3AE8B', '#372615'],
    ['#8BA5D3', '#23385c'],
    ['#8BCED3', '#4d4d4d'],
  ],
  [
    ['#FFC6D9', '#4d4d4d'],
    ['#E2C4FF', '#4d4d4d'],
    ['#A2DDFF', '#4d4d4d'],
    ['#6EEDD0', '#4d4d4d'],
    ['#D6E97E', '#4d4d4d'],
  ],
  [
    ['#D81B60', '#FCE4EC'],
    ['#F06292', '#FCE4EC'],
    ['#F48FB1', '#D1405B'],
    ['#F8BBD0', '#C2185B'],
    ['#2D3E4F', '#ECEFF1'],
  ],
  [
    ['#F9A825', '#FFFDE7'],
    ['#FBC02D', '#FFFDE7'],
    ['#FFEE58', '#F57F17'],
    ['#FFF59D', '#F57F17'],
    ['#546E7A', '#ECEFF1'],
  ],
  [
    ['#43A047', '#E8F5E9'],
    ['#81C784', '#E8F5E9'],
    ['#A5D6A7', '#388E3C'],
    ['#C8E6C9', '#388E3C'],
    ['#B0BEC5', '#2D3E4F'],
  ],
];

const textColors = new Map([
  ...swatches.flat().map(([background, text]) => [background.slice(1), text] as const),
  ['FFFFFF', '#4d4d4d'],
  ['FFF', '#4d4d4d'],
  // The brand colour is looked up with its "#", unlike all others.
  ['#269DAE', '#ccfaff'],
]);

/** Six rows of five background colours. */
export function getZTColors(): string[][] {
  return swatches.map((row) => row.map(([background]) => background));
}

/** Takes the bare digits of a swatch, such as "d81b60". White for any other background. */
export function getFontColorByBackground(background: string | null | undefined): string {
  return textColors.get(background?.toUpperCase() ?? '') ?? '#ffffff';
}
