/*
 * Checks the sanitiser against pairs of input and exact output, and the parser against the tree it
 * builds from untidy HTML.
 */
import { expect, test } from 'vitest';
import { parseNote } from './noteTree';
import { sanitizeHtml } from './sanitize';

// The "&colon;" row shows the re-escaping at work: the name is not one that decodeCharacters
// knows, so its "&" becomes "&amp;" and a browser reads the name as plain text, not as a colon.
test.each([
  ['a<script>alert(1)</script><iframe src="x"></iframe>b', 'ab'],
  ['<p onclick="alert(1)">a</p>', '<p>a</p>'],
  ['<a href=" Java\tScript:alert(1)">a</a>', '<a href>a</a>'],
  ['<a href="&#106;avascript:alert(1)">a</a>', '<a href>a</a>'],
  ['<a href="javascript&colon;alert(1)">a</a>', '<a href="javascript&amp;colon;alert(1)">a</a>'],
  ['<a href="data:image/svg+xml,x">a</a>', '<a href>a</a>'],
  ['<span style="color:red;position:fixed">a</span>', '<span style="color:red;">a</span>'],
  ['<img src="data:image/png;base64,AA" onerror="alert(1)">', '<img src="data:image/png;base64,AA">'],
  ['<a href="notes://x?a=1&amp;b=2">a</a>', '<a href="notes://x?a=1&amp;b=2">a</a>'],
])('%s is let through as %s', (html, safe) => {
  expect(sanitizeHtml(html)).toBe(safe);
});

// The second p ends the first, and the end tag of p also closes the open link, so "end" lands at
// the top level.
test('a note is read as typed, also with tags left open', () => {
  expect(
    parseNote('<p>R&amp;D\n f&uuml;r<p><a href="https://a.example/?a&amp;b">1 &lt; 2</p>end'),
  ).toMatchObject([
    { tag: 'p', children: ['R&D für'] },
    { tag: 'p', children: [{ attributes: { href: 'https://a.example/?a&b' }, children: ['1 < 2'] }] },
    'end',
  ]);
});
