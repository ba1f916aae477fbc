import { notFound } from '#service/frame/refusals.ts';
import type { Shelf, Store } from './store.ts';

export interface Identified {
  id: string;
}

/** Values to look for in those fields of a record that hold text. */
type TextFields<Item> = { [Field in keyof Item]?: Extract<Item[Field], string> };

/** Records of one kind. Every read gives a fresh copy: a change counts only once it is saved. */
export class Collection<Item extends Identified> {
  readonly #store: Store;
  readonly #shelf: Shelf;

  constructor(store: Store, shelf: Shelf) {
    this.#store = store;
    this.#shelf = shelf;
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
  where(fields: TextFields<Item>): Item[] {
    const conditions = Object.entries(fields).filter(
      (field): field is [string, string] => field[1] !== undefined,
    );
    return this.#store.readAll(this.#shelf, conditions).map((json) => JSON.parse(json));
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

/**
 * Records that belong to a company; no other company's can be reached through it.
 * @example const invoicesOf = companyCollection<Invoice>('invoices'); invoicesOf(c.var).get(id);
 */
export function companyCollection<Item extends Identified>(name: string) {
  return ({ store, organizationId }: { store: Store; organizationId: string }) =>
    new Collection<Item>(store, [name, organizationId]);
}

/** Records above the companies: accounts, sessions, the companies themselves. */
export function sharedCollection<Item extends Identified>(name: string) {
  return ({ store }: { store: Store }) => new Collection<Item>(store, [name, '']);
}
