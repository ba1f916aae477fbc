import { useEffect, useEffectEvent } from 'react';
import { create } from 'zustand';
import type { MailMessage } from '#contracts/mailbox/mail.ts';
import { pause } from '#core/async/pause.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { type ComposeSeed, fetchDraft } from '#mailbox/compose/compose-seed.ts';
import type { MailboxApi } from '#mailbox/mailbox-api.ts';
import type { DraftSession } from './draft/draft-session.ts';

/** What somebody types before the answer opens is lost: they are not kept waiting. */
const LONGEST_LOOK_MS = 700;

/** Closed composers whose last write failed. They outlast the page, which may have been left. */
const useReturned = create<{ drafts: { author: string; seed: ComposeSeed }[] }>(() => ({
  drafts: [],
}));

/** What is being written, also after its window was closed, until the service has every word. */
const unsaved = new Map<DraftSession, ComposeSeed>();

export function keepTrack(session: DraftSession, seed: ComposeSeed): void {
  unsaved.set(session, seed);
}

export function countAsSaved(session: DraftSession): void {
  unsaved.delete(session);
}

/** The service's copy of such a draft is behind: whoever goes on with it goes on here. */
export function findUnsaved(isMeant: (session: DraftSession) => boolean): ComposeSeed | undefined {
  for (const [session, seed] of unsaved) {
    if (!isMeant(session)) continue;
    useReturned.setState(({ drafts }) => ({ drafts: drafts.filter((one) => one.seed !== seed) }));
    return { ...seed, session };
  }
  return undefined;
}

/** The answer of that kind to that mail which is open, or lies in the drafts. */
export async function findBegun(
  api: MailboxApi,
  { kind, mailboxId, source }: ComposeSeed & { source: MailMessage },
): Promise<ComposeSeed | undefined> {
  async function findSaved() {
    const { items } = await api.drafts(mailboxId);
    const saved = items.findLast(
      (one) => one.kind === kind && one.sourceMessageId === source.id && !one.isInTrash,
    );
    return saved && { ...(await fetchDraft(api, mailboxId, saved.id)), source };
  }
  const open = findUnsaved((session) => session.answers(kind, source.id));
  if (open) return open;
  // Without it, an answer is begun anew.
  const saved = findSaved().catch(() => undefined);
  const waiting = new AbortController();
  const timeUp = pause(LONGEST_LOOK_MS, waiting.signal);
  const found = await Promise.race([saved, timeUp]);
  waiting.abort();
  return found || undefined;
}

/** Whoever signs in next on this device is another author. */
export function useAuthor(): string {
  const { organizationId, me } = useWorkspace();
  return `${organizationId} ${me.user.id}`;
}

export function returnDraft(author: string, seed: ComposeSeed): void {
  useReturned.setState(({ drafts }) => ({ drafts: [...drafts, { author, seed }] }));
}

type Ending = ReturnType<DraftSession['ending']>;

interface Closed {
  count: number;
  ending: Ending;
  /** Where it was written, which need not be the mailbox that is shown. */
  mailboxId?: string | undefined;
}

const useClosed = create<Closed>(() => ({ count: 0, ending: null }));

/** Once it is known what became of the mail in a closed composer. */
export function countClosed(ending: Ending, mailboxId: string | undefined): void {
  useClosed.setState(({ count }) => ({ count: count + 1, ending, mailboxId }));
}

export function useLastClosed() {
  return useClosed();
}

/** Opens them again, one at a time, whenever no other composer is open. */
export function useReturnedDrafts(
  isComposing: boolean,
  compose: (seed: ComposeSeed) => void,
): void {
  const author = useAuthor();
  const next = useReturned(({ drafts }) => drafts.find((one) => one.author === author));
  const reopen = useEffectEvent(compose);
  useEffect(() => {
    if (isComposing || !next) return;
    useReturned.setState(({ drafts }) => ({ drafts: drafts.filter((one) => one !== next) }));
    reopen(next.seed);
  }, [isComposing, next]);
}
