import { expect, test } from 'vitest';
import { generateValidNameOfFileName } from './attachments';

test.each([
  ['report.pdf', 'U/report-5.pdf'],
  ['report final?.pdf', 'U/report final--5.pdf'],
  ['a[1]#2.txt', 'U/a-1-2-5.txt'],
  ['../V/x\u0000\n.txt', 'U/..-V-x--5.txt'],
  ['README', 'U/README-5'],
  ['a.b.', 'U/a.b-5.'],
  [`${'x'.repeat(300)}.pdf`, `U/${'x'.repeat(235)}-5.pdf`],
  [`${'x'.repeat(234)}😀.pdf`, `U/${'x'.repeat(234)}-5.pdf`],
])('%j is kept as %j', (name, path) => {
  expect(generateValidNameOfFileName('U', 5, name)).toBe(path);
});
