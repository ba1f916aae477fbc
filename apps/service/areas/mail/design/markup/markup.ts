type Attributes = Record<string, string | number | undefined>;

const ESCAPES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  // Some readers of the HTML take any of these for the end of a tag.
  '>': '&gt;',
  '"': '&quot;',
};

export function escapeMarkup(text: string): string {
  return text.replace(/[&<>"]/g, (character) => ESCAPES[character] ?? character);
}

/** An attribute without a value is left out. */
export function openTag(name: string, attributes: Attributes): string {
  const written = Object.entries(attributes)
    .filter(([, value]) => value !== undefined)
    .map(([key, value]) => ` ${key}="${escapeMarkup(String(value))}"`);
  return `<${name}${written.join('')}>`;
}

export function element(name: string, attributes: Attributes, content: string): string {
  return `${openTag(name, attributes)}${content}</${name}>`;
}

/** Mail programs lay out tables more alike than anything else. */
export function table(attributes: Attributes, rows: string): string {
  const plain = { role: 'presentation', cellpadding: 0, cellspacing: 0, border: 0 };
  return element('table', { ...plain, ...attributes }, rows);
}

/**
 * As wide as its place, up to `width`, also where a phone's mail program drops the rules for phones.
 * A program that knows no `max-width` gets a table of that width around it, which others don't see.
 */
export function tableUpTo(width: number, attributes: Attributes, rows: string): string {
  const [start, end] = table({ width, align: 'center' }, row(element('td', {}, '|'))).split('|');
  const own = table({ ...attributes, width: '100%' }, rows);
  return `<!--[if mso]>${start}<![endif]-->${own}<!--[if mso]>${end}<![endif]-->`;
}

export function row(cells: string): string {
  return `<tr>${cells}</tr>`;
}

/** Declarations without a value are left out. */
export function css(declarations: Record<string, string | number | undefined>): string {
  return Object.entries(declarations)
    .filter(([, value]) => value !== undefined && value !== '')
    .map(([name, value]) => `${name}:${value};`)
    .join('');
}

/** For a value that a member typed: it must not end its declaration and begin another. */
export function cssText(value: string): string {
  return value.replace(/[;{}<>\\]/g, '');
}

export function cssUrl(address: string): string {
  const escaped = address.replace(
    /[\s'"()\\<>;]/g,
    (character) => `%${character.charCodeAt(0).toString(16).padStart(2, '0')}`,
  );
  return `url('${escaped}')`;
}
