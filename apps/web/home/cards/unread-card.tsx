import { MessageCircle } from 'lucide-react';
import { unreadTotal } from '#communications/chat/message-list.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useMessengerDock } from '#core/messenger/dock-context.ts';
import { productApi } from '#core/service/product-api.ts';
import { isAwaited, useSource } from '#home/home-sources.ts';
import { useHomeText } from '#home/home-texts.ts';
import { openChatsPanel } from '#world/state/communications-panel-store.ts';
import { Figure, PossibleCard } from './home-card.tsx';

export function UnreadCard() {
  const { h, count } = useHomeText();
  const dock = useMessengerDock();
  const conversations = useSource((org) => productApi.conversations(org).list());
  if (isAwaited(conversations)) return <PossibleCard />;
  if (!conversations.data) return null;

  const unread =
    dock?.engine.status === 'ready' ? dock.engine.unread : unreadTotal(conversations.data);
  return (
    <Card flush aria-label={h('unreadMessages')}>
      <div className="ws-figures ws-unread">
        <MessageCircle />
        <Figure label={h(unread > 0 ? 'unreadMessages' : 'caughtUp')}>{count(unread)}</Figure>
        <SecondaryButton size="sm" onClick={() => (dock ? dock.openDock() : openChatsPanel())}>
          {h('openChats')}
        </SecondaryButton>
      </div>
    </Card>
  );
}
