import { useEffect, useEffectEvent } from 'react';
import { create } from 'zustand';
import { useWorkspace } from '#core/session/workspace.tsx';
import type { ComposeSeed } from '#mailbox/compose/compose-seed.ts';
import type { DraftSession } from './draft/draft-session.ts';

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
export function findUnsaved(draftId: string): ComposeSeed | undefined {
  for (const [session, seed] of unsaved) {
    if (!session.writes(draftId)) continue;
    useReturned.setState(({ drafts }) => ({ drafts: drafts.filter((one) => one.seed !== seed) }));
    return { ...seed, session };
  }
  return undefined;
}

/** For whoever asks once more for the answer that they have begun. */
export function reopen(seed: ComposeSeed): ComposeSeed | undefined {
  const session = [...unsaved].find(([, one]) => one === seed)?.[0];
  return session && { ...seed, session };
}

/** Whoever signs in next on this device is another author. */
export function useAuthor(): string {
  const { organizationId, me } = useWorkspace();
  return `${organizationId} ${me.user.id}`;
}

export function returnDraft(author: string, seed: ComposeSeed): void {
  useReturned.setState(({ drafts }) => ({ drafts: [...drafts, { author, seed }] }));
}

const useClosed = create(() => ({ count: 0, isKept: false }));

/** Once the service has what a closed composer left behind, if only in the drafts. */
export function countClosed(isKept: boolean): void {
  useClosed.setState(({ count }) => ({ count: count + 1, isKept }));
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
