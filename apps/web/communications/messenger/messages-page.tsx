/*
 * Chooses what the messages page shows from the member's rights and the state of the offered dock:
 * the unavailable notice, the messenger, a failure or a placeholder. The order of the checks sets
 * which one wins.
 */
import { MessageCircle } from 'lucide-react';
import { Card } from '#core/kit/page/card.tsx';
import { Page } from '#core/kit/page/page.tsx';
import { EmptyState, SkeletonLines } from '#core/kit/page/states.tsx';
import { messengerRights } from '#core/messenger/dock-access.ts';
import { useOfferedDock } from '#core/messenger/dock-context.ts';
import { PageFailure } from '#core/routes/page-boundary.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useMessengerText } from './messenger-texts.ts';
import { MessengerColumns } from './page/messenger-columns.tsx';

export function MessagesPage() {
  const { membership } = useWorkspace();
  const { messenger, failed } = useOfferedDock();
  // Comes first so that a member without the right never sees the messenger, even if the dock
  // offers one.
  if (!messengerRights(membership).enabled || messenger?.engine.status === 'unavailable') {
    return <Unavailable isAdmin={membership.permissions.includes('company.admin.read')} />;
  }
  // An existing messenger takes precedence over a failure. With neither, loading is still under
  // way and the skeleton shows.
  if (messenger) return <MessengerColumns messenger={messenger} />;
  if (failed) return <PageFailure {...failed} />;
  return (
    <Page>
      <SkeletonLines />
    </Page>
  );
}

function Unavailable({ isAdmin }: { isAdmin: boolean }) {
  const t = useMessengerText();
  // Only those who may read the company administration are pointed to its settings.
  const lead = t(isAdmin ? 'cmHintCheckSettings' : 'cmHintAskAdmin');
  return (
    <Page>
      <Card>
        <EmptyState icon={<MessageCircle />} title={t('unavailable')} lead={lead} />
      </Card>
    </Page>
  );
}
