import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { useFleeting } from '#core/async/use-fleeting.ts';

/** Long enough for the thread to take it; one that is shown later must not jump again. */
const TARGET_MS = 2000;

export function useJumpTarget(engine: ChatEngine) {
  const [target, setTarget] = useFleeting<{ conversationId: string; messageId: string }>(TARGET_MS);
  return {
    jumpTarget: target?.conversationId === engine.selectedId ? target.messageId : null,
    async jumpTo(conversationId: string, messageId: string): Promise<void> {
      setTarget(null);
      if (await engine.open(conversationId)) setTarget({ conversationId, messageId });
    },
  };
}
