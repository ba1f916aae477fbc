import { isSame } from '#core/kit/forms/edits.ts';
import { hasCode, isRefusal } from '#core/service/api-error.ts';
import { mergedChoices } from './merged-choices.ts';

export interface SettingsRecord {
  id: string;
  version: number;
}

export interface SaveCalls<Body, Answer = unknown> {
  create(body: Body): Promise<Answer>;
  update(id: string, body: Body & { version: number }): Promise<Answer>;
  list(): Promise<SettingsRecord[]>;
}

/**
 * The saves of one form. One that got no answer may have worked, so it is repeated before edits
 * made since are sent: else they would make a second record, or conflict with it.
 */
export function recordSaver<Body extends object, Answer = unknown>(
  calls: SaveCalls<Body, Answer>,
  record: SettingsRecord | null,
  /** Those before a new one is made. */
  earlier: readonly SettingsRecord[] = [],
) {
  let stored = record;
  let unanswered: Body | null = null;

  async function update(seen: SettingsRecord, body: Body) {
    const write = ({ id, version }: SettingsRecord, all: Body) =>
      calls.update(id, { ...all, version });
    try {
      return await write(seen, body);
    } catch (failure) {
      if (!hasCode(failure, 'VERSION_CONFLICT')) throw failure;
      const newest = (await calls.list()).find(({ id }) => id === seen.id);
      const merged = newest && besideColleague(body, seen, newest);
      if (!merged) throw failure;
      return write(newest, merged);
    }
  }

  async function send(body: Body) {
    unanswered = body;
    try {
      const answer = await (stored ? update(stored, body) : calls.create(body));
      unanswered = null;
      return answer;
    } catch (failure) {
      if (isRefusal(failure)) unanswered = null;
      throw failure;
    }
  }

  /** A save tells nothing of the record that came of it. */
  async function findSaved(body: Body): Promise<SettingsRecord | undefined> {
    const rows = await calls.list();
    if (stored) return rows.find(({ id }) => id === stored?.id);
    const added = rows.filter(({ id }) => !earlier.some((one) => one.id === id));
    // A colleague may have made another meanwhile.
    return added.length > 1 ? added.find((row) => isMadeOf(body, row)) : added[0];
  }

  return async (body: Body): Promise<Answer> => {
    const before = unanswered;
    if (before && !isSame(before, body)) {
      try {
        await send(before);
        stored = (await findSaved(before)) ?? stored;
      } catch (failure) {
        if (!isRefusal(failure)) throw failure;
      }
    }
    return send(body);
  };
}

/** By its texts: the service may have its own way to keep the rest. */
function isMadeOf(body: object, row: object): boolean {
  return Object.entries(body).every(
    ([name, value]) => typeof value !== 'string' || !value || Reflect.get(row, name) === value,
  );
}

/** One's own changes over a colleague's other fields; nothing where both changed the same. */
function besideColleague<Body extends object>(
  body: Body,
  seen: object,
  newest: object,
): Body | undefined {
  const [before, now] = [seen, newest] as [Partial<Body>, Partial<Body>];
  const merged = { ...body };
  for (const field of Object.keys(body) as (keyof Body)[]) {
    const theirs = now[field] as Body[keyof Body];
    if (isSame(before[field], theirs) || isSame(body[field], theirs)) continue;
    merged[field] = theirs;
    if (isSame(body[field], before[field])) continue;
    const both = mergedChoices(body[field], before[field], theirs);
    if (!both) return undefined;
    merged[field] = both as Body[keyof Body];
  }
  return merged;
}
