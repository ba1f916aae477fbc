/*
 * Sets up what the office page's overlays need in a test, without drawing the 3D view. One helper
 * builds a member session, another puts the shared stores into the state of a fresh arrival, and a
 * component provides engine, session, router and theme to its children. The stores are
 * module-wide, so arriveIn has to run again wherever a test must not see what an earlier one left.
 */
import { type ReactNode, StrictMode } from 'react';
import { MemoryRouter } from 'react-router';
import { voiceSessionStore } from '#assistant/voice-store.ts';
import { voiceStore } from '#communications/media/spatial-voice.ts';
import type { Permission } from '#contracts/accounts/session.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { ThemeController } from '#core/preferences/office-theme.tsx';
import { ACME_ID, memberOf, personWith } from '#core/session/testing/people.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';
import { useWorldDocument } from '#world/page/frame/use-world-document.ts';
import { worldAnchorStore } from '#world/state/anchor-store.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import {
  type MemberSession,
  WorldClientContext,
  type WorldSession,
  WorldSessionContext,
} from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import '#world/page/world-page.css';

/**
 * Pass the permissions that the test is about; without them the member has an empty list. The same
 * membership object is used in the person and beside it, so the two agree.
 */
export function aMemberSession(permissions: readonly Permission[] = []): MemberSession {
  const membership = memberOf({ permissions });
  const me = personWith([membership]);
  return {
    mode: 'member',
    displayName: me.user.name,
    member: { me, membership, organizationId: ACME_ID },
    worldId: 'test-office',
    openWorld() {},
    openDashboard() {},
  };
}

/** The stores as they are when somebody has just come in, alone. */
export function arriveIn(world: WorldDocument): void {
  // The initial state is spread first and the connection set over it, otherwise the initial value
  // would win.
  useLiveStore.setState({ ...useLiveStore.getInitialState(), connection: 'connected' });
  voiceStore.setState(voiceStore.getInitialState());
  voiceSessionStore.setState(voiceSessionStore.getInitialState());
  communicationsPanelStore.setState(communicationsPanelStore.getInitialState());
  worldAnchorStore.setState(worldAnchorStore.getInitialState());

  const fresh = worldUiStore.getInitialState();
  // A world without spawn points falls back to the initial location. A spawn point outside a room
  // has no roomId, and the default turns that into null.
  const { position, floorId, roomId = null } = world.spawnPoints[0] ?? fresh.location;
  const location = { ...fresh.location, position, floorId, roomId, zoneId: null };
  // The fresh state comes first here too, so that world and location are not overwritten by it.
  worldUiStore.setState({ ...fresh, world, location, loading: 100 });
}

interface HudStageProps {
  /** One that was never started will do: its commands do nothing. */
  engine: WorldEngine;
  session: WorldSession;
  children: ReactNode;
}

/** The office page without the 3D view. */
export function HudStage({ engine, session, children }: HudStageProps) {
  useWorldDocument();
  return (
    <StrictMode>
      <MemoryRouter>
        <main className="vk-app velkari-world">
          <ThemeController />
          <h1 className="vk-visually-hidden">Office</h1>
          <WorldClientContext value={engine}>
            <WorldSessionContext value={session}>{children}</WorldSessionContext>
          </WorldClientContext>
        </main>
      </MemoryRouter>
    </StrictMode>
  );
}
