import { schemeOf } from '#rules/mail/design/address-rules.ts';

const RENAMED: Record<string, string> = {
  b: 'strong',
  i: 'em',
  ins: 'u',
  strike: 's',
  del: 's',
  h1: 'p',
  h2: 'p',
  h3: 'p',
  h4: 'p',
  h5: 'p',
  h6: 'p',
};
const ALLOWED = new Set('p ul ol li br a strong em u s sub sup'.split(' '));
const BLOCKS = 'p,ul,ol';
const MARKS = 'b,i,strong,em,u,ins,s,strike,del,sub,sup';

/** What was typed or pasted, as a text block stores it: paragraphs and lists, nearly bare. */
export function normalizeRichText(html: string): string {
  const parsed = new DOMParser().parseFromString(`<div>${html}</div>`, 'text/html');
  // A picture or form named "body" could stand in for the property.
  const wrapper = Document.prototype.querySelector.call(parsed, 'body > div');
  if (!wrapper) return '';
  markStruckOut(wrapper);
  // From the last to the first, so that an element comes after all that it holds.
  for (const element of [...wrapper.querySelectorAll('*')].reverse()) simplify(element);
  return gatherParagraphs(wrapper)
    .replace(/<p>\s*<\/p>/g, '')
    .replaceAll('&nbsp;', ' ');
}

/** Many programs say it by a style, which goes. An old price would then pass for the new one. */
function markStruckOut(wrapper: Element): void {
  const struckOut = '[style*="line-through"]';
  for (const element of wrapper.querySelectorAll(`${struckOut}, ${struckOut} *`)) {
    if (element.closest('s,strike,del')) continue;
    for (const node of [...element.childNodes]) {
      if (!(node instanceof Text && node.data.trim())) continue;
      const words = element.ownerDocument.createElement('s');
      node.replaceWith(words);
      words.append(node);
    }
  }
}

function simplify(element: Element): void {
  const name = element.localName;
  // Some programs wrap all that is copied in a mark that means nothing.
  if (element.matches(MARKS) && element.querySelector(BLOCKS)) {
    element.replaceWith(...element.childNodes);
    return;
  }
  if (name === 'td' || name === 'th') {
    const [only, another] = element.querySelectorAll(BLOCKS);
    if (only?.localName === 'p' && !another) only.replaceWith(...only.childNodes);
    element.replaceWith(element.previousElementSibling ? ' ' : '', ...element.childNodes);
    return;
  }
  // An editor begins each new line with a `div`, and a table with a row.
  const isLine = (name === 'div' || name === 'tr') && !element.querySelector(BLOCKS);
  const renamed = isLine ? 'p' : RENAMED[name];
  if (renamed) {
    const replacement = element.ownerDocument.createElement(renamed);
    replacement.append(...element.childNodes);
    element.replaceWith(replacement);
  } else if (!ALLOWED.has(name)) {
    const keepsText = !['script', 'style', 'template', 'noscript'].includes(name);
    element.replaceWith(...(keepsText ? element.childNodes : []));
  } else
    for (const attribute of [...element.attributes]) {
      const isLink = name === 'a' && attribute.name === 'href';
      if (!isLink || schemeOf(attribute.value) === 'javascript')
        element.removeAttribute(attribute.name);
    }
}

function gatherParagraphs(wrapper: Element): string {
  const written: string[] = [];
  let run = '';
  const close = () => {
    if (run.trim()) written.push(`<p>${run}</p>`);
    run = '';
  };
  for (const node of wrapper.childNodes) {
    if (node instanceof Element && node.matches(BLOCKS)) {
      close();
      written.push(node.outerHTML);
    } else if (node instanceof Element) run += node.outerHTML;
    else if (node instanceof Text) run += htmlOf(node);
  }
  close();
  return written.join('');
}

function htmlOf(text: Text): string {
  const holder = text.ownerDocument.createElement('div');
  holder.textContent = text.data;
  return holder.innerHTML;
}
