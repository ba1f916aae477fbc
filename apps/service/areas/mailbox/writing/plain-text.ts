const ENTITIES: Record<string, string> = {
  amp: '&',
  lt: '<',
  gt: '>',
  quot: '"',
  '#39': "'",
  nbsp: ' ',
};

/** The text part of what the editor wrote. It is shown as text only, so it need not be exact. */
export function plainTextOf(html: string): string {
  return html
    .replace(/<(br|\/p|\/li|\/tr|\/h\d|\/?div|\/?blockquote)\b[^<>]*>/gi, '\n')
    .replace(/<[^<>]*>/g, '')
    .replace(
      /&(#?\w+);/g,
      (written, name: string) => (Object.hasOwn(ENTITIES, name) && ENTITIES[name]) || written,
    )
    .replace(/\n{3,}/g, '\n\n')
    .trim();
}
