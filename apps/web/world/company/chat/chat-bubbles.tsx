/*
 * Keeps the chat bubbles shown at people's avatars and draws them at the anchors of their senders.
 * An incoming conversation goes through show(), which looks up the sender among the live players;
 * a sweep later drops what has expired. The hook and the drawing component are separate, so the
 * caller passes the bubbles from one to the other.
 */
import { useState } from 'react';
import type { Conversation } from '#contracts/communications/chat.ts';
import { useInterval } from '#core/async/use-interval.ts';
import { WrittenText } from '#core/kit/page/written-text.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { richTextToPlain } from '#rules/communications/rich-text/parse-rich-text.ts';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { worldAnchorStore } from '#world/state/anchor-store.ts';

const BUBBLE_MS = 6000;
const SWEEP_EVERY_MS = 500;

interface ChatBubble {
  sessionId: string;
  text: string;
  name: string;
  until: number;
}

export function useChatBubbles() {
  const [bubbles, setBubbles] = useState<readonly ChatBubble[]>([]);

  function sweep() {
    const living = bubbles.filter(({ until }) => until > Date.now());
    // Filtering alone makes a new array, so the state is set only when something has expired;
    // otherwise each sweep would render again for nothing.
    if (living.length < bubbles.length) setBubbles(living);
  }
  useInterval(sweep, bubbles.length > 0 ? SWEEP_EVERY_MS : null);

  function show({ lastMessage }: Conversation): void {
    const players = Object.values(useLiveStore.getState().players);
    // Messages name a user, bubbles a session. A sender who is not among the live players gets no
    // bubble.
    const sender = players.find(({ actorId }) => actorId === lastMessage?.senderUserId);
    if (!sender || !lastMessage) return;
    const { sessionId, name } = sender;
    const text = richTextToPlain(lastMessage.body);
    // A new message replaces the sender's former bubble and starts its 6 seconds afresh, which
    // also keeps sessionId unique as the React key.
    setBubbles((shown) => [
      ...shown.filter((bubble) => bubble.sessionId !== sessionId),
      { sessionId, name, text, until: Date.now() + BUBBLE_MS },
    ]);
  }

  return { bubbles, show };
}

export function AvatarChatBubbles({ bubbles }: { bubbles: readonly ChatBubble[] }) {
  return bubbles.map((bubble) => <Bubble key={bubble.sessionId} {...bubble} />);
}

function Bubble({ sessionId, name, text }: ChatBubble) {
  const { t } = useHudText();
  const at = worldAnchorStore(({ players }) => players.find((tag) => tag.sessionId === sessionId));
  // Without an anchor the bubble is hidden but keeps its time, and shows again if the anchor
  // returns before that.
  if (!at) return null;
  const words = text || t('chatVoiceNote');
  return (
    <p
      className="velkari-chat-bubble"
      role="status"
      aria-label={`${name}: ${words}`}
      style={{ left: at.x, top: at.y }}
    >
      <bdi>
        <WrittenText>{words}</WrittenText>
      </bdi>
    </p>
  );
}
