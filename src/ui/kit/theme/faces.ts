/** Until a font file has arrived, and when it never does, a face without serifs stands in for it. */
export const faces = {
  regular: { fontFamily: 'Segoe UI, sans-serif', fontWeight: 'normal' },
  semiBold: { fontFamily: 'SegoeUI-SemiBold, sans-serif', fontWeight: '600' },
  bold: { fontFamily: 'Segoe UI, sans-serif', fontWeight: 'bold' },
  italic: { fontStyle: 'italic' },
  fixedWidth: { fontFamily: 'monospace' },
} as const;
