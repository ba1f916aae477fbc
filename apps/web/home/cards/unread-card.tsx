/*
 * Shows the number of unread messages and a button that opens the chats. The number comes from the
 * messenger dock once its engine is ready; if none is ready or on its way, the card loads the
 * conversations itself and adds them up. A placeholder stands in during the wait, and if no number
 * can be had there is no card.
 */
import { MessageCircle } from 'lucide-react';
import { unreadTotal } from '#communications/chat/message-list.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useOfferedDock } from '#core/messenger/dock-context.ts';
import { productApi } from '#core/service/product-api.ts';
import { isAwaited, useSource } from '#home/home-sources.ts';
import { useHomeText } from '#home/home-texts.ts';
import { openChatsPanel } from '#world/state/communications-panel-store.ts';
import { Figure, PossibleCard } from './home-card.tsx';

export function UnreadCard() {
  const { h, count } = useHomeText();
  const { messenger: dock, isComing: isDockComing } = useOfferedDock();
  // Null means unknown and 0 means everything is read, so the checks below compare with null and
  // do not test for truth.
  const counted = dock?.engine.status === 'ready' ? dock.engine.unread : null;
  const isComing = isDockComing || dock?.engine.status === 'loading';
  // In a large company the list is long, and the messenger loads it anyway.
  const own = useSource(
    (org) => productApi.conversations(org).list(),
    counted === null && !isComing,
  );
  if (counted === null && (isComing || isAwaited(own))) return <PossibleCard />;
  const unread = counted ?? (own.data && unreadTotal(own.data));
  if (unread === null) return null;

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
