import { isSame } from '#core/kit/forms/edits.ts';
import { hasCode, isRefusal } from '#core/service/api-error.ts';

export interface SettingsRecord {
  id: string;
  version: number;
}

export interface SaveCalls<Body, Row extends SettingsRecord = SettingsRecord> {
  create(body: Body): Promise<Row>;
  update(id: string, body: Body & { version: number }): Promise<Row>;
  list(): Promise<Row[]>;
}

/**
 * The saves of one form. One that got no answer may have worked, so it is repeated before edits
 * made since are sent: else they would make a second record, or conflict with it.
 */
export function recordSaver<Body extends object, Row extends SettingsRecord = SettingsRecord>(
  calls: SaveCalls<Body, Row>,
  record: Row | null,
) {
  let stored = record;
  let unanswered: Body | null = null;

  async function update(seen: Row, body: Body) {
    const write = ({ id, version }: Row, all: Body) => calls.update(id, { ...all, version });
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
      const saved = await (stored ? update(stored, body) : calls.create(body));
      stored = saved;
      unanswered = null;
      return saved;
    } catch (failure) {
      if (isRefusal(failure)) unanswered = null;
      throw failure;
    }
  }

  return async (body: Body): Promise<Row> => {
    if (unanswered && !isSame(unanswered, body)) {
      await send(unanswered).catch((failure: unknown) => {
        if (!isRefusal(failure)) throw failure;
      });
    }
    return send(body);
  };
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
    if (!isSame(body[field], before[field])) return undefined;
    merged[field] = theirs;
  }
  return merged;
}
