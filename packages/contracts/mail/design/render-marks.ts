// What rendered mail carries so that the page can read it back into a design. Changing anything
// here turns the blocks of designs that are open in code mode into plain HTML.

/** The table whose rows are the sections. Its colour and `max-width` are the design's. */
export const CONTAINER_CLASS = 'vk-container';

/** The line beside the container. */
export const POWERED_BY_CLASS = 'vk-powered-by';

/** Followed by the id of a section, on its cell, or of a block, on the cell of its content. */
export const MARK_PREFIX = 'vk-m-';

/** Every cell that is a column, so that a phone can stack them. */
export const COLUMN_CLASS = 'vk-col';

/** What a text block's elements carry, given the style of the `div` around them. */
export function textStyles(own: string): Record<'p' | 'li' | 'ul' | 'ol' | 'a', string> {
  const list = 'margin:0 0 12px;padding-inline-start:24px;';
  return {
    p: `margin:0 0 12px;${own}`,
    li: `margin:0 0 6px;${own}`,
    ul: list,
    ol: list,
    a: 'color:inherit;text-decoration:underline;',
  };
}
