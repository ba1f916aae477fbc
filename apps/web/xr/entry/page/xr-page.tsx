import { useEffect, useReducer, useRef } from 'react';
import { useDocumentDirection } from '#core/entry/document-direction.ts';
import { logger } from '#core/kit/logger.ts';
import { ThemeController } from '#core/preferences/office-theme.tsx';
import { findMembership } from '#core/session/memberships.ts';
import { canOpenArea } from '#core/session/navigation-areas.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { useRosterPoll } from '#world/company/agents/roster.ts';
import { useCalledAgent } from '#world/company/agents/use-called-agent.ts';
import { WorldEngine } from '#world/engine/world-engine.ts';
import { useEngineOn } from '#world/page/frame/use-engine.ts';
import { WorldVoice } from '#world/page/voice/world-voice.tsx';
import { WorldClientContext } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { launchedAsXrApp } from '#world/state/xr-device.ts';
import { xrStore } from '#world/state/xr-store.ts';
import { useHeadset } from './use-headset.ts';
import { XrCard } from './xr-card.tsx';
import '#world/page/world-page.css';
import './xr-page.css';

/** What a headset's browser opens. All but the way in happens inside the headset. */
export function XrApp() {
  const [wearers, countWearer] = useReducer((count: number) => count + 1, 1);
  useDocumentDirection();
  useXrDocument();
  useFreshUser();
  const isLaunch = wearers === 1 && launchedAsXrApp();
  return <Entrance key={wearers} entersByItself={isLaunch} onAbandoned={countWearer} />;
}

interface EntranceProps {
  entersByItself: boolean;
  /** Its wearer has signed out or left the company, or somebody else is signed in now. */
  onAbandoned(): void;
}

/** For one wearer: whoever comes next does not find the office of the one before. */
function Entrance({ entersByItself, onAbandoned }: EntranceProps) {
  const stage = useRef<HTMLDivElement>(null);
  const engine = useEngineOn(stage, createEmptyEngine);
  const headset = useHeadset(engine, entersByItself);
  const { office, hasLeft } = headset;
  const me = useSessionStore((session) => session.me);
  const isLoaded = worldUiStore(({ loading }) => loading === 100);
  const membership = office && findMembership(me, office.org);
  const isOfficeShown = hasLeft && isLoaded && office !== null;
  const isSignedOut = useSessionStore(({ status }) => status === 'anonymous');
  const isOthers = me !== null && me.user.id !== office?.me.user.id;
  const hasNoOffice = hasLeft && (me ? !membership : isSignedOut);
  const isAbandoned = office !== null && (isOthers || hasNoOffice);
  useEffect(() => {
    if (isAbandoned) onAbandoned();
  }, [isAbandoned, onAbandoned]);

  return (
    <main className="vk-app velkari-xr" data-world={isOfficeShown}>
      <ThemeController />
      <div ref={stage} className="velkari-stage" inert />
      {office && (
        <WorldVoice organizationId={office.org} worldId={office.worldId} askOnEntry={false} />
      )}
      {engine && office && canOpenArea(membership, 'ailune') && (
        <WorldClientContext value={engine}>
          <AiPeople organizationId={office.org} worldId={office.worldId} />
        </WorldClientContext>
      )}
      <XrCard
        {...headset}
        flatOffice={isOfficeShown && membership ? { membership, id: office.worldId } : null}
      />
    </main>
  );
}

/** An engine whose scene the headset can use before there is an office. */
function createEmptyEngine(canvas: HTMLCanvasElement): WorldEngine | null {
  try {
    const engine = new WorldEngine(canvas);
    engine.prepareScene();
    return engine;
  } catch (failure) {
    logger.error('The 3D engine could not start', failure);
    return null;
  }
}

function AiPeople({ organizationId, worldId }: { organizationId: string; worldId: string }) {
  useRosterPoll(organizationId, worldId);
  useCalledAgent();
  return null;
}

/** Asks again whenever the headset comes or goes: the wearer may have signed in or out inside. */
function useFreshUser(): void {
  const phase = xrStore((xr) => xr.phase);
  useEffect(refreshUser, [phase]);
  useEffect(() => {
    // Another tab may have signed in somebody else. A known user stays on the page meanwhile.
    const onReturn = () => useSessionStore.getState().me && refreshUser();
    window.addEventListener('focus', onReturn);
    return () => window.removeEventListener('focus', onReturn);
  }, []);
}

function refreshUser(): void {
  const { load } = useSessionStore.getState();
  load().catch((failure: unknown) => logger.debug('The session was not refreshed', failure));
}

/** Its own title, and the manifest that lets a headset install it as an application. */
function useXrDocument(): void {
  useEffect(() => {
    const before = document.title;
    document.title = 'Velkari XR';
    const manifest = document.createElement('link');
    Object.assign(manifest, { rel: 'manifest', href: '/xr/manifest.webmanifest' });
    document.head.append(manifest);
    return () => {
      document.title = before;
      manifest.remove();
    };
  }, []);
}
