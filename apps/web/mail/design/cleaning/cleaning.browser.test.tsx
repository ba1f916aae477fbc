/*
 * Runs the HTML cleaning in a browser, since it depends on real parsing and layout. The display
 * cleaner is tested for what it removes and for what it must leave alone, ForeignHtml for keeping
 * content in its box, and the rich text rules by pairs of input and stored output.
 */
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { sanitizeDisplayHtml } from './display-html.ts';
import { ForeignHtml } from './foreign-html.tsx';
import { normalizeRichText } from './rich-text.ts';

test.each([
  '<img src=x onerror="fail()">',
  '<a href=" JaVaScript:fail()">x</a><a href="java\tscript:fail()">x</a>',
  '<a href="data:text/html,<script>fail()</script>">x</a>',
  '<svg><animate attributeName=href values="javascript:fail()"></svg>',
  '<button formaction="javascript:fail()">x</button>',
  '<noscript><p title="</noscript><img src=x onerror=fail()>"></noscript>',
  '<button popovertarget="fail">x</button><div id="fail" popover>x</div>',
  '<base href="https://evil.example"><meta http-equiv=refresh content="0"><form><input></form>',
  '<math><mtext><table><mglyph><style><img src=x onerror=fail()></style></math>',
])('nothing runs in %s', (html) => {
  const clean = sanitizeDisplayHtml(html);
  // The inputs carry the word "fail" where something would run or be pointed at, so finding it in
  // the output means that a part survived. The case with base, meta and form has no such word,
  // which is why tag names are matched as well.
  expect(clean).not.toMatch(/fail|<(base|meta|form|script|svg)\b/i);
});

test('layout, styles and tags stay', () => {
  const html =
    '<table bgcolor="#fff" cellpadding="0"><tbody><tr><td valign="top" style="padding:4px {{ x }}"><a href="{{ unsubscribe_url }}">Leave</a></td></tr></tbody></table>';
  // The comparison is exact, so attributes and placeholders in braces must come back unchanged.
  // The tbody is written out because the parser would add it anyway.
  expect(sanitizeDisplayHtml(`<style>p{color:red}</style>${html}`)).toBe(html);
});

test('foreign HTML cannot cover the application', async () => {
  const cover = '<a href="https://evil.example" style="position:fixed;inset:0;z-index:9999">x</a>';
  const page = await render(
    <div>
      <ForeignHtml html={`<p>Text</p>${cover}`} />
      <button type="button" style={{ display: 'block', marginTop: 200 }}>
        Save
      </button>
    </div>,
  );
  const button = page.getByRole('button').element();
  const { x, y } = button.getBoundingClientRect();
  // The point lies 4 pixels inside the button's corner. A link that had escaped its box would be
  // the topmost element there and be found instead.
  expect(document.elementFromPoint(x + 4, y + 4)).toBe(button);
});

// Typed input, then what is stored. In the table with a struck price, the first cell's text is
// wrapped in an s element, the second cell gets a space because another stands before it, and the
// row becomes the paragraph.
test.each([
  ['Plain', '<p>Plain</p>'],
  ['One<br>two', '<p>One<br>two</p>'],
  ['a<ul><li>b</li></ul>c', '<p>a</p><ul><li>b</li></ul><p>c</p>'],
  ['1 &lt; 2 &amp; <script>x</script>3', '<p>1 &lt; 2 &amp; 3</p>'],
  ['<span class="x">In <b>bold</b></span>', '<p>In <strong>bold</strong></p>'],
  ['<span style="text-decoration:line-through">€99</span> €79', '<p><s>€99</s> €79</p>'],
  [
    '<table><tr><td style="text-decoration:line-through">€99</td><td>€79</td></tr></table>',
    '<p><s>€99</s> €79</p>',
  ],
  [
    '<div style="text-decoration:line-through"><p>Now <b>€99</b></p></div><div>€79</div>',
    '<p><s>Now </s><strong><s>€99</s></strong></p><p>€79</p>',
  ],
  ['<a href="https://a.example" target="_blank">x</a>', '<p><a href="https://a.example">x</a></p>'],
  ['<a href=" java&#9;script:x">x</a>', '<p><a>x</a></p>'],
  ['a&nbsp;&nbsp;b<p> </p>', '<p>a  b</p>'],
  ['<p>&nbsp;</p>', '<p> </p>'],
  [
    '<b style="font-weight:normal"><p>One</p><p><b>two</b></p></b>',
    '<p>One</p><p><strong>two</strong></p>',
  ],
  [
    '<table><tr><td>Chair</td><td><p>120 €</p></td></tr><tr><td>Table</td><td>340 €</td></tr></table>',
    '<p>Chair 120 €</p><p>Table 340 €</p>',
  ],
  ['One<div>two</div><div><ul><li>x</li></ul></div>', '<p>One</p><p>two</p><ul><li>x</li></ul>'],
])('%s is stored as %s', (typed, stored) => {
  expect(normalizeRichText(typed)).toBe(stored);
});
