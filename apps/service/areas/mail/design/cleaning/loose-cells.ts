const TABLE_PARTS = /^(caption|colgroup|col|thead|tbody|tfoot|tr|td|th)$/;

/**
 * Drops rows and cells that stand in no table of their own: inside the cell of a block they would
 * end it, and the rest of the mail would fall out of its layout. Takes clean HTML only.
 */
export function withoutLooseCells(html: string): string {
  let depth = 0;
  return html.replace(/<(\/?)([a-z][a-z0-9]*)[^>]*>/g, (tag, slash: string, name: string) => {
    if (name === 'table') depth += slash ? -1 : 1;
    return depth === 0 && TABLE_PARTS.test(name) ? '' : tag;
  });
}
