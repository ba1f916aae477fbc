/*
 * Checks `renderMail` from the outside, for designs made of blocks and for designs given as code.
 * The helpers build the smallest mail that renders, and each test overrides only what it is about.
 * Between them the tests cover hostile input, the filling of tags, the unsubscribe footer, picture
 * addresses, the cleaning of code and the plain text.
 */
import { expect, test } from 'vitest';
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import { newEmailDocument } from '#rules/mail/design/document-rules.ts';
import { renderMail } from './render-mail.ts';
import type { MailToRender } from './rendering.ts';

/**
 * The line break in the address matters: a later test expects it as a comma.
 */
const company = { name: 'Nakhla', address: '1 Palm St\nRiyadh', footerText: '', poweredBy: true };

/**
 * Without the standard footer, a design holds only the blocks that a test gives it, so counts and
 * whole texts can be compared.
 */
function designOf(...blocks: EmailBlock[]) {
  const document = newEmailDocument({}, { withFooter: false });
  document.sections.push({ id: 's', type: 'section', columns: [{ id: 'c', width: 100, blocks }] });
  return { mode: 'builder', document } as const;
}
/**
 * The mail is transactional unless a test says otherwise, so no unsubscribe footer is added to
 * what it compares.
 */
const render = (mail: Partial<MailToRender>) =>
  renderMail({ design: designOf(), kind: 'transactional', company, values: {}, ...mail });
const code = (html: string) => render({ design: { mode: 'code', html } });

