/** A stretch of a text, counted in UTF-16 code units, without the character at `endIndex`. */
export interface TextSpan {
  readonly startIndex: number;
  readonly endIndex: number;
  readonly text: string;
}

export const getSpan = (text: string, startIndex: number, endIndex: number): TextSpan => ({
  startIndex,
  endIndex,
  text: text.slice(startIndex, endIndex),
});
