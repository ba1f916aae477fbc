import createPurifier from 'dompurify';

const ALLOWED =
  'a b strong i em u s sub sup br p div span ul ol li blockquote pre code h1 h2 h3 h4 table thead tbody tr td th hr img'.split(
    ' ',
  );
/** Not allowed either, but what they say keeps a line of its own. */
const LINES =
  /^(?:ADDRESS|ARTICLE|ASIDE|CENTER|D[DLT]|DETAILS|FIGCAPTION|FIGURE|FOOTER|H[56]|HEADER|MAIN|NAV|SECTION|SUMMARY)$/;
/** They go with their content; of any other element, the content stays. */
const DROPPED =
  'script style iframe object embed template noscript svg math head title meta link form input button textarea select'.split(
    ' ',
  );
const KEPT_VALUES: Record<string, RegExp> = {
  'A href': /^(https?|mailto):/i,
  'IMG src': /^(https?:|data:image\/(png|gif|jpe?g|webp);)/i,
  'IMG alt': /^/,
  'BLOCKQUOTE type': /^cite$/,
  // Without these, the third point would be the first, and a sum stand below another heading.
  'OL start': /^\d+$/,
  'OL type': /^[1ai]$/i,
  'TABLE cellpadding': /^[1-9]\d?$/,
  'TD colspan': /^\d+$/,
  'TD rowspan': /^\d+$/,
  'TH colspan': /^\d+$/,
  'TH rowspan': /^\d+$/,
};
const STRUCK_OUT_CLASS = /\.([\w-]+)\s*\{[^{}]*text-decoration:[^;{}]*line-through/g;
const DIRECTIONS = /^(rtl|ltr|auto)$/;

// Its own, since hooks hold for all that a purifier cleans.
const purifier = createPurifier();
purifier.addHook('beforeSanitizeElements', (node) => {
  // The fields of a form stand in for its own properties.
  if (!(node instanceof HTMLElement) || node.tagName === 'FORM') return;
  const { tagName, style } = node;
  if (tagName === 'BODY') {
    dropHidden(node);
    strikeOutByClass(node.ownerDocument);
  }
  // Some put all that is copied into one, which only names it.
  if (tagName === 'B' && style.fontWeight === 'normal') node.replaceWith(...node.childNodes);
  if (LINES.test(tagName)) wrapContent(node, 'div');
  // Programs strike out in many ways, and an old price may not look like the new one.
  if (!/^(?:DEL|STRIKE)$/.test(tagName) && !/line-through/.test(style.textDecorationLine)) return;
  // No text stands between a table and its cells.
  if (/^(?:TABLE|THEAD|TBODY|TR|UL|OL)$/.test(tagName)) strikeOut(node.children);
  else if (tagName !== 'S') wrapContent(node, 's');
});
purifier.addHook('uponSanitizeAttribute', ({ tagName }, attribute) => {
  const { attrName, attrValue } = attribute;
  const kept = attrName === 'dir' ? DIRECTIONS : KEPT_VALUES[`${tagName} ${attrName}`];
  attribute.keepAttr = !!kept?.test(attrValue);
});
purifier.addHook('afterSanitizeAttributes', (element) => {
  if (element.tagName === 'IMG' && !element.hasAttribute('src')) element.remove();
  else if (element.tagName === 'IMG')
    element.setAttribute('alt', element.getAttribute('alt') ?? '');
  if (!element.hasAttribute('href')) return;
  element.setAttribute('target', '_blank');
  element.setAttribute('rel', 'noopener noreferrer');
});

function wrapContent(element: HTMLElement, tagName: 'div' | 's'): void {
  const wrapper = element.ownerDocument.createElement(tagName);
  wrapper.append(...element.childNodes);
  element.append(wrapper);
}

function strikeOut(elements: Iterable<Element>): void {
  for (const element of elements) element.setAttribute('style', 'text-decoration:line-through');
}

/** Spreadsheets copy the rows that they hide, too. */
function dropHidden(body: HTMLElement): void {
  for (const element of body.querySelectorAll<HTMLElement>('[style*=display]:not(form)'))
    if (element.style.display === 'none') element.remove();
}

/** As spreadsheets do with whole cells. */
function strikeOutByClass(page: Document): void {
  for (const { textContent } of page.querySelectorAll('style'))
    for (const [, name = ''] of textContent.matchAll(STRUCK_OUT_CLASS))
      strikeOut(page.getElementsByClassName(name));
}

/** For HTML that enters an editor. */
export function sanitizeMailHtml(html: string): string {
  return purifier.sanitize(html, {
    ALLOWED_TAGS: ALLOWED,
    ALLOWED_ATTR: 'href src alt dir start type cellpadding colspan rowspan'.split(' '),
    FORBID_CONTENTS: DROPPED,
  });
}
