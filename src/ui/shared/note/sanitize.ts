import { escapeAttrValue, FilterXSS, type IFilterXSSOptions, safeAttrValue } from 'xss';
import { decodeCharacters } from './characters';

const plainTags =
  `p div br hr h1 h2 h3 h4 h5 h6 blockquote pre code b strong i em u ins s strike del sub sup ul li
  table thead tbody tfoot tr`.split(/\s+/);
const cell = ['colspan', 'rowspan'];

const allowList = {
  ...Object.fromEntries(plainTags.map((tag) => [tag, []])),
  a: ['href', 'target'],
  img: ['src', 'alt', 'width', 'height'],
  ol: ['start'],
  span: ['style'],
  mark: ['style'],
  td: cell,
  th: cell,
};

/** Browsers skip blanks and control characters inside a scheme. */
export const canCarryScript = (address: string): boolean =>
  /^(?:javascript|vbscript|data):/i.test(address.replace(/[\p{Cc}\s]/gu, ''));

/** Escaped anew, so that a browser reads the very address that was checked. */
function getSafeAddress(tag: string, written: string): string {
  const address = decodeCharacters(written).trim();
  const isPicture = tag === 'img' && /^data:image\//i.test(address);
  if (!isPicture && canCarryScript(address)) return '';
  return escapeAttrValue(address.replaceAll('&', '&amp;'));
}

const sanitizerOptions: IFilterXSSOptions = {
  allowList,
  stripIgnoreTag: true,
  stripIgnoreTagBody: ['script', 'style', 'title'],
  css: { whiteList: { color: true, 'background-color': true } },
  safeAttrValue: (tag, name, value, cssFilter) =>
    name === 'href' || name === 'src'
      ? getSafeAddress(tag, value)
      : safeAttrValue(tag, name, value, cssFilter),
};

const sanitizer = new FilterXSS(sanitizerOptions);

/** Other clients and outside calendars write notes too: all stored HTML passes here before it is shown. */
export const sanitizeHtml = (html: string): string => sanitizer.process(html);
