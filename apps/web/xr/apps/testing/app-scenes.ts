/*
 * Builds panels in different states, together with functions that fill the stores around them. A
 * scene may carry a stage, which writes sample data to the stores, and an act, which drives the
 * panel through its own methods. The stores are shared by the scenes, so what a stage writes
 * outlasts its own scene, and clearStage is there to put initial values back. The sample names mix
 * long with short and left-to-right with right-to-left.
 */
import { voiceSessionStore } from '#assistant/voice-store.ts';
import { voiceStore } from '#communications/media/spatial-voice.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { aPlayer } from '#world/engine/testing/a-player.ts';
import {
  communicationsPanelStore,
  type MeetingPeer,
} from '#world/state/communications-panel-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { type XrMetrics, xrStore } from '#world/state/xr-store.ts';
import { XrAilunePanel } from '#xr/apps/assistant/ailune-panel.ts';
import { XrCalendarPanel } from '#xr/apps/calendar-and-alerts/calendar-panel.ts';
import { XrNotificationsPanel } from '#xr/apps/calendar-and-alerts/notifications-panel.ts';
import { DockPanel } from '#xr/apps/dock/dock-panel.ts';
import { LauncherPanel } from '#xr/apps/dock/launcher-panel.ts';
import { WristButton } from '#xr/apps/dock/wrist-button.ts';
import { XrMailPanel } from '#xr/apps/mail-and-contracts/mail-panel.ts';
import { XrSignPanel } from '#xr/apps/mail-and-contracts/sign-panel.ts';
import { XrMeetingsPanel } from '#xr/apps/meetings/meetings-panel.ts';
import { XrMessagesPanel } from '#xr/apps/messages/messages-panel.ts';
import { XrPeoplePanel } from '#xr/apps/people/people-panel.ts';
import { XrPlacesPanel } from '#xr/apps/people/places-panel.ts';
import { XrDiagnosticsPanel } from '#xr/apps/settings/diagnostics-panel.ts';
import { XrSettingsPanel } from '#xr/apps/settings/settings-panel.ts';
import { XrWorkPanel } from '#xr/apps/work/work-panel.ts';
import type { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';

export interface AppScene {
  panel: XrPanel;
  /** What is true around the panel whenever it is drawn. */
  stage?(): void;
  /** What the wearer does once it has loaded. */
  act?(context: PanelContext): void;
}

/**
 * Fixed answers in place of a real dock; one scene spreads it and replaces libraryOpen.
 */
const dock = {
  openWindows: () => ['work', 'calendar'],
  focusedWindow: () => 'work',
  libraryOpen: () => false,
  canBuild: () => true,
};

const peer: MeetingPeer = {
  identity: 'layla',
  name: 'Layla Haddad',
  local: true,
  microphone: true,
  camera: false,
  screen: false,
  speaking: false,
  quality: 'good',
};
/**
 * The local peer, one who shares a screen with the microphone off, and one who speaks: three
 * states in a single call.
 */
const call = {
  connection: 'connected',
  meeting: { id: 'weekly', title: 'Weekly design review' },
  needsAudio: true,
  peers: [
    peer,
    {
      ...peer,
      identity: 'omar',
      name: 'عمر الربيعي',
      local: false,
      screen: true,
      microphone: false,
    },
    { ...peer, identity: 'sara', name: 'Sara Nasser', local: false, speaking: true },
  ],
} as const;

/**
 * These figures reach both colours of the diagnostics: 71.6 is above 72 - 4 and counts as good,
 * while 14.9 ms exceeds 1000 / 72, about 13.9, and is marked as danger. The null memory is shown
 * as a dash.
 */
const metrics: XrMetrics = {
  fps: 71.6,
  frameMs: 11.2,
  p95Ms: 14.9,
  drawCalls: 182,
  meshes: 640,
  triangles: 412_300,
  textureMB: 96.4,
  avatars: 7,
  mediaStreams: 2,
  rttMs: 34,
  memoryMB: null,
  refreshRate: 72,
  foveation: 0.5,
  viewportScale: 1,
  referenceSpace: 'local-floor',
  input: 'controllers',
  handTracking: false,
};

/**
 * Fills the office with four players, of whom the second is busy and the last a guest. Each gets
 * the room at its own index in the world, or null where there is no such room, so the world must
 * be in the store beforehand for rooms to show.
 */
function people(): void {
  const names = ['Sara Nasser', 'عمر الربيعي', 'Maximiliana von Hohenstein-Weißenburg', 'Hana'];
  const players = names.map((name, index) =>
    aPlayer({
      sessionId: `s${index}`,
      name,
      status: index === 1 ? 'busy' : 'online',
      actorType: index === 3 ? 'guest' : 'human',
      roomId: worldUiStore.getState().world?.rooms[index]?.id ?? null,
    }),
  );
  // Players are keyed by sessionId, the key by which the people list looks them up again at a
  // press.
  useLiveStore.setState({
    connection: 'connected',
    players: Object.fromEntries(players.map((player) => [player.sessionId, player])),
  });
}

function atTheDoor(): void {
  // Supplies the connection and the players; the setState below adds requests and knocks beside
  // them.
  people();
  const roomId = worldUiStore.getState().world?.rooms[0]?.id ?? '';
  useLiveStore.setState({
    guestRequests: [{ visitId: 'v1', name: 'Anna Becker' }],
    knocks: [{ knockId: 'k1', name: 'سارة ناصر', roomId }],
  });
}

const inCall = () => communicationsPanelStore.setState(call);
const unread = (count: number) => communicationsPanelStore.setState({ chatUnread: count });

/** Every panel in its main states; the data comes from the service. */
export function appScenes(): AppScene[] {
  // Some panels are made before the list because their fields are set from outside, or because act
  // needs the same instance as panel.
  const notified = new DockPanel(dock);
  notified.notificationsUnread = 120;
  const leaving = new DockPanel({ ...dock, libraryOpen: () => true });
  // No clock reaches infinity, so the value stays ahead however late the scene is drawn.
  leaving.exitArmedUntil = Number.POSITIVE_INFINITY;
  const waiting = new XrMeetingsPanel();
  waiting.waiting = 'weekly';
  const refused = new XrMeetingsPanel();
  refused.error = 'The meeting is full.';
  const messages = new XrMessagesPanel();
  const ailune = new XrAilunePanel();
  return [
    {
      panel: notified,
      stage() {
        people();
        unread(3);
        voiceStore.setState({ needsAudioGesture: true });
      },
    },
    { panel: leaving, stage: () => useLiveStore.setState({ connection: 'reconnecting' }) },
    { panel: new WristButton(() => {}) },
    { panel: new LauncherPanel(dock) },
    { panel: new XrPeoplePanel(), stage: atTheDoor },
    { panel: Object.assign(new XrPeoplePanel(), { tab: 'company' }) },
    { panel: new XrPeoplePanel() },
    { panel: new XrPlacesPanel() },
    { panel: refused },
    { panel: waiting },
    { panel: new XrMeetingsPanel(), stage: inCall },
    { panel: new XrCalendarPanel() },
    { panel: new XrNotificationsPanel(() => {}) },
    {
      panel: Object.assign(new XrWorkPanel(), { message: { text: 'Saved' } }),
    },
    { panel: Object.assign(new XrWorkPanel(), { section: 'blocked' }) },
    { panel: new XrMessagesPanel() },
    {
      panel: messages,
      // Needs the list to be loaded to select its first entry; an empty or absent list gives null.
      act: (context) => messages.select(context, messages.list.data?.[0] ?? null),
    },
    { panel: new XrAilunePanel() },
    { panel: ailune, act: (context) => void ailune.ask(context, context.t('ailuneSuggestion2')) },
    {
      panel: new XrAilunePanel(),
      stage: () =>
        voiceSessionStore.setState({
          phase: 'speaking',
          heard: 'What is on my calendar today?',
          reply: 'Two meetings: the design review at ten, and a call with Marina at three.',
        }),
    },
    { panel: new XrMailPanel() },
    { panel: new XrSignPanel() },
    ...(['comfort', 'display', 'sound', 'controls'] as const).map((tab) => ({
      panel: Object.assign(new XrSettingsPanel(), { tab }),
      // RUNTIME is declared further down, which works because the function reads it when called,
      // after the module has been evaluated. With both 72 and 90 in it, the display tab includes
      // the refresh rate.
      stage: () => xrStore.setState({ runtime: RUNTIME }),
    })),
    { panel: new XrDiagnosticsPanel(), stage: () => xrStore.setState({ metrics }) },
  ];
}

const RUNTIME = { supportedRates: [72, 90], foveation: true, viewportScale: true };

/** Undoes every `stage`. */
export function clearStage(): void {
  // Just these fields are taken from the initial state, so the rest of the live store keeps what
  // it holds.
  const { guestRequests, knocks, players, connection } = useLiveStore.getInitialState();
  useLiveStore.setState({ guestRequests, knocks, players, connection });
  // The connection is renamed to idle because that name is already taken here by the one of the
  // live store.
  const {
    connection: idle,
    meeting,
    peers,
    chatUnread,
  } = communicationsPanelStore.getInitialState();
  communicationsPanelStore.setState({ connection: idle, meeting, peers, chatUnread });
  voiceSessionStore.setState(voiceSessionStore.getInitialState());
  voiceStore.setState({ needsAudioGesture: false });
  // Null metrics bring back the loading state of the diagnostics panel, and a null runtime removes
  // the choice of refresh rate.
  xrStore.setState({ metrics: null, runtime: null });
}
