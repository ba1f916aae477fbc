/*
 * Puts a visitor into the office: loads the world's page, hands it the visit's token and look, and
 * lays the side panel over it. Leaving, by the page's exit or by the panel, always goes through
 * the flow, which then changes the screen. A failed live connection makes the flow check the visit
 * at once.
 */
import { useEffect } from 'react';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { useCode } from '#core/routes/lazy-page.tsx';
import type { Arrived, VisitFlow } from '#entry/visits/visit-flow.ts';
import { useVisitText } from '#entry/visits/visit-texts.ts';
import type { BaseLookId } from '#rules/avatar/appearance.ts';
import { visitBadgeKey } from './panel-rules.ts';

async function loadOffice() {
  // Imported on demand and side by side, so that the earlier screens of a visit do not wait for
  // the world's code.
  const [{ WorldPage }, { VisitSidePanel }] = await Promise.all([
    import('#world/page/world-page.tsx'),
    import('./visit-side-panel.tsx'),
  ]);
  return { WorldPage, VisitSidePanel };
}

export function OfficeVisit({
  flow,
  token,
  view,
  look,
}: Arrived & { flow: VisitFlow; look: BaseLookId }) {
  const { v } = useVisitText();
  const code = useCode(loadOffice);
  const isShutOut = useLiveStore(({ connection }) => connection === 'failed');
  // Whoever was shown out gets the goodbye now, not a broken office until the next check.
  useEffect(() => {
    if (isShutOut) void flow.checkInside();
  }, [isShutOut, flow]);
  // Stands below the hooks, which React needs to run in the same order on every render.
  if (!code) return <EntryLoading />;

  const { organizationId, organizationName, worldId, visit } = view;
  // No list counts as no rights.
  const capabilities = view.capabilities ?? [];
  const kind = view.entrance?.kind;
  // The name in the visit itself goes before the one in the view.
  const hostName = visit?.hostName ?? view.hostName ?? undefined;
  const leave = () => flow.leaveVisit();
  // A view without a visit still gets the world, but neither a visit token for the session nor the
  // side panel.
  return (
    <code.WorldPage
      entry={{
        kind: 'live',
        organizationId,
        worldId,
        appearance: { presetId: look },
        guestToken: token,
      }}
      session={{
        mode: 'guest',
        displayName: view.displayName ?? '',
        organizationName,
        visitId: visit?.id,
        visitToken: visit && token,
        hostName,
        capabilities,
      }}
      exit={{ label: v('visitLeave'), badge: v(visitBadgeKey(kind)), onExit: leave }}
      overlay={
        visit && (
          <code.VisitSidePanel
            token={token}
            kind={kind}
            hostName={hostName}
            capabilities={capabilities}
            expiresAt={view.expiresAt}
            scope={view.scope}
            onLeave={leave}
            onExpired={() => flow.leaveVisit('expired')}
          />
        )
      }
    />
  );
}
