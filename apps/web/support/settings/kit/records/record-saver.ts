import { isRefusal } from '#core/service/api-error.ts';

export interface SettingsRecord {
  id: string;
  version: number;
}

export interface SaveCalls<Body> {
  create(body: Body): Promise<SettingsRecord>;
  update(id: string, body: Body & { version: number }): Promise<SettingsRecord>;
}

/**
 * The saves of one form. One that got no answer may have worked, so it is repeated before edits
 * made since are sent: else they would make a second record, or conflict with it.
 */
export function recordSaver<Body extends object>(
  calls: SaveCalls<Body>,
  record: SettingsRecord | null,
) {
  let stored = record;
  let unanswered: Body | null = null;

  async function send(body: Body) {
    unanswered = body;
    try {
      stored = await (stored
        ? calls.update(stored.id, { ...body, version: stored.version })
        : calls.create(body));
      unanswered = null;
    } catch (failure) {
      if (isRefusal(failure)) unanswered = null;
      throw failure;
    }
  }

  return async (body: Body): Promise<void> => {
    if (unanswered && JSON.stringify(unanswered) !== JSON.stringify(body)) {
      await send(unanswered).catch((failure: unknown) => {
        if (!isRefusal(failure)) throw failure;
      });
    }
    await send(body);
  };
}
