import { Platform } from 'react-native';

/** Phones make no face from another one: they would take the system's font, so each face is a family of its own. */
export const faces = {
  regular: { fontFamily: 'Segoe UI', fontWeight: 'normal' },
  semiBold: { fontFamily: 'SegoeUI-SemiBold', fontWeight: '600' },
  bold: { fontFamily: 'SegoeUI-Bold', fontWeight: 'normal' },
  italic: { fontFamily: 'SegoeUI-Italic', fontStyle: 'normal' },
  fixedWidth: { fontFamily: Platform.OS === 'ios' ? 'Menlo' : 'monospace' },
} as const;
