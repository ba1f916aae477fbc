/*
 * Tracks which colleagues have a conversation open or are typing in it, and marks the first of
 * them. Presence events write into a store shared through context, a timer ages the entries, and
 * each marker subscribes to its own conversation.
 */
import { createContext, type ReactNode, use, useState } from 'react';
import { createStore, useStore } from 'zustand';
import type { PresenceSignal } from '#contracts/support/support.ts';
import { useInterval } from '#core/async/use-interval.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useShortNames } from '#support/frame/support-context.ts';
import { useSupportPresenceEvents } from '#support/live/stream-hooks.ts';
import { SupportAvatar } from '#support/parts/support-avatar.tsx';
import { useSupportText } from '#support/support-texts.ts';

const EXPIRES_AFTER_MS = 75_000;
/** Who replies says so every ten seconds, and nothing while they pause. */
const TYPING_LASTS_MS = 15_000;
/**
 * Ages are checked only at this pace, so a typing mark that lapses after 15 seconds can last until
 * about 20.
 */
const SWEEP_EVERY_MS = 5000;

type Peer = Pick<PresenceSignal, 'userId' | 'name' | 'state'> & { at: number };

const NOBODY: readonly Peer[] = [];

/** By conversation. A store, so that a signal redraws one row and not the list. */
const createPeers = () => createStore<Partial<Record<string, readonly Peer[]>>>(() => ({}));

const PeersContext = createContext(createPeers());

export function ConversationPeersProvider({ children }: { children: ReactNode }) {
  const me = useWorkspace().me.user.id;
  const [store] = useState(createPeers);

  useSupportPresenceEvents(({ conversationId, userId, name, state }) => {
    if (userId === me) return;
    const others = (store.getState()[conversationId] ?? []).filter(
      (peer) => peer.userId !== userId,
    );
    // A signal replaces the colleague's former entry and renews its time; leaving only removes it.
    const peers = state === 'left' ? others : [...others, { userId, name, state, at: Date.now() }];
    store.setState({ [conversationId]: peers.sort(typingFirst) });
  });

  useInterval(() => {
    for (const [id, peers = []] of Object.entries(store.getState())) {
      const current = peers.flatMap(aged);
      // aged returns the same object when nothing changed, so comparing identities finds expired
      // or altered peers, and untouched conversations cause no update.
      if (peers.some((peer, index) => peer !== current[index]))
        store.setState({ [id]: current.sort(typingFirst) });
    }
  }, SWEEP_EVERY_MS);

  return <PeersContext value={store}>{children}</PeersContext>;
}

function useConversationPeers(conversationId: string): readonly Peer[] {
  // The shared empty list keeps the selector's result stable; a new array on each call would look
  // like a change.
  return useStore(use(PeersContext), (peers) => peers[conversationId] ?? NOBODY);
}

/** The first colleague who has the conversation open. */
export function PeerMarker({ conversationId }: { conversationId: string }) {
  const { s } = useSupportText();
  const shortName = useShortNames();
  const [peer] = useConversationPeers(conversationId);
  if (!peer) return null;
  const name = peer.name ? shortName(peer.name) : s('ibAnAgent');
  return (
    <span className="sup-peer" data-state={peer.state}>
      <SupportAvatar name={peer.name ?? name} seed={peer.userId} size="sm" />
      {s(peer.state === 'typing' ? 'ixTyping' : 'ixViewing', { name })}
    </span>
  );
}

/**
 * Returns a list so that flatMap can drop an expired peer. After 20 silent seconds typing becomes
 * viewing, after 75 nothing remains.
 */
function aged(peer: Peer): Peer[] {
  const age = Date.now() - peer.at;
  if (age >= EXPIRES_AFTER_MS) return [];
  return [peer.state === 'typing' && age >= TYPING_LASTS_MS ? { ...peer, state: 'viewing' } : peer];
}

/**
 * Typing comes before viewing, and the user id settles ties, so the marked colleague doesn't
 * change with the order of signals.
 */
function typingFirst(one: Peer, other: Peer): number {
  return (
    Number(other.state === 'typing') - Number(one.state === 'typing') ||
    one.userId.localeCompare(other.userId)
  );
}
