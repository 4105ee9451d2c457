/*
 * Draws a calendar page of seven columns and four rows as a chess board, in fixed units of 350 by
 * 203 that the `Svg` scales to the window. Cells and pieces are placed by column and row through
 * `LEFT`, `TOP` and `CELL`. The dotted path and the tick have plain coordinates instead, so they
 * must be moved by hand when the grid or the knight moves.
 */
import { useWindowDimensions } from 'react-native';
import { G, Path, Rect, Svg } from 'react-native-svg';
import { AppColors, LOGO_BG_COLOR_2022 } from '@/core/colors';
import { chessPieces } from './chessPieces';

/**
 * The columns end at 14 + 7 * 46 = 336, which leaves 6 units to the page's edge on both sides.
 */
const LEFT = 14;
const TOP = 36;
const CELL = { width: 46, height: 40 };

/**
 * Index 11 is column 4, row 1. The sum 5 is odd, so the cell is kept as a dark one; it is also the
 * one painted orange as the knight's goal.
 */
const darkCells = Array.from({ length: 28 }, (_, index) => ({
  column: index % 7,
  row: Math.floor(index / 7),
})).filter(({ column, row }) => (column + row) % 2 === 1);

/**
 * Column and row make the React key, so two pieces can't share a cell. The knight at column 3, row
 * 3 reaches the orange cell by two rows up and one column right.
 */
const pieces: readonly { kind: keyof typeof chessPieces; column: number; row: number }[] = [
  { kind: 'rook', column: 0, row: 0 },
  { kind: 'king', column: 6, row: 0 },
  { kind: 'bishop', column: 2, row: 1 },
  { kind: 'pawn', column: 0, row: 2 },
  { kind: 'pawn', column: 5, row: 2 },
  { kind: 'pawn', column: 1, row: 3 },
  { kind: 'knight', column: 3, row: 3 },
];

/** A month's page as a chess board, on which a knight is about to take the right day. */
export function ChessPicture() {
  // A window 800 wide and 400 high gives a width of 172, from 400 * 0.43, and the height follows
  // in the same proportion.
  const window = useWindowDimensions();
  // A low window keeps room for the buttons below.
  const width = Math.min(350, window.width, window.height * 0.43);
  return (
    <Svg aria-hidden width={width} height={(width * 203) / 350} viewBox="0 0 350 203" fill="none">
      <Rect x={8} y={8} width={334} height={194} rx={12} fill="#fff" />
      <Path d="M8 31V20A12 12 0 0 1 20 8H330A12 12 0 0 1 342 20V31z" fill={AppColors.logoColor} />
      {[59, 115, 229, 285].map((x) => (
        <Rect key={x} x={x} y={1} width={6} height={16} rx={3} fill="#B9E3E9" />
      ))}
      {darkCells.map(({ column, row }) => (
        <Rect
          key={`${column} ${row}`}
          x={LEFT + column * CELL.width}
          y={TOP + row * CELL.height}
          {...CELL}
          fill={column === 4 && row === 1 ? '#FFCC80' : '#D5EDF1'}
        />
      ))}
      {pieces.map(({ kind, column, row }) => (
        <G
          key={`${column} ${row}`}
          transform={`translate(${LEFT + column * CELL.width}, ${TOP + row * CELL.height - 3.5}) scale(1.15)`}
        >
          <Path d={chessPieces[kind]} fill={kind === 'pawn' ? AppColors.logoColor : LOGO_BG_COLOR_2022} />
        </G>
      ))}
      <Path
        d="M175 152V96H208"
        stroke="#E67635"
        strokeWidth={3}
        strokeDasharray="0.1 6.9"
        strokeLinecap="round"
      />
      <Path
        d="M213 97l7.5 7.5L233 90"
        stroke="#E67635"
        strokeWidth={4.5}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  );
}
