/*
 * Feeds mail HTML to sanitizeMailHtml and compares the returned string exactly, so the order of
 * attributes, leftover spaces and the tbody that the parser adds all count. It needs a real DOM,
 * since the hooks under test look at parsed styles and at HTMLElement.
 */
import { expect, test } from 'vitest';
import { sanitizeMailHtml } from './sanitize-mail-html.ts';

// Each pair is input, then output. The two images with an svg data source and a cid source give an
// empty string: neither source matches the kept values, and an image left without src is removed.
test.each([
  ['<a href="javascript:alert(1)">x</a>', '<a>x</a>'],
  [
    '<a href=" HTTPS://a.example ">x</a>',
    '<a href="HTTPS://a.example" target="_blank" rel="noopener noreferrer">x</a>',
  ],
  ['<img src="data:image/svg+xml;base64,AA"><img src="cid:1">', ''],
  [
    '<img name="body" src="http://a.example/p" onerror="x()">y',
    '<img src="http://a.example/p" alt="">y',
  ],
  [
    '<p style="color:red" dir="RTL" onclick="x()">a</p><p dir="rtl">b</p>',
    '<p>a</p><p dir="rtl">b</p>',
  ],
  ['<font>a</font><script>b</script><style>c</style><!--d-->e', 'ae'],
  [
    '<strike>9</strike> <del>8</del> <span style="text-decoration:line-through">7</span> 6<sup>50</sup>',
    '<s>9</s> <s>8</s> <span><s>7</s></span> 6<sup>50</sup>',
  ],
  [
    '<style>.x{text-decoration:line-through}</style><table><tr><td class="x">9</td><td>8</td></tr></table>',
    '<table><tbody><tr><td><s>9</s></td><td>8</td></tr></tbody></table>',
  ],
  [
    '<ul style="text-decoration:line-through"><li>9</li></ul><b style="font-weight:normal"><i>8</i></b>',
    '<ul><li><s>9</s></li></ul><i>8</i>',
  ],
  ['<form style="text-decoration:line-through"><input name="childNodes"></form>a', 'a'],
  [
    '<dl><dt>Sofa</dt><dd>9</dd></dl><table><tr style="display:none"><td>Cost</td></tr></table><font style="display:none">a</font>',
    '<div><div>Sofa</div><div>9</div></div><table><tbody></tbody></table>',
  ],
  ['<ol start="3" type="a"><li>x</li></ol>', '<ol start="3" type="a"><li>x</li></ol>'],
  ['<form><input name="tagName">a</form><svg><a>b</a></svg>c', 'c'],
])('%s becomes %j', (html, cleaned) => {
  // Strings are compared, not trees, so a harmless change in how the output is written fails here
  // too.
  expect(sanitizeMailHtml(html)).toBe(cleaned);
});
