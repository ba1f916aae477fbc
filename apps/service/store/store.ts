import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import Database from 'libsql';
import { indexSql, matchingSql, orderSql, type Query } from './query.ts';
import { Transactions } from './transactions.ts';

export const IN_MEMORY = ':memory:';

const NO_LIMIT = -1;

const SCHEMA = `
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = NORMAL;
  -- Or what was deleted for good could still be read in the file.
  PRAGMA secure_delete = ON;
  CREATE TABLE IF NOT EXISTS records (
    position INTEGER PRIMARY KEY AUTOINCREMENT,
    collection TEXT NOT NULL,
    scope TEXT NOT NULL,
    id TEXT NOT NULL,
    json TEXT NOT NULL,
    UNIQUE (collection, scope, id)
  );`;

/** A collection's name and the company it belongs to; the scope is empty for shared ones. */
export type Shelf = readonly [collection: string, scope: string];

/** The rest of a longer word, which in Arabic may begin with a vowel mark. */
const GOES_ON = /^[\p{L}\p{M}\p{N}]/u;

interface Row {
  json: string;
  /** Rises in the order in which records were first saved. */
  position: number;
}

/** JSON texts in one SQLite file. Areas reach it through `collection.ts`. */
export class Store {
  readonly #database: Database.Database;
  readonly #statements = new Map<string, Database.Statement>();
  readonly #indexes = new Set<string>();
  readonly #transactions: Transactions;
  #isOpen = true;

  constructor(file: string) {
    if (file !== IN_MEMORY) mkdirSync(dirname(file), { recursive: true });
    this.#database = new Database(file);
    this.#database.exec(SCHEMA);
    this.#transactions = new Transactions(this.#database);
  }

  /** False from the moment that it begins to close. */
  get isOpen(): boolean {
    return this.#isOpen;
  }

  read(shelf: Shelf, id: string): string | undefined {
    const sql = 'SELECT json FROM records WHERE collection = ? AND scope = ? AND id = ?';
    const row = this.#prepared(sql).get(...shelf, id) as Row | undefined;
    return row?.json;
  }

  readAll(shelf: Shelf, query: Query): Row[] {
    const { sql, values } = matchingSql(...shelf, query);
    const ordered = `SELECT json, position ${sql} ${orderSql(query)} LIMIT ?`;
    return this.#rows(ordered, [...values, query.limit ?? NO_LIMIT]);
  }

  count(shelf: Shelf, fields: Query['fields']): number {
    const { sql, values } = matchingSql(...shelf, { fields });
    return this.#rows<{ total: number }>(`SELECT count(*) AS total ${sql}`, values)[0]?.total ?? 0;
  }

  write(shelf: Shelf, id: string, json: string): void {
    this.#change(
      `INSERT INTO records (collection, scope, id, json) VALUES (?, ?, ?, ?)
       ON CONFLICT (collection, scope, id) DO UPDATE SET json = excluded.json`,
      [...shelf, id, json],
    );
  }

  delete(shelf: Shelf, id: string): void {
    const sql = 'DELETE FROM records WHERE collection = ? AND scope = ? AND id = ?';
    this.#change(sql, [...shelf, id]);
  }

  /** In everything that a scope holds, so only for words that can mean nothing else. */
  replaceWords(scope: string, words: string, by: string): void {
    const [from, to] = [words, by].map((text) => JSON.stringify(text).slice(1, -1)) as [
      string,
      string,
    ];
    const sql = 'SELECT position, json FROM records WHERE scope = ? AND instr(json, ?)';
    for (const { position, json } of this.#rows<Row>(sql, [scope, from])) {
      // "#12 hi" is no part of "#12 high".
      const replaced = json
        .split(from)
        .reduce((before, after) => before + (GOES_ON.test(after) ? from : to) + after);
      this.#change('UPDATE records SET json = ? WHERE position = ?', [replaced, position]);
    }
  }

  /** Made on first use, so that an older data file gets it too. */
  ensureIndex(collection: string, fields: readonly string[]): void {
    const key = `${collection} ${fields}`;
    if (this.#indexes.has(key) || this.#transactions.isOthersTurn) return;
    this.#database.exec(indexSql(collection, fields));
    this.#indexes.add(key);
    this.afterUndo(() => this.#indexes.delete(key));
  }

  /**
   * Keeps all that `work` wrote, or nothing when it throws. Transactions take turns, so `work` must
   * not wait for timers or the network. One inside another is saved only with the outer one.
   */
  transaction<Result>(work: () => Result | Promise<Result>): Promise<Result> {
    return this.#transactions.run(work);
  }

  /** For what cannot be taken back, such as telling others. Runs at once outside a transaction. */
  afterCommit(effect: () => void): void {
    const { own } = this.#transactions;
    if (own) own.effects.push(effect);
    else effect();
  }

  /** Clears away what was made outside the data file, should the running transaction fail. */
  afterUndo(cleanUp: () => void): void {
    this.#transactions.own?.cleanUps.push(cleanUp);
  }

  /** Once the running transaction is saved: until then, the journal repeats what it has deleted. */
  emptyJournal(): void {
    this.afterCommit(() => this.#database.exec('PRAGMA wal_checkpoint(TRUNCATE)'));
  }

  copyRecordsTo(file: string): void {
    this.#change('VACUUM INTO ?', [file]);
  }

  /** Leaves this store empty, and all that it held in a new file. */
  moveRecordsTo(file: string): void {
    this.copyRecordsTo(file);
    this.#change('DELETE FROM records', []);
  }

  async close(): Promise<void> {
    this.#isOpen = false;
    await this.#transactions.finished();
    if (this.#database.open) this.#database.close();
  }

  #change(sql: string, values: unknown[]): void {
    // It would join that transaction, and vanish if that is undone.
    if (this.#transactions.isOthersTurn) throw new Error('This write needs store.transaction.');
    this.#prepared(sql).run(values);
  }

  #rows<Columns>(sql: string, values: unknown[]): Columns[] {
    return this.#prepared(sql).all(values) as Columns[];
  }

  #prepared(sql: string): Database.Statement {
    const statement = this.#statements.get(sql) ?? this.#database.prepare(sql);
    this.#statements.set(sql, statement);
    return statement;
  }
}
