import { useEffect, useEffectEvent } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { useFleeting } from '#core/async/use-fleeting.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';

/** Long enough for the thread to take it; one that is shown later must not jump again. */
const TARGET_MS = 2000;

export function useJumpTarget(engine: ChatEngine) {
  const [target, setTarget] = useFleeting<{ conversationId: string; messageId: string }>(TARGET_MS);

  async function jumpTo(conversationId: string, messageId: string): Promise<void> {
    setTarget(null);
    if (await engine.open(conversationId)) setTarget({ conversationId, messageId });
  }

  // The office has no address that could name a message, so its links ask through the store.
  const requested = communicationsPanelStore(({ requestedMessage }) => requestedMessage);
  const follow = useEffectEvent(jumpTo);
  useEffect(() => {
    if (!requested) return;
    communicationsPanelStore.setState({ requestedMessage: null });
    void follow(requested.conversationId, requested.messageId);
  }, [requested]);

  const jumpTarget = target?.conversationId === engine.selectedId ? target.messageId : null;
  return { jumpTarget, jumpTo };
}
