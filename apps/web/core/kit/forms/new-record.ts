import type { LooselyVersioned } from '#contracts/fields.ts';
import { isRefusal } from '#core/service/api-error.ts';
import { isSame } from './edits.ts';

export interface VersionedRecord {
  id: string;
  version: number;
}

export interface MadeRecord extends LooselyVersioned {
  id: string;
}

/** Gives the record that came of a save, of which the answer may tell nothing. */
export type FindMade<Values, Answer, Made = VersionedRecord> = (
  answer: Answer,
  sent: Values,
) => Promise<Made | undefined>;

/**
 * The saves of one new record. One that got no answer may have made it, so it is repeated before
 * what was typed since is sent: that changes the same record, and makes no second.
 */
export class NewRecord<Values, Answer, Made = VersionedRecord> {
  #unanswered: { values: Values; findMade: FindMade<Values, Answer, Made> } | undefined;
  #findMade: (() => Promise<Made | undefined>) | undefined;

  async save(
    values: Values,
    /** Makes the record, or changes the one that was `made`. */
    send: (values: Values, made?: Made) => Promise<Answer>,
    findMade: FindMade<Values, Answer, Made>,
  ): Promise<Answer> {
    const before = this.#unanswered;
    if (before && !isSame(before.values, values)) {
      try {
        const answer = await send(before.values);
        this.#findMade = () => before.findMade(answer, before.values);
      } catch (failure) {
        if (!isRefusal(failure)) throw failure;
      }
      this.#unanswered = undefined;
    }
    const made = await this.#findMade?.();
    if (made) return send(values, made);
    // Whoever presses again looks among what was there before the first press.
    this.#unanswered ??= { values, findMade };
    try {
      return await send(values);
    } catch (failure) {
      if (isRefusal(failure)) this.#unanswered = undefined;
      throw failure;
    }
  }
}

/** For a service that tells nothing of what it has made: that was not there `before`. */
export function findAdded<Row extends MadeRecord>(
  before: readonly Row[],
  list: () => Promise<readonly Row[]>,
) {
  return async (_answer: unknown, sent: object): Promise<Row | undefined> => {
    const added = (await list()).filter(({ id }) => !before.some((row) => row.id === id));
    // A colleague may have made another meanwhile.
    return added.length > 1 ? added.find((row) => saysWhatWasSent(row, sent)) : added[0];
  };
}

/** By its texts: the service may have its own way to keep the rest. */
function saysWhatWasSent(row: object, sent: object): boolean {
  return Object.entries(sent).every(([name, value]) => {
    const stored = Reflect.get(row, name);
    return typeof stored !== 'string' || stored === String(value).trim();
  });
}
