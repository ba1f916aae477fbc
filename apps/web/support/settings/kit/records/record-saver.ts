import { isRefusal } from '#core/service/api-error.ts';

export interface SettingsRecord {
  id: string;
  version: number;
}

export interface SaveCalls<Body> {
  create(body: Body, retry: { key: string }): Promise<SettingsRecord>;
  update(
    id: string,
    body: Body & { version: number },
    retry: { key: string },
  ): Promise<SettingsRecord>;
}

/**
 * The saves of one form. One that got no answer may have worked, so it is repeated under its key
 * before edits made since are sent: else they would make a second record, or conflict with it.
 */
export function recordSaver<Body extends object>(
  calls: SaveCalls<Body>,
  record: SettingsRecord | null,
) {
  let stored = record;
  let unanswered: { body: Body; key: string } | null = null;

  async function send(body: Body, key: string) {
    unanswered = { body, key };
    try {
      stored = await (stored
        ? calls.update(stored.id, { ...body, version: stored.version }, { key })
        : calls.create(body, { key }));
      unanswered = null;
    } catch (failure) {
      if (isRefusal(failure)) unanswered = null;
      throw failure;
    }
  }

  return async (body: Body): Promise<void> => {
    if (unanswered) {
      if (JSON.stringify(unanswered.body) === JSON.stringify(body))
        return send(body, unanswered.key);
      await send(unanswered.body, unanswered.key).catch((failure: unknown) => {
        if (!isRefusal(failure)) throw failure;
      });
    }
    await send(body, crypto.randomUUID());
  };
}
