/*
 * Puts the HTML of a mail into a real page, runs makeReadable on it, and checks what the browser
 * then draws. Only laid-out text can tell on which side a sign stands, how high a box is or which
 * colour wins, so the tests measure rectangles and computed styles more than markup. The path is
 * mostly the same: show attaches the mail, makeReadable changes it in place, and leftOf or a
 * computed style gives the answer. All mails share one document, which is emptied before each
 * test. The last test looks at withParts alone.
 */
import { beforeEach, expect, test } from 'vitest';
import { withBreaks } from '#rules/mailbox/line-direction.ts';
import { withParts } from './long-texts.ts';
import { makeReadable } from './readable-mail.ts';

// A style element inside a mail applies to the whole document, so one left behind would change how
// the next mail is drawn.
beforeEach(() => {
  document.body.innerHTML = '';
});

/**
 * The mail has to be attached before makeReadable runs, since a detached element has no computed
 * styles or sizes to read. The returned div stands in for the body, and its dir for the direction
 * around the mail.
 */
function show(html: string, dir = 'ltr'): HTMLElement {
  const mail = document.createElement('div');
  mail.dir = dir;
  mail.innerHTML = html;
  document.body.append(mail);
  return mail;
}

/** Where a sign is drawn, or one that stands `offset` letters from it. */
function leftOf(mail: HTMLElement, sign: string, offset = 0): number {
  // The walk begins at the mail itself, which has no nodeValue, so the first round moves on to the
  // first text. The offset counts within that one text, so the neighbour must lie in the same node
  // as the sign.
  const texts = document.createTreeWalker(mail, NodeFilter.SHOW_TEXT);
  while (!texts.currentNode.nodeValue?.includes(sign)) if (!texts.nextNode()) break;
  const { currentNode } = texts;
  const place = (currentNode.nodeValue?.indexOf(sign) ?? 0) + offset;
  const range = document.createRange();
  range.setStart(currentNode, place);
  range.setEnd(currentNode, place + 1);
  return range.getBoundingClientRect().left;
}

/** On which side of its sentence the closing sign stands: left of Arabic words. */
const endsOn = (mail: HTMLElement, sign: string) =>
  leftOf(mail, sign) < leftOf(mail, sign, -1) ? 'left' : 'right';

// A closing sign has no direction of its own and follows its line. After "الأحد" in a line read
// from the left it would be drawn at the right end, and once the line is turned it stands at the
// left. The third column is the direction around the mail, the last the side where the sign must
// end up.
test.each([
  [
    'an Arabic cell in an English mail',
    '<table><td>تبدأ العروض اليوم!</td></table>',
    'ltr',
    'left',
  ],
  ['a heading with a Latin brand', '<h2>Souk: تبدأ العروض اليوم!</h2>', 'rtl', 'left'],
  [
    'an English quote in an Arabic mail',
    '<p>شكرا</p><blockquote>Please come!</blockquote>',
    'rtl',
    'right',
  ],
  ['one line of a paragraph', '<p>Dear Layla,<br>موعدنا يوم الأحد!</p>', 'ltr', 'left'],
  ['a line that begins with a name', '<p>شكرا لكم<br>Velkari منتج رائع!</p>', 'ltr', 'left'],
  ['a line of preserved text', '<pre>Hello\nموعدنا يوم الأحد!</pre>', 'ltr', 'left'],
  [
    'a template that says the wrong thing',
    '<div style="direction:ltr">موعدنا يوم الأحد!</div>',
    'rtl',
    'left',
  ],
])('%s ends on its own side', (_, html, dir, side) => {
  const mail = show(html, dir);
  makeReadable(mail);
  expect(endsOn(mail, '!')).toBe(side);
});

// After Arabic letters a hyphen does not join digits, so the groups would run from the right, as
// 4567-123-050. The second case needs its Arabic neighbour, because numbers are kept whole only in
// a mail that reads from the right.
test.each([
  ['the groups of a number', '<td>هاتف: 050-123-4567</td>', '050', '4567'],
  ['a number that stands alone', '<td dir="rtl">+971 4 424</td><td>هاتف</td>', '+', '424'],
])('%s keep their order in Arabic', (_, cells, first, last) => {
  const mail = show(`<table>${cells}</table>`, 'rtl');
  makeReadable(mail);
  expect(leftOf(mail, first)).toBeLessThan(leftOf(mail, last));
});

test('signs that an office program wrote as letters are spelled out', () => {
  const mail = show('<p>A <span style="font-family:Wingdings">à</span> B</p>');
  makeReadable(mail);
  expect(mail.textContent).toBe('A → B');
});

// The full stop ends the sentence and must stay out of the link, while the escaped ampersand is a
// plain one by the time the text is read.
test('a typed address leads there', () => {
  const mail = show('<p>See https://a.example/x?b=1&amp;c=2.</p>');
  makeReadable(mail);
  expect(mail.querySelector('a')?.href).toBe('https://a.example/x?b=1&c=2');
});

