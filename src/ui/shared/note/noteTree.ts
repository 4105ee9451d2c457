/*
 * Builds a tree of elements and texts from a note's HTML, which is sanitised first. The tag and
 * text callbacks of parseTag run in document order and share a stack of open elements, where each
 * new node goes into the topmost. They return empty strings, because the tree is the result and
 * not the string parseTag joins.
 */
import { parseAttr, parseTag } from 'xss';
import { decodeCharacters } from './characters';
import { sanitizeHtml } from './sanitize';

export interface NoteElement {
  readonly tag: string;
  readonly attributes: Readonly<Record<string, string>>;
  readonly children: NoteNode[];
}
export type NoteNode = NoteElement | string;

const emptyTags = new Set(['br', 'hr', 'img']);
/** Deeper elements only lend their text, so that no note can exhaust the stack. */
const MAX_DEPTH = 40;

function readAttributes(tag: string, source: string): NoteElement['attributes'] {
  const attributes: Record<string, string> = {};
  // Cuts off "<" with the tag name and the final ">": '<a href="x">' leaves ' href="x"'.
  parseAttr(source.slice(tag.length + 1, -1), (name, value) => {
    attributes[name] = decodeCharacters(value);
    return '';
  });
  return attributes;
}

/** The elements and texts that the sanitiser leaves of a note. */
export function parseNote(html: string): readonly NoteNode[] {
  const root: NoteElement = { tag: '', attributes: {}, children: [] };
  // The root stays at index 0 for the whole parse, so there is a parent for every node.
  const open = [root];
  const add = (node: NoteNode) => (open.at(-1) ?? root).children.push(node);
  parseTag(
    sanitizeHtml(html),
    (_source, _position, tag, source, isClosing) => {
      if (isClosing) {
        const depth = open.findLastIndex((element) => element.tag === tag);
        // Closes the matching element and whatever is still open inside it: with root, p and b
        // open, an end tag for p leaves root. An end tag that matches nothing gives -1 and is
        // ignored.
        if (depth > 0) open.length = depth;
        return '';
      }
      // These need no end tag before their next sibling.
      if ((tag === 'p' || tag === 'li') && open.at(-1)?.tag === tag) open.pop();
      const element = { tag, attributes: readAttributes(tag, source), children: [] };
      add(element);
      // Tags without content are never opened, as no end tag would close them.
      if (!emptyTags.has(tag) && open.length < MAX_DEPTH) open.push(element);
      return '';
    },
    (text) => {
      // White space is kept anywhere inside pre; elsewhere a stretch of it becomes one blank.
      // Decoding follows the collapse, so white space written as a reference survives.
      const isVerbatim = open.some(({ tag }) => tag === 'pre');
      if (text) add(decodeCharacters(isVerbatim ? text : text.replace(/[ \t\r\n]+/g, ' ')));
      return '';
    },
  );
  return root.children;
}
