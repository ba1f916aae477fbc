/** The answer of every list. `total` comes where the page shows a count. */
export interface MailList<Item> {
  items: Item[];
  nextCursor?: string | null;
  total?: number;
}
