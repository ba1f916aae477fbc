import { communicationsPanelStore as panel } from '#world/state/communications-panel-store.ts';
import type { Conversations } from './conversations.ts';

type Partner = { userId: string } | { visitId: string };

/** Other areas ask for a chat through the panel's store. Of several engines, the first takes it. */
export function takePanelRequests(chat: Conversations): () => void {
  const { session, list } = chat;

  function isOpenWith(partner: Partner): boolean {
    const open = list.find(session.state.selectedId);
    const ids = open?.kind === 'direct' ? open.participants.map(({ userId }) => userId) : [];
    return 'userId' in partner && ids.includes(partner.userId);
  }

  const openDirect = (partner: Partner) =>
    session.run(async () => {
      // The dock shows at once: what is typed for this person must not go to the last one.
      if (!isOpenWith(partner)) chat.close();
      const conversation = await session.api.startDirect(partner);
      list.upsert(conversation);
      await chat.open(conversation.id);
    });

  // Clearing tells every watcher at once, this one too, so each request is read afresh.
  function takeOne(): void {
    const asked = panel.getState();
    if (asked.hasDock && !session.isFullMessenger) return;
    const { requestedConversationId: id, requestedDirectUserId: userId } = asked;
    const visitor = asked.requestedDirectTarget?.kind === 'guest' && asked.requestedDirectTarget;
    if (asked.requestedGeneral) {
      panel.setState({ requestedGeneral: false });
      session.run(async () => chat.open((await session.api.general()).id));
    } else if (id) {
      panel.setState({ requestedConversationId: null });
      session.run(() => chat.open(id));
    } else if (userId) {
      panel.setState({ requestedDirectUserId: null, requestedDirectTarget: null });
      openDirect({ userId });
    } else if (visitor) {
      panel.setState({ requestedDirectTarget: null });
      openDirect({ visitId: visitor.id });
    }
  }

  const stop = panel.subscribe(takeOne);
  takeOne();
  return stop;
}
