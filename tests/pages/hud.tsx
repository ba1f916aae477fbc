// The heads-up display over a still picture of the headquarters; with "?guest" it is a visitor's.
import '#core/kit/styles/base.css';
import { createRoot } from 'react-dom/client';
import { voiceStore } from '#communications/media/spatial-voice.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { ROLE_TEMPLATES } from '#rules/people/role-permissions.ts';
import { aPlayer } from '#world/engine/testing/a-player.ts';
import { WorldEngine } from '#world/engine/world-engine.ts';
import { ExitBar } from '#world/page/frame/exit-bar.tsx';
import { LoadingScreen } from '#world/page/frame/loading-screen.tsx';
import { ErrorScreen } from '#world/page/frame/notice-screens.tsx';
import { SpatialHud } from '#world/page/hud/spatial-hud.tsx';
import { OVERLAYS } from '#world/page/overlays/overlay-table.ts';
import { installOverlays } from '#world/page/overlays/overlays.tsx';
import { aMemberSession, arriveIn, HudStage } from '#world/page/testing/hud-stage.tsx';
import { WorldVoice } from '#world/page/voice/world-voice.tsx';
import { worldAnchorStore } from '#world/state/anchor-store.ts';
import type { WorldSession } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { OfficeRepository } from '#world/storage/offices-on-this-device.ts';

declare global {
  var hud: typeof stores;
}

/**
 * The three stores behind the display. A test reaches them through the global `hud` and can change
 * the picture after it has been drawn.
 */
const stores = { ui: worldUiStore, voice: voiceStore, live: useLiveStore };
const query = new URLSearchParams(location.search);
const isGuest = query.has('guest');
const isArabic = query.get('lang') === 'ar';
const exit = {
  label: isArabic ? 'مغادرة' : 'Leave',
  badge: isArabic ? 'من الضيوف' : 'Guest',
  onExit() {},
};

/**
 * Each person has two places: `at` is a fraction of the window, across and then down, for the
 * anchor store, while `x` and `z` are the position in the world for the live store. Nothing here
 * derives one from the other, so whoever moves a person has to change both.
 */
const PEOPLE = [
  { name: 'Omar Haddad', status: 'online', at: [0.56, 0.42], x: 6, z: 5 },
  { name: 'سارة القحطاني', status: 'away', at: [0.36, 0.56], x: -2, z: 4 },
  { name: 'Ines Carvalho', status: 'do_not_disturb', at: [0.3, 0.34], x: -8, z: -4 },
  { name: 'Anna Schwarzenberger-Hohenfels', status: 'online', at: [0.62, 0.64], x: 9, z: 6 },
] as const;

/**
 * Gives whole pixels of the present window: at 1280 by 720, [0.56, 0.42] becomes x 717 and y 302.
 * The size is read at the call, so the anchors set below do not follow a later resize.
 */
const onScreen = ([across, down]: readonly [number, number]) => ({
  x: Math.round(across * innerWidth),
  y: Math.round(down * innerHeight),
});

installOverlays(OVERLAYS);

const world = await new OfficeRepository().loadTemplate('vk-headquarters');
arriveIn(world);
worldUiStore.setState({ companyBrand: { name: 'Cedar & Palm', logoUrl: null } });
const players = PEOPLE.map(({ name, status, x, z }, index) => {
  // The place in the list decides who is the guest, so putting PEOPLE in another order gives that
  // part to somebody else.
  const actorType = index === 3 ? 'guest' : 'human';
  return aPlayer({
    sessionId: name,
    actorId: name,
    actorType,
    name,
    status,
    position: { x, y: 0, z },
  });
});
// The name doubles as session id and so as the key here. The anchors and the voice state below
// refer to people by the same string, and two equal names would become one entry.
useLiveStore.setState({
  session: aPlayer({ name: 'Layla Haddad' }),
  players: Object.fromEntries(players.map((player) => [player.sessionId, player])),
});
const seat = world.entities.find(({ id }) => id === 'customer-team-seat-1');
worldAnchorStore.setState({
  player: onScreen([0.48, 0.5]),
  players: PEOPLE.map(({ name, at }) => ({ sessionId: name, ...onScreen(at) })),
  focus: seat ? { id: seat.id, roomId: null, ...onScreen([0.66, 0.53]) } : null,
});
// The member's page starts with voice on and one person both heard and speaking. For a guest the
// voice store is left as it is, and `WorldVoice` is rendered instead.
if (!isGuest) {
  const hearing = { hearing: ['Omar Haddad'], speaking: { 'Omar Haddad': true } } as const;
  const media = { camera: true, screen: true };
  voiceStore.setState({ enabled: true, context: 'spatial', media, ...hearing });
}

const session: WorldSession = isGuest
  ? { mode: 'guest', displayName: 'Anna', organizationName: 'Cedar & Palm', visitToken: 'visit' }
  : aMemberSession(ROLE_TEMPLATES[0].permissions);

function Office() {
  // Setting `error` through `hud.ui` swaps the loading screen for the error screen, while the
  // display beneath stays mounted.
  const error = worldUiStore((ui) => ui.error);
  const still = `url(/worlds/templates/vk-headquarters.webp) center / cover`;
  return (
    <>
      <div className="velkari-stage" style={{ background: still }} />
      {isGuest && <ExitBar exit={exit} isLive />}
      <SpatialHud />
      {isGuest && <WorldVoice organizationId="" worldId="" visitToken="visit" />}
      {error === null ? <LoadingScreen /> : <ErrorScreen error={error} exit={exit} />}
    </>
  );
}

// Set after the awaited template, so a test has to wait until `hud` exists.
globalThis.hud = stores;
createRoot(document.getElementById('root') ?? document.body).render(
  <HudStage engine={new WorldEngine(document.createElement('canvas'))} session={session}>
    <Office />
  </HudStage>,
);
