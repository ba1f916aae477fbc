/*
 * Puts the office page together from the 3D stage, the layers over it and the notices that replace
 * it. `WorldPage` decides whether the office is mounted at all and makes it inert behind a notice
 * on a phone. `Office` hands its stage element to the engine and holds back whatever needs the
 * engine until `worldUiStore` reports a fully loaded world. Loading, errors and the fade are read
 * from that same store.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { classNames } from '#core/kit/styles/class-names.ts';
import { PHONE_QUERY, useMediaQuery } from '#core/kit/styles/use-media-query.ts';
import { ThemeController } from '#core/preferences/office-theme.tsx';
import { VisitorsAtDoor } from '#world/company/notifications/visitors-at-door.tsx';
import {
  WorldClientContext,
  type WorldSession,
  WorldSessionContext,
} from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { ExitBar } from './frame/exit-bar.tsx';
import { LiveLayers } from './frame/live-layers.tsx';
import { LoadingScreen } from './frame/loading-screen.tsx';
import { ErrorScreen, PhoneNotice } from './frame/notice-screens.tsx';
import { useCompanyBrand } from './frame/use-company-brand.ts';
import { useEngine } from './frame/use-engine.ts';
import { useLinkFocus } from './frame/use-link-focus.ts';
import { useReadyStep } from './frame/use-ready-step.ts';
import { useWorldDocument } from './frame/use-world-document.ts';
import { SpatialHud } from './hud/spatial-hud.tsx';
import { OVERLAYS } from './overlays/overlay-table.ts';
import { installOverlays } from './overlays/overlays.tsx';
import { keepMediaOff } from './voice/media-controls.ts';
import type { WorldEntry, WorldExit } from './world-entry.ts';
import './world-page.css';

// Runs once, when the module is imported, and so before any page renders.
installOverlays(OVERLAYS);

export interface WorldPageProps {
  entry: WorldEntry;
  /** Absent for a preview and in the studio. */
  session?: WorldSession;
  exit: WorldExit;
  /** The caller's own layer over the office. */
  overlay?: ReactNode;
}

/** The 3D office with everything drawn over it. For another office, mount it with another key. */
export function WorldPage(props: WorldPageProps) {
  const { entry, session, exit } = props;
  useWorldDocument();
  // The media query stands first because it is a hook: behind `isForPeople` it would be skipped
  // for some entries. Previews and the studio are never treated as on a phone and are drawn at any
  // width.
  const isOnPhone = useMediaQuery(PHONE_QUERY) && isForPeople(entry);
  // Nobody joins unseen from a phone; and nobody is thrown out for making the window narrow.
  const [hasEntered, setHasEntered] = useState(!isOnPhone);
  // Setting a component's own state while it renders makes React render it again at once, before
  // its children. The flag only ever turns true: a page opened at phone width mounts the office
  // once the window widens, and narrowing it later keeps the office mounted.
  if (!isOnPhone && !hasEntered) setHasEntered(true);
  // The notice covers every sign of what the office is sent, and the controls that would end it.
  useEffect(() => (isOnPhone && hasEntered ? keepMediaOff() : undefined), [isOnPhone, hasEntered]);

  return (
    <main className="vk-app velkari-world" data-entry={entry.kind}>
      <ThemeController />
      <div inert={isOnPhone}>{hasEntered && <Office {...props} />}</div>
      {isOnPhone && (
        <PhoneNotice exit={exit}>
          {session?.mode === 'member' && (
            <VisitorsAtDoor organizationId={session.member.organizationId} />
          )}
        </PhoneNotice>
      )}
    </main>
  );
}

function Office({ entry, session, exit, overlay }: WorldPageProps) {
  const stage = useRef<HTMLDivElement>(null);
  const engine = useEngine(stage, entry);
  // Stays undefined until loading is exactly 100, even if the world is already in the store, so
  // nothing below starts on a half-loaded office.
  const worldName = worldUiStore(({ world, loading }) =>
    loading === 100 ? world?.name : undefined,
  );
  const error = worldUiStore((ui) => ui.error);
  // Compared with undefined and not tested for truth, so an office whose name is empty still
  // counts as ready.
  const readyEngine = worldName === undefined ? null : engine;
  useCompanyBrand(entry.kind === 'live' ? entry.organizationId : null);
  useReadyStep(readyEngine, entry);
  // Hooks cannot be skipped, so before the office is ready, or without a member, they are given
  // null or undefined instead.
  useLinkFocus(readyEngine, session?.mode === 'member' ? session.focus : undefined);

  // The stage is drawn in every state, because the engine is tied to that element. Readiness and
  // errors are separate conditions: an error after loading puts the error screen on top without
  // itself unmounting the layers.
  return (
    <>
      <div ref={stage} className="velkari-stage" />
      {isForPeople(entry) && session?.mode !== 'member' && (
        <ExitBar exit={exit} isLive={entry.kind === 'live'} />
      )}
      {readyEngine && entry.kind !== 'preview' && (
        <WorldClientContext value={readyEngine}>
          <WorldSessionContext value={session ?? null}>
            <h1 className="vk-visually-hidden">{worldName}</h1>
            {isForPeople(entry) && <SpatialHud />}
            {entry.kind === 'live' && <LiveLayers entry={entry} />}
            {overlay}
          </WorldSessionContext>
        </WorldClientContext>
      )}
      {error === null ? <LoadingScreen /> : <ErrorScreen error={error} exit={exit} />}
      <TeleportFade />
    </>
  );
}

/**
 * Subscribes by itself, so a fade redraws this one element and not the whole office.
 */
function TeleportFade() {
  const isFading = worldUiStore(({ fading }) => fading);
  return <div className={classNames('velkari-fade', isFading && 'visible')} />;
}

/** A preview and the studio show an office that nobody is in. */
function isForPeople({ kind }: WorldEntry): boolean {
  return kind === 'live' || kind === 'demo';
}