test('nothing in a design becomes a script or leaves its cell', () => {
  // Tries both ways out at once: markup that runs, and closing tags that would end the cell and
  // table around the block.
  const attack = '<img src=x onerror=alert(1)></td></tr></table><td><script>alert(2)</script>';
  const { html } = render({
    design: {
      ...designOf(
        { id: 'h', type: 'heading', level: 1, text: attack },
        { id: 't', type: 'text', html: attack },
        { id: 'x', type: 'html', html: `${attack}<a href="java&#10;script:alert(3)">x</a>` },
        { id: 'b', type: 'button', text: 'x', url: ' JavaScript:alert(4)' },
        { id: 'i', type: 'image', src: 'x" onload="alert(5)', alt: '' },
      ),
      subject: '</title><script>alert(6)</script>',
      preheader: '</div><script>alert(7)</script>',
    },
  });
  // A handler counts only inside a real tag. The words of the attack may still stand in the mail
  // as escaped text, where they do nothing.
  expect(html).not.toMatch(/<script|<[^>]* on\w+="|javascript:/i);
  // Splitting gives one more than the number of tags, which doesn't matter as both sides are
  // counted alike.
  const count = (tag: string) => html.split(tag).length;
  expect(count('<td')).toBe(count('</td'));
  // Catches a row that starts with something other than a cell, and a cell that stands directly in
  // another.
  expect(html.match(/<tr>(?!<td)|<td[^>]*><td/)).toBeNull();
});

test('tags are filled as text, and what nothing fills is told', () => {
  // One tag for each case: a fallback, no value, a value with markup in it, and a name that every
  // object inherits.
  const text = 'Dear {{ first_name | friend }}, {{last_name}} of {{ company }}{{ constructor }}';
  const { html, subject, missing } = render({
    design: {
      ...designOf(
        { id: 't', type: 'text', html: `<p>${text}</p>` },
        { id: 'b', type: 'button', text: 'Go', url: '{{ link }}' },
      ),
      subject: text,
    },
    values: { company: 'A & <b>', link: 'javascript:alert(1)' },
  });
  // The two spaces are where the blank `last_name` stood. A subject isn't HTML, so the value stays
  // as it was given, while the body below has it escaped.
  expect(subject).toBe('Dear friend,  of A & <b>');
  expect(html).toContain('Dear friend,  of A &amp; &lt;b&gt;');
  // The link has a value, but not one that an address may have, so it is replaced and not told as
  // missing.
  expect(html).toContain('href="#"');
  // The same text is in the body and the subject, yet each name is told once, in the order first
  // met.
  expect(missing).toEqual(['last_name', 'constructor']);

  const greeting: EmailBlock = {
    id: 'h',
    type: 'heading',
    level: 1,
    text: 'Hi {{ first_name | default:"there" }}!',
  };
  expect(render({ design: designOf(greeting) }).html).toContain('Hi there!');
  expect(code("Hi {{ first_name|default:'you' }}!").html).toContain('Hi you!');
});

test('what another system would have filled is told, the title aside', () => {
  const { missing } = code(`<html><head><title>*|SUBJECT|*</title></head><body>
    <a href="*|UNSUB|*">Leave</a> %%First Name%% {% if vip %}100%% {{ person['name'] }}
    {{ first_name|default:'friend' }}</body></html>`);
  // The tag with a fallback is absent because it is one of our own. So is "100%%", since a space
  // follows its percent signs and no name.
  expect(missing).toEqual(['*|UNSUB|*', '%%First Name%%', '{% if vip %}', "{{ person['name'] }}"]);
});

test('marketing mail always has a way out, added only where none is', () => {
  const values = { unsubscribe_url: 'https://out.example/1' };
  // Counts how often the address stands in the HTML: the pieces between its places are one more
  // than the places.
  const links = (mail: Partial<MailToRender>) =>
    render({ values, ...mail }).html.split('https://out.example/1').length - 1;
  // A hidden block is not drawn, so its link can't serve as the way out and the footer has to
  // come.
  const hidden = designOf({ id: 'u', type: 'unsubscribe', text: 'Leave', hidden: true });
  const whole = { mode: 'builder', document: newEmailDocument() } as const;
  expect(links({ kind: 'marketing', design: hidden })).toBe(1);
  // Exactly one also shows that a design with its own link gets no second one.
  expect(links({ kind: 'marketing', design: whole })).toBe(1);
  expect(links({ kind: 'marketing', design: { mode: 'code', html: '<p>Hi</p>' } })).toBe(1);
  expect(links({ kind: 'transactional', design: hidden })).toBe(0);
  expect(render({ kind: 'marketing', design: whole }).html).toContain('1 Palm St, Riyadh');
});

test('a mail that leaves the house finds its pictures', () => {
  const picture = { id: 'i', type: 'image', src: '/mail/oasis.jpg', alt: '' } as const;
  const { html } = render({ design: designOf(picture), origin: 'https://velkari.example' });
  // The attributes are matched in their order, so this also holds the picture to the full 600
  // pixels of its column.
  expect(html).toContain('src="https://velkari.example/mail/oasis.jpg" alt="" width="600"');
});

test('code keeps its layout and loses what runs', () => {
  const { html, removed } = code(`<!doctype html><html lang="en"><head><title>Hi</title>
    <style>.a > b{color:red}@media (max-width:600px){.a{width:100%}}</style>
    <meta http-equiv="refresh" content="0;url=https://evil.example"></head>
    <body bgcolor="#fff" onload="alert(1)"><form action="/x"><input></form><base href="//evil">
    <table width="600"><tr><td style="padding:4px {{ x }}" background="https://a.example/p.png">
    <a href="{{ unsubscribe_url }}">Out</a></td></tr></table></body></html>`);
  expect(html).toMatch(/^<!doctype html>\s*<html lang="en">/);
  expect(html).toContain('.a > b{color:red}@media (max-width:600px)');
  expect(html).toContain('background="https://a.example/p.png"');
  expect(html).not.toMatch(/onload|refresh|<form|<input|<base/);
  // Other things are removed from this page too, so the list is only searched for these entries,
  // not compared whole.
  expect(removed).toContainEqual({ what: 'onload', count: 1 });
  expect(removed).toContainEqual({ what: '<form>', count: 1 });
});

// Each pair is the code and the body that must be left. A conditional comment stays even with its
// tags unclosed, but goes entirely when it holds a script. In HTML a comment also ends at "--!>",
// and one that opens with "<!-->" is over at once, so what follows them is live markup and must be
// cleaned as such. In the third pair the comment is only the text of an attribute.
test.each([
  [
    '<!--[if mso]><table><tr><td><![endif]--><p>a</p>',
    '<!--[if mso]><table><tr><td><![endif]--><p>a</p>',
  ],
  ['<!--> <img src=x onerror=alert(1)> --><p>a</p>', '<img src="x" /> --&gt;<p>a</p>'],
  ['<p title="<!--[if mso]>&quot; x=&quot;<![endif]-->">a</p>', '<p title="">a</p>'],
  ['<!--[if mso]><script>alert(1)</script><![endif]--><p>a</p>', '<p>a</p>'],
  ['<!--[if mso]>--!><img src=x onerror=alert(1)><![endif]--><p>a</p>', '<p>a</p>'],
])('comments for one program stay, and hide nothing: %s', (html, kept) => {
  // Code without a body gets a page around it whose body tag has no attributes, so this finds
  // exactly what became of the code.
  const body = code(html).html.match(/<body>([\s\S]*)<\/body>/)?.[1];
  // What stays in the title is left open. It only has to remain within its quotes.
  expect(body?.replace(/<p title="[^"]*">/, '<p title="">').trim()).toBe(kept);
});

test('programs without HTML get the words and addresses', () => {
  // Struck out by its style instead of by a tag, which must give the same tildes as the `s`
  // element.
  const struckOut = '<span style="text-decoration:line-through">€40</span>';
  const { text } = render({
    design: {
      ...designOf(
        { id: 'h', type: 'heading', level: 1, text: 'Hello\nthere' },
        { id: 't', type: 'text', html: '<p>One &amp; two</p><ul><li>Dates</li></ul>' },
        { id: 'p', type: 'text', html: `<s>€15</s> €12<sup>99</sup> ${struckOut}` },
        { id: 'b', type: 'button', text: 'Order', url: 'https://shop.example' },
      ),
      preheader: 'Seen in the inbox',
    },
    company: { ...company, poweredBy: false },
  });
  // The text before the body's first words and the "99" show two more rules: the preheader is left
  // out, and raised digits stay raised, so that €12⁹⁹ isn't read as €1299.
  expect(text).toBe(
    'Hello\nthere\n\nOne & two\n\n• Dates\n\n~€15~ €12⁹⁹ ~€40~\n\nOrder (https://shop.example)',
  );
});
