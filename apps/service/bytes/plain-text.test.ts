/*
 * Compares the whole output of plainTextOf exactly, so each space and blank line counts. The rows
 * cover breaks between blocks, raised digits, nested quotes, table cells and hidden elements.
 */
import { expect, test } from 'vitest';
import { plainTextOf } from './plain-text.ts';

// In the last row `&amp;amp;` must end as `&amp;`: unescaping twice would leave a bare `&`.
test.each([
  [
    '<div>Cedar</div><div>Office 4</div><div><br></div><div>Dubai</div>',
    'Cedar\nOffice 4\n\nDubai',
  ],
  ['<p>Hello</p><p>World</p>', 'Hello\n\nWorld'],
  ['<dl><dt>Sofa</dt><dd>12<sup>99</sup></dd></dl>', 'Sofa\n12⁹⁹'],
  [
    'a<br>b<blockquote>c<br>d<blockquote><p>e</p></blockquote></blockquote>f',
    'a\nb\n\n> c\n> d\n>\n> > e\n\nf',
  ],
  [
    '<blockquote>a</blockquote><br><blockquote>b<br></blockquote><blockquote style="display:none">Preview</blockquote>',
    '> a\n\n> b',
  ],
  [
    '<table><tr><td>VAT</td><td>5%</td></tr><tr><td>Total</td><td>9 &euro;</td></tr></table>',
    'VAT 5%\nTotal 9 €',
  ],
  [
    '<style>p{color:red}</style><div style="display:none">Preview</div><img alt="Sale" src="x"> &lt;b&gt; &amp;amp;',
    'Sale <b> &amp;',
  ],
])('%s says %j', (html, text) => {
  expect(plainTextOf(html)).toBe(text);
});
