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

/** Whoever signs in next on this device is another author. */
export function useAuthor(): string {
  const { organizationId, me } = useWorkspace();
  return `${organizationId} ${me.user.id}`;
}

export function returnDraft(author: string, seed: ComposeSeed): void {
  useReturned.setState(({ drafts }) => ({ drafts: [...drafts, { author, seed }] }));
}

const useClosed = create(() => ({ count: 0 }));

/** Once the service has what a closed composer left behind. */
export function countClosed(): void {
  useClosed.setState(({ count }) => ({ count: count + 1 }));
}

export function useClosedCount(): number {
  return useClosed(({ count }) => count);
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
