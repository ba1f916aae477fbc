import { z } from 'zod';
import type { Identified } from '#service/store/collection.ts';
import type { Place } from '#service/store/query.ts';
import { invalid } from './refusals.ts';

const DEFAULT_LIMIT = 25;
const MAX_LIMIT = 200;

const PageQuery = z.object({
  limit: z.coerce.number().int().min(1).default(DEFAULT_LIMIT),
  cursor: z.string().optional(),
});

/** As it stands in the address, or as a contract's schema has read it. */
export interface AskedPage {
  limit?: string | number | undefined;
  cursor?: string | undefined;
}

export interface CursorPage<Item> {
  items: Item[];
  nextCursor: string | null;
}

/**
 * The page that `limit` and `cursor` ask for: `pageOf(invoices, c.req.query())`. A cursor names
 * the last record given, so records that come or go before it shift nothing.
 */
export function pageOf<Item extends Identified>(
  list: readonly Item[],
  query: AskedPage,
): CursorPage<Item> {
  const { limit, cursor } = PageQuery.parse(query);
  const start = cursor ? startAfter(list, cursor) : 0;
  const end = start + Math.min(limit, MAX_LIMIT);
  const last = end < list.length ? list[end - 1] : undefined;
  const nextCursor = last ? Buffer.from(`${end - 1}:${last.id}`).toString('base64url') : null;
  return { items: list.slice(start, end), nextCursor };
}

/** For lists that the store orders: their cursor is the place of the last record given. */
export function readPlacePage(query: AskedPage): { limit: number; after?: Place } {
  const { limit: asked, cursor } = PageQuery.parse(query);
  const limit = Math.min(asked, MAX_LIMIT);
  if (!cursor) return { limit };
  const text = Buffer.from(cursor, 'base64url').toString();
  const [, position, type, value = ''] = text.match(/^(\d+) (string|number) (.*)$/s) ?? [];
  if (!position) throw foreignCursor();
  return { limit, after: [type === 'number' ? Number(value) : value, Number(position)] };
}

export function placeCursor([value, position]: Place): string {
  return Buffer.from(`${position} ${typeof value} ${value}`).toString('base64url');
}

function foreignCursor() {
  return invalid('cursor: not one that this service gave out');
}

function startAfter(list: readonly Identified[], cursor: string): number {
  const text = Buffer.from(cursor, 'base64url').toString();
  const [, formerIndex, id] = text.match(/^(\d+):(.+)$/) ?? [];
  if (!formerIndex) throw foreignCursor();
  const index = list.findIndex((item) => item.id === id);
  // When that record has left the list, its successor has moved up into its place.
  return index >= 0 ? index + 1 : Number(formerIndex);
}
