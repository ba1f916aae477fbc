import { useEffect, useEffectEvent } from 'react';
import { create } from 'zustand';
import { useWorkspace } from '#core/session/workspace.tsx';
import type { ComposeSeed } from '#mailbox/kit/compose-seed.ts';

/** Closed composers whose last write failed. They outlast the page, which may have been left. */
const useReturned = create<{ drafts: { author: string; seed: ComposeSeed }[] }>(() => ({
  drafts: [],
}));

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
