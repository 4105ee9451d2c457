export type Format = 'bold' | 'italic' | 'bulletList' | 'orderedList' | 'link' | 'underline' | 'strike';

/** How each format stands at the cursor. */
export type FormatStates = Readonly<Partial<Record<string, 'active' | 'available' | 'unavailable'>>>;
