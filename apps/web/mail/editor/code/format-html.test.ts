/*
 * Compares the output of `formatHtml` with the exact lines expected for small pieces of HTML.
 */
import { expect, test } from 'vitest';
import { formatHtml } from './format-html.ts';

// The cases cover nesting, style text that keeps its own line breaks, closing tags with nothing
// open, blanks between inline elements, void elements and a comment with a tag inside.
test.each([
  {
    html: '<table><tr><td>Word</td><td><p>A <b>bold</b> word</p></td></tr></table>',
    lines: [
      '<table>',
      '  <tr>',
      '    <td>Word</td>',
      '    <td>',
      '      <p>A <b>bold</b> word</p>',
      '    </td>',
      '  </tr>',
      '</table>',
    ],
  },
  {
    html: '<style>a > b {\n  color: red }</style><p>x</p>',
    lines: ['<style>', 'a > b {', '  color: red }', '</style>', '<p>x</p>'],
  },
  { html: '</div></div><p>x</p>', lines: ['</div>', '</div>', '<p>x</p>'] },
  { html: '<p><a>One</a>  <a>two</a>\n</p>', lines: ['<p><a>One</a> <a>two</a> </p>'] },
  {
    html: '<p>A <font color="red">red</font> <del>x</del>y</p>',
    lines: ['<p>A <font color="red">red</font> <del>x</del>y</p>'],
  },
  {
    html: '<td>a<br>b<img src="x">&nbsp;</td>',
    lines: ['<td>a', '  <br>b', '  <img src="x">&nbsp;', '</td>'],
  },
  { html: '<!-- a <b> --><hr/><i>x', lines: ['<!-- a <b> -->', '<hr/><i>x'] },
])('$html is laid out', ({ html, lines }) => {
  // The text is compared as a whole, so a line break after the last line would fail too.
  expect(formatHtml(html)).toBe(lines.join('\n'));
});
