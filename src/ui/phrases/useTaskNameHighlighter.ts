import { useState } from 'react';
import { createNameHighlighter } from './highlights';

/** The highlighter of one name field, for as long as the field is shown. */
export function useTaskNameHighlighterWithState() {
  const [highlighter] = useState(createNameHighlighter);
  return highlighter;
}
