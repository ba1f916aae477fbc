/** Until then, the conversation may have been loaded again from before the reply. */
const FELT_FOR_MS = 10_000;

const replies = new Map<string, Promise<unknown>>();

/** A reply changes the ticket too: its assignee, its status and its version. */
export function noteOwnReply(conversationId: string, sending: Promise<unknown>): void {
  replies.set(conversationId, sending);
  const forget = () => {
    if (replies.get(conversationId) === sending) replies.delete(conversationId);
  };
  void sending.finally(() => setTimeout(forget, FELT_FOR_MS));
}

/** Waits for one's own reply. True when the shown ticket may not know of it yet. */
export async function endOfOwnReply(conversationId: string): Promise<boolean> {
  const reply = replies.get(conversationId);
  await reply;
  return reply !== undefined;
}
