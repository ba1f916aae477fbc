import { AsyncLocalStorage } from 'node:async_hooks';
import type Database from 'libsql';
import { Line } from './line.ts';

interface Transaction {
  nested: Line;
  effects: (() => void)[];
  cleanUps: (() => void)[];
}

/** The transactions in which the running code was begun, outermost first. They may have ended. */
const begunIn = new AsyncLocalStorage<readonly Transaction[]>();

/** One connection serves all callers, so this keeps track of whose turn it is. */
export class Transactions {
  readonly #database: Database.Database;
  readonly #line = new Line();
  readonly #open: Transaction[] = [];

  constructor(database: Database.Database) {
    this.#database = database;
  }

  /** The innermost open one that the running code belongs to. */
  get own(): Transaction | undefined {
    return begunIn.getStore()?.findLast((transaction) => this.#open.includes(transaction));
  }

  get isOthersTurn(): boolean {
    return this.#open.length > 0 && !this.own;
  }

  run<Result>(work: () => Result | Promise<Result>): Promise<Result> {
    const outer = this.own;
    return (outer?.nested ?? this.#line).take(() => this.#commitOrUndo(work, outer));
  }

  async finished(): Promise<void> {
    while (!this.#line.isEmpty) await this.#line.end;
  }

  async #commitOrUndo<Result>(work: () => Result | Promise<Result>, outer?: Transaction) {
    const transaction: Transaction = { nested: new Line(), effects: [], cleanUps: [] };
    let result: Result;
    // The outermost savepoint is SQLite's transaction.
    this.#database.exec('SAVEPOINT turn');
    this.#open.push(transaction);
    try {
      try {
        result = await begunIn.run([...this.#open], work);
      } finally {
        while (!transaction.nested.isEmpty) await transaction.nested.end;
      }
      this.#database.exec('RELEASE turn');
    } catch (failure) {
      if (this.#database.inTransaction) this.#database.exec('ROLLBACK TO turn; RELEASE turn');
      transaction.cleanUps.forEach(runReportingFailure);
      throw failure;
    } finally {
      this.#open.pop();
    }
    if (outer) {
      outer.effects.push(...transaction.effects);
      outer.cleanUps.push(...transaction.cleanUps);
    } else {
      transaction.effects.forEach(runReportingFailure);
    }
    return result;
  }
}

/** The outcome is settled by now, so a failing effect must not make it look otherwise. */
function runReportingFailure(effect: () => void): void {
  try {
    effect();
  } catch (failure) {
    console.error('An effect of a transaction failed:', failure);
  }
}
