import { textToHtml } from '#mailbox/kit/text-rules.ts';

const SANITIZER_ALLOWED_ELEMENTS = new Set(
  'a b strong i em u s br p div span ul ol li blockquote pre code h1 h2 h3 h4 table thead tbody tr td th hr img'.split(
    ' ',
  ),
);
const SANITIZER_DROPPED_ELEMENTS = new Set(
  'script style iframe object embed template noscript svg math head title meta link form input button textarea select'.split(
    ' ',
  ),
);
const LINK_SCHEMES = /^(https?|mailto):/i;
const IMAGE_SOURCES = /^(https?:|data:image\/(png|gif|jpe?g|webp);)/i;

/** For HTML that enters an editor. Nothing is copied: what is allowed is built anew. */
export function sanitizeMailHtml(html: string): string {
  if (typeof DOMParser === 'undefined') return textToHtml(html.replace(/<[^>]*>/g, ''));
  const parsed = new DOMParser().parseFromString(`<body>${html}</body>`, 'text/html');
  // A document without a window loads no picture.
  const result = document.implementation.createHTMLDocument('').createElement('div');
  // Not `parsed.body`, which a picture named "body" would stand in for.
  const body = Document.prototype.querySelector.call(parsed, 'body');
  if (body) rebuildChildren(body, result);
  return result.innerHTML;
}

function rebuildChildren(source: Node, parent: Element): void {
  for (const node of source.childNodes) {
    if (node instanceof Text) parent.append(node.data);
    // A form's fields can stand in for its properties, so it is not even asked for its name.
    else if (node instanceof Element && !(node instanceof HTMLFormElement)) rebuild(node, parent);
  }
}

function rebuild(source: Element, parent: Element): void {
  const name = source.tagName.toLowerCase();
  if (SANITIZER_DROPPED_ELEMENTS.has(name)) return;
  if (!SANITIZER_ALLOWED_ELEMENTS.has(name)) {
    rebuildChildren(source, parent);
    return;
  }
  const attributes = keptAttributes(name, source);
  if (!attributes) return;
  const element = parent.ownerDocument.createElement(name);
  for (const [key, value] of Object.entries(attributes)) element.setAttribute(key, value);
  const dir = source.getAttribute('dir');
  if (dir === 'rtl' || dir === 'ltr' || dir === 'auto') element.setAttribute('dir', dir);
  rebuildChildren(source, element);
  parent.append(element);
}

/** Null where the element itself must go. */
function keptAttributes(name: string, source: Element): Record<string, string> | null {
  const read = (attribute: string) => source.getAttribute(attribute) ?? '';
  const [href, src] = [read('href').trim(), read('src').trim()];
  if (name === 'img') return IMAGE_SOURCES.test(src) ? { src, alt: read('alt') } : null;
  const isLink = name === 'a' && LINK_SCHEMES.test(href);
  return isLink ? { href, target: '_blank', rel: 'noopener noreferrer' } : {};
}
