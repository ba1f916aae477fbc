import {
  type AskedPage,
  type CursorPage,
  placeCursor,
  readPlacePage,
} from '#service/frame/cursor-pages.ts';
import { notFound } from '#service/frame/refusals.ts';
import type { Query, Range, Value } from './query.ts';
import type { Shelf, Store } from './store.ts';

export interface Identified {
  id: string;
}

/** What to look for in the plain fields of a record: a value, or a range of values. */
export type Conditions<Item> = {
  [Field in keyof Item]?:
    | Extract<Item[Field], Value>
    | Range<Item[Field] extends number | null | undefined ? number : string>
    | undefined;
};

type FieldsHolding<Item, Kind> = keyof {
  [Field in keyof Item as Item[Field] extends Kind ? Field : never]: true;
} &
  string;

interface Order<Item> {
  /** Records with the same value follow in the order in which they were first saved. */
  orderBy: FieldsHolding<Item, string | number>;
  descending?: boolean;
}

interface CollectionOptions<Item> {
  /** Each names the fields that are looked for by value, and last the one that gives the order. */
  indexes?: readonly (readonly (keyof Item & string)[])[];
}

/** Records of one kind. Every read gives a fresh copy: a change counts only once it is saved. */
export class Collection<Item extends Identified> {
  readonly #store: Store;
  readonly #shelf: Shelf;

  constructor(store: Store, shelf: Shelf, { indexes = [] }: CollectionOptions<Item> = {}) {
    this.#store = store;
    this.#shelf = shelf;
    for (const fields of indexes) store.ensureIndex(shelf[0], fields);
  }

  find(id: string): Item | undefined {
    const json = this.#store.read(this.#shelf, id);
    return json === undefined ? undefined : JSON.parse(json);
  }

  /** Refuses the request with NOT_FOUND when there is no such record. */
  get(id: string): Item {
    const item = this.find(id);
    if (!item) throw notFound();
    return item;
  }

  /** In the order in which they were first saved. */
  all(): Item[] {
    return this.where({});
  }

  /** Fields left undefined are no condition, so optional filters can be passed as they come. */
  where(fields: Conditions<Item>, options: Partial<Order<Item>> & { limit?: number } = {}): Item[] {
    const rows = this.#store.readAll(this.#shelf, { ...options, fields: untyped(fields) });
    return rows.map(({ json }) => JSON.parse(json));
  }

  count(fields: Conditions<Item> = {}): number {
    return this.#store.count(this.#shelf, untyped(fields));
  }

  /** Like `pageOf`, but reads no more than the page that `limit` and `cursor` ask for. */
  page(fields: Conditions<Item>, order: Order<Item>, query: AskedPage): CursorPage<Item> {
    const { limit, after } = readPlacePage(query);
    const oneMore = { ...order, fields: untyped(fields), after, limit: limit + 1 };
    const rows = this.#store.readAll(this.#shelf, oneMore);
    const items = rows.slice(0, limit).map(({ json }) => JSON.parse(json));
    const last = rows.length > limit ? rows[limit - 1] : undefined;
    const nextCursor = last ? placeCursor([items.at(-1)[order.orderBy], last.position]) : null;
    return { items, nextCursor };
  }

  save(item: Item): Item {
    this.#store.write(this.#shelf, item.id, JSON.stringify(item));
    return item;
  }

  update(id: string, changes: Partial<Item>): Item {
    return this.save({ ...this.get(id), ...changes, id });
  }

  remove(id: string): void {
    this.#store.delete(this.#shelf, id);
  }
}

function untyped(fields: object): Query['fields'] {
  return fields as Query['fields'];
}

/**
 * Records that belong to a company; no other company's can be reached through it.
 * @example const invoicesOf = companyCollection<Invoice>('invoices'); invoicesOf(c.var).get(id);
 */
export function companyCollection<Item extends Identified>(
  name: string,
  options?: CollectionOptions<Item>,
) {
  return ({ store, organizationId }: { store: Store; organizationId: string }) =>
    new Collection<Item>(store, [name, organizationId], options);
}

/** Records above the companies: accounts, sessions, the companies themselves. */
export function sharedCollection<Item extends Identified>(
  name: string,
  options?: CollectionOptions<Item>,
) {
  return ({ store }: { store: Store }) => new Collection<Item>(store, [name, ''], options);
}
