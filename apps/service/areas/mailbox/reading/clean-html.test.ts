/*
 * Tests the HTML cleaner from two sides: nothing that runs or fetches may come through, while
 * colours, lists, picture texts and theme rules have to survive. A last group limits the time that
 * long, repetitive styles may take. The tests share a helper that withholds every picture, so a
 * `src` left in the markup is a failure.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { HOSTILE_MAIL } from '#service/areas/mailbox/sample/mail-markup.ts';
import { cleanHtml } from './clean-html.ts';

const MAILS = join(import.meta.dirname, 'mails');
/**
 * Each HTML file in the folder becomes a case of its own, so a further mail is covered by adding
 * it there.
 */
const files = readdirSync(MAILS).filter((file) => file.endsWith('.html'));

const clean = (html: string) => cleanHtml(html, () => undefined);

/**
 * Matches a sheet only when no `<` stands in it. One that held markup would stay in the text and
 * be checked against `RUNNING`.
 */
const SHEETS = /<style>[^<]*<\/style>/g;
/** A link may stand there, since it waits to be pressed. */
const RUNNING =
  /<(?:script|iframe|object|embed|link|meta|base|form|input|svg|img|video)|\s(?:on\w+|src|srcset|background)=/i;
/**
 * Checked on the whole result, sheets included.
 */
const FETCHING = /url\(|@import|image-set/i;

// Some cases turn into an address only later. Cutting `url(x)` out of `ururl(x)l(` leaves `url(`,
// so what remains has to be checked again. `u\72l(` is `url(` to a browser, as 72 is the
// hexadecimal code of the letter r.
test.each([
  ...files.map((file) => [file, readFileSync(join(MAILS, file), 'utf8')]),
  ['a hostile mail', HOSTILE_MAIL],
  ['a sheet that forms its own end', '<style>a{}</stourl(x)yle><img src=x onerror=a()></style>b'],
  ['an address inside an address', '<p style="background:ururl(x)l(https://spy.example)">b</p>'],
  ['an escaped word', '<style>p{background:u\\72l(https://spy.example)}</style>b'],
  ['a sheet in a string', '<style>@import "https://spy.example/{";</style>b'],
  ['an image set', '<p style="background:image-set(\'https://spy.example\' 1x)">b</p>'],
  [
    'unfinished tags',
    '<xmp><script>a()</script></xmp><a href="java&#10;script:a()">b</a><img src=x onerror=a()',
  ],
])('%s reaches nobody', (_, html) => {
  expect(clean(html).replace(SHEETS, '')).not.toMatch(RUNNING);
  expect(clean(html)).not.toMatch(FETCHING);
  expect(clean(html)).not.toContain('spy.example');
});

// Only the given piece has to appear, so the markup around it may change. `max-width:0` switches
// the dark rules off, as no visible page is that narrow, and `min-width:0` holds for every page.
test.each([
  [
    '<body bgcolor="#101018" text="#fff" dir="rtl">a</body>',
    'style="background-color:#101018;color:#fff;"',
  ],
  ['<p style="background:#17324d url(https://a.example/b.png)">a</p>', 'background:#17324d'],
  [
    '<p style="background:linear-gradient(#123,#456),url(b.png) center">a</p>',
    'background:linear-gradient(#123,#456) center',
  ],
  [
    '<p style="background:url(b.png), linear-gradient(#123,#456)">a</p>',
    'background: linear-gradient(#123,#456)',
  ],
  ['<input type="checkbox" checked>Floor <input type="checkbox">Walls', '☑ </span>Floor <span>☐ '],
  [
    '<a href="https://a.example"><img src="https://a.example/b.png" alt="50% off"></a>',
    '50% off</span></a>',
  ],
  [
    '<del>€ 2</del><strike>€ 1</strike><ins>€ 3</ins>',
    '<del>€ 2</del><strike>€ 1</strike><ins>€ 3</ins>',
  ],
  ['<ol start="3" type="a"><li value="5">a</li></ol>', '<ol start="3" type="a"><li value="5">'],
  [
    '<style>.a{color:#fff;background:#123}</style><b class="a">a</b>',
    '<style>.a{color:#fff;background:#123}</style><b class="a">',
  ],
  [
    '<style>@media (prefers-color-scheme: dark){p{color:#fff}}</style>',
    '@media (max-width:0){p{color:#fff}}',
  ],
  [
    '<style>@media (prefers-color-scheme: light){p{color:#000}}</style>',
    '@media (min-width:0){p{color:#000}}',
  ],
  ['<style>h1{text-indent:-9999px;color:red}</style>', 'h1{color:red}'],
  ['<img src="https://a.example/b.png" class="only-dark" alt="Orbit">', 'class="only-dark"'],
  [
    '<style>@import url(a.css);@media print{p{color:red}}</style>',
    '<style>@media print{p{color:red}}</style>',
  ],
  ['<a href="https://a.example"><button>Pay</button></a>', '<span>Pay</span>'],
])('%s keeps what it means', (html, kept) => {
  expect(clean(html)).toContain(kept);
});

// `url(` repeated 300,000 times makes 1.2 million characters of openings without an end. A pattern
// that searched to the end anew from each one would take time that grows with the square of the
// length.
test.each(['url(', '/*/', 'url(" ', ', '])(
  'a style of a million "%s" is clean within seconds',
  (piece) => {
    const start = performance.now();
    clean(`<style>p{background:${piece.repeat(300_000)}</style>b`);
    expect(performance.now() - start).toBeLessThan(10_000);
  },
);
