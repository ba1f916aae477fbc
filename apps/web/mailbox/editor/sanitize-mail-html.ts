import createPurifier from 'dompurify';

const ALLOWED =
  'a b strong i em u s br p div span ul ol li blockquote pre code h1 h2 h3 h4 table thead tbody tr td th hr img'.split(
    ' ',
  );
/** They go with their content; of any other element, the content stays. */
const DROPPED =
  'script style iframe object embed template noscript svg math head title meta link form input button textarea select'.split(
    ' ',
  );
const KEPT_VALUES: Record<string, RegExp> = {
  'A href': /^(https?|mailto):/i,
  'IMG src': /^(https?:|data:image\/(png|gif|jpe?g|webp);)/i,
  'IMG alt': /^/,
  // Without these, the third point would be the first, and a sum stand below another heading.
  'OL start': /^\d+$/,
  'OL type': /^[1ai]$/i,
  'TD colspan': /^\d+$/,
  'TD rowspan': /^\d+$/,
  'TH colspan': /^\d+$/,
  'TH rowspan': /^\d+$/,
};
const DIRECTIONS = /^(rtl|ltr|auto)$/;

// Its own, since hooks hold for all that a purifier cleans.
const purifier = createPurifier();
/** Programs strike out in three ways, and an old price may not look like the new one. */
purifier.addHook('beforeSanitizeElements', (node) => {
  if (!(node instanceof HTMLElement) || node.tagName === 'S') return;
  const isStruckOut =
    /^(?:DEL|STRIKE)$/.test(node.tagName) || /line-through/.test(node.style.textDecoration);
  if (!isStruckOut) return;
  const struck = node.ownerDocument.createElement('s');
  struck.append(...node.childNodes);
  node.append(struck);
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

/** For HTML that enters an editor. */
export function sanitizeMailHtml(html: string): string {
  return purifier.sanitize(html, {
    ALLOWED_TAGS: ALLOWED,
    ALLOWED_ATTR: ['href', 'src', 'alt', 'dir', 'start', 'type', 'colspan', 'rowspan'],
    FORBID_CONTENTS: DROPPED,
  });
}
