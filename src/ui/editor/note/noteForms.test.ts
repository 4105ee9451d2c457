import { expect, test } from 'vitest';
import { getNoteForms, linkifyNoteHtml } from './noteForms';

const link = (address: string) => `<a href="${address}" target="_blank">${address}</a>`;

test.each([
  [
    '<p>http://a.example http://a.example</p>',
    `<p>${link('http://a.example')} ${link('http://a.example')}</p>`,
  ],
  ['https://a.example/?a&amp;b&nbsp;next', `${link('https://a.example/?a&amp;b')}&nbsp;next`],
  [
    '<a href="notes://x"><b>http://a.example</b></a> http://b.example',
    `<a href="notes://x"><b>http://a.example</b></a> ${link('http://b.example')}`,
  ],
  [
    'http://a.example/"onclick="go()',
    '<a href="http://a.example/&quot;onclick=&quot;go()" target="_blank">http://a.example/"onclick="go()</a>',
  ],
  ['<img src="http://a.example/p.png" onerror="go()">', '<img src="http://a.example/p.png">'],
  ['a<script>http://a.example</script>', 'a'],
])('%s is stored as %s', (html, stored) => {
  expect(linkifyNoteHtml(html)).toBe(stored);
  expect(linkifyNoteHtml(stored)).toBe(stored);
});

test.each([
  ['<p>R&amp;D&nbsp;f&uuml;r <b>a</b>ll &amp;lt;</p>', 'R&D für all &lt;'],
  ['<p>one<br>two</p><p></p><ul><li><p>three</p></li></ul>', 'one two three'],
  [`<p>  ${'a'.repeat(200)}</p>`, 'a'.repeat(148)],
  [`<p>${'a'.repeat(149)}😀</p>`, 'a'.repeat(149)],
  [`<p>${'a'.repeat(148)}😀b</p>`, `${'a'.repeat(148)}😀`],
  ['<p><img src="http://a.example/p.png"></p>', '🖼 Image content'],
  ['<p><img src="http://a.example/p.png">Map</p>', 'Map'],
  ['<ul><li><p></p></li></ul>', ''],
  ['', null],
])('the short note of %s', (html, shortNote) => {
  expect(getNoteForms(html)).toEqual({ shortNote, longNote: html || null });
});
