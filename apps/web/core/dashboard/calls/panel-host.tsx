import { Suspense, useState } from 'react';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';

const CommunicationsPanel = lazyPage<
  'CommunicationsPanel',
  { organizationId: string; userId: string }
>(() => import('#communications/meetings/communications-panel.tsx'), 'CommunicationsPanel');

/** From the first time it is asked for: a call can start on any page, and goes on over the next. */
export function PanelHost() {
  const { organizationId, me } = useWorkspace();
  const isWanted = communicationsPanelStore(
    ({ open, view, requestedMeetingId }) => (open && view === 'meetings') || requestedMeetingId,
  );
  const [wasWanted, setWasWanted] = useState(false);
  if (isWanted && !wasWanted) setWasWanted(true);
  return (
    wasWanted && (
      <PageBoundary>
        <Suspense>
          <CommunicationsPanel organizationId={organizationId} userId={me.user.id} />
        </Suspense>
      </PageBoundary>
    )
  );
}
