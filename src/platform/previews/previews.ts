/*
 * Fetches the page behind the first link in a text and picks its title out of the HTML with a
 * pattern. One AbortController serves both the time limit and the clean-up, so the limit covers
 * reading the body as well as waiting for the answer.
 */
import type { Previews } from './types';

const TIME_LIMIT = 10_000;
/** Some pages put a good part of this in scripts before their title. */
const MAX_LENGTH = 1_000_000;

const titleEnd = /<\/title\s*>/i;

/** Reads no further than it has to: the other end may never stop sending. */
async function readUpToTitle(response: Response): Promise<string> {
  const reader = response.body?.getReader();
  if (!reader) return (await response.text()).slice(0, MAX_LENGTH);
  const decoder = new TextDecoder();
  let html = '';
  // Tests all the text so far, because the closing tag may be split between two chunks. The last
  // chunk may exceed the limit.
  while (html.length < MAX_LENGTH && !titleEnd.test(html)) {
    const { done, value } = await reader.read();
    if (done) break;
    // Streaming holds back a character whose bytes are split between chunks.
    html += decoder.decode(value, { stream: true });
  }
  return html;
}

export const createPreviews = (): Previews => ({
  async getLinkPreview(text) {
    const url = text.split(/\s+/).find((word) => /^https?:\/\/./i.test(word));
    if (!url) throw new Error('The text holds no link.');
    const request = new AbortController();
    const timer = setTimeout(() => request.abort(), TIME_LIMIT);
    try {
      const response = await fetch(url, { signal: request.signal, credentials: 'omit' });
      if (!response.ok) throw new Error(`The page answered with status ${response.status}.`);
      if (!/html/i.test(response.headers.get('content-type') ?? 'text/html')) return {};
      const title = /<title(?:\s[^<>]*)?>([^<]*)</i.exec(await readUpToTitle(response))?.[1];
      return { titleHtml: title?.replace(/\s+/g, ' ').trim() };
    } finally {
      clearTimeout(timer);
      // Ends a download that was left partly read.
      request.abort();
    }
  },
});
