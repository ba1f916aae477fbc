import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import Database from 'libsql';

export const IN_MEMORY = ':memory:';

const SCHEMA = `
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = NORMAL;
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

/** JSON texts in one SQLite file. Areas reach it through `collection.ts`. */
export class Store {
  readonly #database: Database.Database;
  readonly #statements = new Map<string, Database.Statement>();
  #lastInLine: Promise<unknown> = Promise.resolve();
  /** What waits for the open transaction; null while there is none. */
  #effects: (() => void)[] | null = null;
  #cleanUps: (() => void)[] = [];

  constructor(file: string) {
    if (file !== IN_MEMORY) mkdirSync(dirname(file), { recursive: true });
    this.#database = new Database(file);
    this.#database.exec(SCHEMA);
  }

  read(shelf: Shelf, id: string): string | undefined {
    return this.#select('AND id = ?', [...shelf, id])[0];
  }

  /** Oldest first. With `fields`, only records whose top-level fields hold these texts. */
  readAll(shelf: Shelf, fields: readonly [name: string, value: string][] = []): string[] {
    const conditions = 'AND json ->> ? = ? '.repeat(fields.length);
    return this.#select(`${conditions} ORDER BY position`, [...shelf, ...fields.flat()]);
  }

  write(shelf: Shelf, id: string, json: string): void {
    this.#prepared(
      `INSERT INTO records (collection, scope, id, json) VALUES (?, ?, ?, ?)
       ON CONFLICT (collection, scope, id) DO UPDATE SET json = excluded.json`,
    ).run([...shelf, id, json]);
  }

  delete(shelf: Shelf, id: string): void {
    const sql = 'DELETE FROM records WHERE collection = ? AND scope = ? AND id = ?';
    this.#prepared(sql).run([...shelf, id]);
  }

  /**
   * Keeps all that `work` wrote, or nothing when it throws. Transactions take turns, and whatever
   * is written meanwhile joins the open one: so `work` must not wait for timers or the network.
   */
  transaction<Result>(work: () => Result | Promise<Result>): Promise<Result> {
    const turn = this.#lastInLine.then(() => this.#commitOrUndo(work));
    this.#lastInLine = Promise.allSettled([turn]);
    return turn;
  }

  /** For what cannot be taken back, such as telling others. Runs at once outside a transaction. */
  afterCommit(effect: () => void): void {
    if (this.#effects) this.#effects.push(effect);
    else effect();
  }

  /** Clears away what was made outside the data file, should the open transaction fail. */
  afterUndo(cleanUp: () => void): void {
    if (this.#effects) this.#cleanUps.push(cleanUp);
  }

  async close(): Promise<void> {
    await this.#lastInLine;
    if (this.#database.open) this.#database.close();
  }

  async #commitOrUndo<Result>(work: () => Result | Promise<Result>): Promise<Result> {
    const effects: (() => void)[] = [];
    let result: Result;
    this.#database.exec('BEGIN');
    this.#effects = effects;
    try {
      result = await work();
      this.#database.exec('COMMIT');
    } catch (failure) {
      if (this.#database.inTransaction) this.#database.exec('ROLLBACK');
      this.#cleanUps.forEach(runReportingFailure);
      throw failure;
    } finally {
      this.#effects = null;
      this.#cleanUps = [];
    }
    effects.forEach(runReportingFailure);
    return result;
  }

  #select(conditions: string, values: string[]): string[] {
    const sql = `SELECT json FROM records WHERE collection = ? AND scope = ? ${conditions}`;
    const rows = this.#prepared(sql).all(values) as { json: string }[];
    return rows.map((row) => row.json);
  }

  #prepared(sql: string): Database.Statement {
    const statement = this.#statements.get(sql) ?? this.#database.prepare(sql);
    this.#statements.set(sql, statement);
    return statement;
  }
}

/** The change is saved by now, so a failing effect must not make it look refused. */
function runReportingFailure(effect: () => void): void {
  try {
    effect();
  } catch (failure) {
    console.error('An effect of a saved change failed:', failure);
  }
}
