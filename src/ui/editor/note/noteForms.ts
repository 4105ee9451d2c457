import { parseTag } from 'xss';
import { decodeCharacters } from '@/ui/shared/note/characters';
import { sanitizeHtml } from '@/ui/shared/note/sanitize';

const SHORT_NOTE_LENGTH = 150;

const webAddress = /https?:\/\/(?:(?!&nbsp;)\S)+/g;
const lineTags = /<\/?(?:p|div|br|hr|h[1-6]|blockquote|pre|[uo]l|li|table|t[rdh])\b[^>]*>/g;

export interface NoteForms {
  readonly shortNote: string | null;
  readonly longNote: string | null;
}

/** Sanitises a note, and makes a link of every web address that is not inside one. */
export function linkifyNoteHtml(html: string): string {
  let isInLink = false;
  const toLink = (address: string) =>
    `<a href="${address.replaceAll('"', '&quot;')}" target="_blank">${address}</a>`;
  return parseTag(
    sanitizeHtml(html),
    (_source, _position, tag, source, isClosing) => {
      if (tag === 'a') isInLink = !isClosing;
      return source;
    },
    (text) => (isInLink ? text : text.replace(webAddress, toLink)),
  );
}

/** The text of sanitised HTML, its lines parted by a blank. */
function getPlainText(html: string): string {
  const lines = html
    .replace(lineTags, '\n')
    .replace(/<[^>]+>/g, '')
    .split(/ *\n/);
  return decodeCharacters(lines.filter(Boolean).join(' ')).replaceAll('\u00a0', ' ');
}

export function getShortAndLongNoteFromHtml(html: string, isEmpty: boolean, plainText: string): NoteForms {
  if (isEmpty) return { shortNote: null, longNote: null };
  const text = plainText
    .slice(0, SHORT_NOTE_LENGTH)
    // The first half of a character that the cut has parted.
    .replace(/[\ud800-\udbff]$/, '')
    .trim();
  return { shortNote: text === '' && /<img/i.test(html) ? '🖼 Image content' : text, longNote: html };
}

/** What is stored for the editor's content. */
export function getNoteForms(editorHtml: string): NoteForms {
  const html = linkifyNoteHtml(editorHtml);
  return getShortAndLongNoteFromHtml(html, html === '', getPlainText(html));
}
