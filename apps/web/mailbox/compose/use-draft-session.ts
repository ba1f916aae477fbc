import { useEffect } from 'react';
import type { MessageBody } from '#contracts/mailbox/mail.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { closeBeforeQuit } from '#core/desktop/before-quit.ts';
import { onInterruptionEnd } from '#core/session/interruption.ts';
import type { ComposeSeed } from '#mailbox/compose/compose-seed.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { DraftSession } from './draft/draft-session.ts';
import { seedFields } from './draft/seed-fields.ts';
import { countAsSaved, countClosed, keepTrack, returnDraft, useAuthor } from './open-drafts.ts';

const sessions = new WeakMap<ComposeSeed, DraftSession>();
const shown = new WeakSet<DraftSession>();

/**
 * A seed has one session, for as long as anybody holds the seed. However its window goes away (it
 * is closed, another takes its place, the page is left), what was written is saved or comes back.
 */
export function useDraftSession(
  seed: ComposeSeed,
  sourceBody: MessageBody | null | undefined,
  mailboxes: readonly Mailbox[],
): DraftSession {
  const api = useMailboxApi();
  const author = useAuthor();
  const { language } = useMailboxText();
  const session = seed.session ?? sessions.get(seed) ?? begin();
  sessions.set(seed, session);

  function begin() {
    const { draft, mailboxId } = seed;
    const earlier = draft && { id: draft.id, version: draft.version, mailboxId };
    return new DraftSession(api, seedFields(seed, sourceBody, mailboxes, language), earlier);
  }

  useEffect(() => {
    shown.add(session);
    keepTrack(session, seed);
    window.addEventListener('beforeunload', session.askBeforeLeaving);
    const withdrawFromQuit = closeBeforeQuit(() => session.close());
    const stopFollowing = onInterruptionEnd(() => session.goOn());
    return () => {
      stopFollowing();
      withdrawFromQuit();
      shown.delete(session);
      // In development an effect ends and begins again at once.
      queueMicrotask(async () => {
        if (shown.has(session)) return;
        const isSaved = await session.close();
        // Somebody went on with it meanwhile.
        if (shown.has(session)) return;
        if (isSaved) {
          window.removeEventListener('beforeunload', session.askBeforeLeaving);
          if (!session.holdsHalfAddress()) countAsSaved(session);
        } else returnDraft(author, seed);
        countClosed(isSaved ? session.ending() : null, session.store.getState().fields.fromId);
      });
    };
  }, [session, author, seed]);
  return session;
}
