/*
 * Tests the rich text of messages from both ends: how a body is drawn or made plain, and how the
 * marker buttons change a field. Most cases are rows of a table with the input and the exact
 * result. Drawing is checked on static markup, stripped of the attributes that would only be
 * noise.
 */
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test, vi } from 'vitest';
import { richTextToPlain } from '#rules/communications/rich-text/parse-rich-text.ts';
import { ChatRichText, isJumboEmoji } from './chat-rich-text.tsx';
import { toggleBlockMarker, toggleInlineMarker } from './markers.ts';

/**
 * One name begins with the other, and the shorter stands first, so the cases show that the longer
 * match wins.
 */
const PEOPLE = [
  { userId: 'short', name: 'Omar' },
  { userId: 'me', name: 'Omar Haddad' },
];

/** Without the attributes that are always the same, and without a lone paragraph's tags. */
function drawn(text: string): string {
  // The component uses no hooks and can be called as a plain function.
  return renderToStaticMarkup(ChatRichText({ text, mentions: PEOPLE, selfId: 'me' }))
    .replace(/ (class|dir|target|rel)="[^"]*"|<\/?div[^>]*>/g, '')
    .replace(/^<p>([^\n]*)<\/p>$/, (all, inner) => (inner.includes('<p>') ? all : inner));
}

test.each([
  ['*a* **b** _c_ ~d~ ~~e~~', '<strong>a</strong> <strong>b</strong> <em>c</em> <s>d</s> <s>e</s>'],
  ['*a _b_ `_c_`*', '<strong>a <em>b</em> <code>_c_</code></strong>'],
  ['__a__ 2*3*4 snake_case_name 𝒜*b* *a *', '__a__ 2*3*4 snake_case_name 𝒜*b* *a *'],
  ['(see http://a.test/x).', '(see <a href="http://a.test/x">http://a.test/x</a>).'],
  ['http://a.test/x_(y)', '<a href="http://a.test/x_(y)">http://a.test/x_(y)</a>'],
  ['WWW.a.test، ثم', '<a href="https://www.a.test/">WWW.a.test</a>، ثم'],
  ['http:// www. ahttp://a.test http://../', 'http:// www. ahttp://a.test http://../'],
  ['رقمي 050 123 4567', 'رقمي <bdi style="display:inline-block">050 123 4567</bdi>'],
  ['javascript:alert(1) <img src=x>', 'javascript:alert(1) &lt;img src=x&gt;'],
  [
    'http://a.test/\u202egpj',
    '<a href="http://a.test/%E2%80%AEgpj">http://a.test/%E2%80%AEgpj</a>',
  ],
  ['@HERE @allow @everyone', '<span data-broadcast="true">@HERE</span> @allow @everyone'],
  [
    '@omar haddad, @Omar @Ines',
    '<span data-self="true">@omar haddad</span>, <span>@Omar</span> @Ines',
  ],
  ['a\r\nb\n \nc', '<p>a<br/>b</p><p>c</p>'],
  ['a\n```js\n *b*\n\nc```  \nd', '<p>a</p><pre><code>js\n *b*\n\nc</code></pre><p>d</p>'],
  ['```a```\n```b``` c', '<pre><code>a</code></pre><p><code>b</code> c</p>'],
  ['```\n- a', '<p>```</p><ul><li>a</li></ul>'],
  ['1. a\n3. b\n\n05. c', '<ol><li>a</li><li>b</li></ol><ol start="5"><li>c</li></ol>'],
  ['> a\n>\n>b\n - c', '<blockquote>a<br/></blockquote><p>&gt;b<br/> - c</p>'],
])('%j is drawn', (text, markup) => {
  expect(drawn(text)).toBe(markup);
});

test('the words of a group call are its link, and hide no address from elsewhere', () => {
  vi.stubGlobal('location', { origin: 'https://a.test' });
  // Begins with the host, so that putting 'not-' before it gives an address from elsewhere.
  const path = 'a.test/app/us/meetings?meeting=7';
  expect(drawn(`📞 Join the call: https://${path}`)).toBe(
    `<a href="https://${path}">📞 Join the call</a>`,
  );
  expect(richTextToPlain(`📞 Join the call: https://${path}`)).toBe('📞 Join the call');
  // The address itself must be the visible text here, not the words before it.
  expect(drawn(`📞 Join the call: https://not-${path}`)).toContain(`>https://not-${path}</a>`);
});

test('the plain form drops markers and counts on', () => {
  // The second number is counted on from the first, so the 9 comes out as 5.
  expect(richTextToPlain('> *a*\n\n* `b`\n4. c\n9. d')).toBe('a\n• b\n4. c\n5. d');
});

// The bare '1' is made of allowed characters only and fails because no emoji sign is in it; with
// the keycap characters after it, it passes.
test.each([
  ['👍🏽', true],
  ['🇮🇶 🇩🇪', true],
  ['1\ufe0f\u20e3', true],
  ['👍 ok', false],
  ['👍👍👍👍', false],
  ['1', false],
  [' ', false],
])('%s is large: %s', (text, isLarge) => {
  expect(isJumboEmoji(text)).toBe(isLarge);
});

// Square brackets mark the selection before and after; '[]' is a caret.
test.each([
  ['*', 'a[  b ]c', 'a  *[b]* c'],
  ['*', '*[b]*', '[b]'],
  ['*', '[*b*]', '[b]'],
  ['_', 'a[ ]b', 'a_[]_b'],
  ['- ', '[a\n\nb\n]c', '[- a\n\n- b]\nc'],
  ['- ', '[- a\n\n- b]', '[a\n\nb]'],
  ['> ', '[]\na', '> []\na'],
  ['> ', 'x\n>[] a', 'x\n[]a'],
  ['```', 'a[b]c', 'a\n```\n[b]\n```\nc'],
  ['```', '[```\nb\n```]', '[b]'],
])('toggling %j on %j', (marker, selected, expected) => {
  // Inline markers are the single characters; the list, quote and fence markers are all longer.
  const toggle = marker.length === 1 ? toggleInlineMarker : toggleBlockMarker;
  // The field's text is the row without its brackets.
  const text = selected.replace(/[[\]]/g, '');
  const { value, start, end } = toggle(
    text,
    selected.indexOf('['),
    selected.indexOf(']') - 1,
    marker,
  );
  // The brackets are put back at the new selection, so text and selection are compared in one
  // string.
  expect(`${value.slice(0, start)}[${value.slice(start, end)}]${value.slice(end)}`).toBe(expected);
});