// The words "only screen" become "all". Browsers may write that back with or without "all and", so
// the pattern takes both.
test('columns that a mail asks of wide screens stand side by side on paper too', () => {
  const mail = show('<style>@media only screen and (width>9px){td{width:50%}}</style>');
  makeReadable(mail);
  const rule = mail.querySelector('style')?.sheet?.cssRules[0];
  expect(rule?.cssText).toMatch(/^@media (all and )?\(width > 9px\)/);
});

// The markup is compared as a whole, so even an empty style attribute or an unseen direction mark
// would fail here.
test('what is right already stays as it came', () => {
  const html = '<p>Dear Layla,<br>see you on Sunday.</p><ul><li>One</li></ul>';
  const mail = show(html);
  makeReadable(mail);
  expect(mail.innerHTML).toBe(html);
});

// The fill colour falls back to the text colour when none is set, so this one value covers both
// ways to colour letters. A tenth of black over white is still about rgb(230, 230, 230), on which
// white letters would be lost.
test.each([
  ['white on nothing', 'color:#fff', 'rgb(0, 0, 0)'],
  ['white on its own colour', 'color:#fff;background:#17324d', 'rgb(255, 255, 255)'],
  ['black on a dark colour', 'background:#101018', 'rgb(255, 255, 255)'],
  ['white on a gradient', 'color:#fff;background:linear-gradient(#123,#456)', 'rgb(255, 255, 255)'],
  ['a pale footer', 'color:#999', 'rgb(153, 153, 153)'],
  ['white on a trace of grey', 'color:#fff;background:rgba(0,0,0,.1)', 'rgb(0, 0, 0)'],
  ['clear letters whose picture is lost', '-webkit-text-fill-color:transparent', 'rgb(0, 0, 0)'],
])('%s can be read', (_, style, colour) => {
  const mail = show(`<p style="${style}">Sale</p>`);
  makeReadable(mail);
  const text = mail.querySelector('p') ?? mail;
  expect(getComputedStyle(text).webkitTextFillColor).toBe(colour);
});

// Two lines of 14px letters need more than 28px. In the first case a line height of 0 is below
// 0.75 × 14 = 10.5 and becomes normal; in the second the content overflows by more than 10px, so
// the fixed height gives way.
test.each([
  ['a row made for pictures', 'line-height:0'],
  ['a box made for one line', 'height:14px;overflow:hidden'],
])('%s shows each line of its text', (_, style) => {
  const mail = show(`<div style="font-size:14px;${style}">Olive tree<br>AED 450</div>`);
  makeReadable(mail);
  expect(mail.clientHeight).toBeGreaterThan(28);
});

// With an automatic height, a square pixel drawn 300 wide would also be 300 high. Its own shape
// counts only once it is loaded, hence the wait for decode.
test('a gap made of one pixel stays as low as it was drawn', async () => {
  const pixel = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';
  const sheet = '<style>img{height:auto}</style>';
  const mail = show(`${sheet}<img src="${pixel}" width="300" height="20">`);
  const gap = mail.querySelector('img');
  await gap?.decode();
  makeReadable(mail);
  expect(gap?.getBoundingClientRect().height).toBe(20);
});

test.each([
  ['in its style', `width="1008" height="756" style="width:10.5in;height:7.875in"`],
  ['in its attributes', `width="1008" height="756"`],
])('a picture with its size %s keeps its shape in a narrow place', async (_, size) => {
  const pixel = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';
  const sheet = '<style>img{max-width:100%!important;height:auto}</style>';
  const mail = show(`${sheet}<div style="width:320px"><img src="${pixel}" ${size}></div>`);
  const picture = mail.querySelector('img');
  await picture?.decode();
  makeReadable(mail);
  const { width, height } = picture?.getBoundingClientRect() ?? {};
  // Both 1008 by 756 and 10.5 by 7.875 inches are four to three, so a width of 320 leaves 320 ×
  // 756 / 1008 = 240.
  expect([width, height]).toEqual([320, 240]);
});

test.each([
  ['one Latin word', 'a'.repeat(1_000_000)],
  ['one Arabic word', withBreaks('ا'.repeat(1_000_000))],
  ['an Arabic text full of names', `شكرا ${'word;; '.repeat(100_000)}`],
  ['preserved lines', `<pre>${'Dear Layla\nموعدنا يوم الأحد!\n'.repeat(20_000)}</pre>`],
])('a long mail of %s does not take the square of its length', (_, html) => {
  const mail = show(html);
  // The clock starts after the mail is parsed, but the layout that makeReadable asks for is
  // counted.
  const start = performance.now();
  makeReadable(mail);
  // It would then need many minutes; on a busy machine, seconds may be half a minute.
  expect(performance.now() - start).toBeLessThan(60_000);
});

// Each "a😀" takes three code units, two of them for the sign, so a cut at the wrong place would
// split it and the joined text would differ.
test('a mail with an endless word keeps each letter and paragraph', () => {
  const word = 'a😀'.repeat(100_000);
  const mail = show(withParts(`<p>Dear ${word}</p><p>Bye</p>`));
  const paragraphs = [...mail.querySelectorAll('p')].map(({ textContent }) => textContent);
  expect(paragraphs).toEqual([`Dear ${word}`, 'Bye']);
  expect(mail.querySelectorAll('[data-part]').length).toBeGreaterThan(1);
});
