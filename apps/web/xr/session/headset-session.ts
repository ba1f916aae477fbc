/*
 * Builds the parts of a headset session in order of dependence, joins them through callbacks and
 * hands them to one `HeadsetFrame`, which drives them. Callbacks often name constants declared
 * further down, so they may run only once those exist. Parts that need taking down are given to
 * `lifetime` as they are made, so a failure halfway still leaves them with their owner. The
 * platform and the stores are watched last, when everything they can call is in place.
 */
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { logger } from '#core/kit/logger.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { xrStore } from '#world/state/xr-store.ts';
import { SpatialAudioMixer } from '#xr/surroundings/audio/spatial-audio-mixer.ts';
import { ComfortOverlay } from '#xr/surroundings/comfort-overlay.ts';
import { EyeCulling } from '#xr/surroundings/culling/eye-culling.ts';
import { StaticFreezer } from '#xr/surroundings/culling/static-freezer.ts';
import { LobbyDome } from '#xr/surroundings/lobby-dome.ts';
import { NamePlates } from '#xr/surroundings/name-plates/name-plates.ts';
import { XrPerformance } from '#xr/surroundings/performance/xr-performance.ts';
import { HeadsetFrame } from './headset-frame.ts';
import { XrControllers } from './input/xr-controllers.ts';
import { inspectSession } from './inspect-session.ts';
import { ScenePreparation } from './layer/scene-preparation.ts';
import { watchPlatform } from './layer/watch-platform.ts';
import type { WebXrLayer } from './layer/webxr-layer.ts';
import { interact } from './movement/interacting.ts';
import { Jumps } from './movement/jumps.ts';
import { MovingAbout } from './movement/moving-about.ts';
import { Reveal } from './movement/reveal.ts';
import { TeleportAim } from './movement/teleport/teleport-aim.ts';
import { Teleporting } from './movement/teleporting.ts';
import { Turning } from './movement/turning.ts';
import { Walking } from './movement/walking.ts';
import { Placement, type Wearer } from './movement/wearer-placement.ts';
import { ConnectionWatch } from './notices/connection-watch.ts';
import { watchStores } from './notices/store-reactions.ts';
import { XrRig } from './rig/xr-rig.ts';
import { runCommands } from './routing/commands.ts';
import { openSessionPanels, type PanelOwner } from './session-panels.ts';

interface Surroundings extends WebXrLayer {
  access: XrWorldAccess;
  wearer: Wearer;
  owner: PanelOwner;
  leave(path?: string): void;
  decideKnock(knockId: string, accept: boolean): void;
  /** The graphics card has let go of the page. */
  onContextLost(): void;
}

/**
 * Derived from the function, so a change to what it returns changes this type too.
 */
export type HeadsetSession = Awaited<ReturnType<typeof openHeadsetSession>>;

/**
 * Everything that exists only while the headset shows the office. The one place where its concerns
 * meet: each names what it uses, and `lifetime` takes all of it down again.
 */
export async function openHeadsetSession(surroundings: Surroundings, lifetime: Lifetime) {
  const { xr, access, wearer, owner, hasMultiview } = surroundings;
  const { sessionManager, camera } = xr.baseExperience;
  const scene = access.scene();

  const rig = lifetime.own(new XrRig(sessionManager, camera));
  // Tracking has to be set up before the rest is built on the rig. If this rejects, `lifetime`
  // already owns the rig.
  await rig.init();
  const controllers = lifetime.own(new XrControllers(scene, xr.input, xr.pointerSelection));
  // Uses `placement`, `jumps` and `panels`, which are declared below. Calling it before those
  // lines have run would throw a ReferenceError.
  const recentre = () => {
    placement.recentre();
    if (!placement.isFirstPerson) jumps.flash();
    panels.routing.bringHere(panels.manager.openIds);
    controllers.pulse(undefined, 0.3, 30);
  };
  const panels = openSessionPanels(
    {
      scene,
      access,
      controllers,
      owner,
      wearer,
      head: () => rig.headPose(),
      // Wrapped in a function because `movement` does not exist yet. The actions below defer
      // `jumps` in the same way.
      interact: () => movement.interact(),
      actions: {
        walkTo: (point, floorId) => jumps.walkTo(point, floorId),
        safeSpot: () => jumps.toSafeSpot(),
        recenter: recentre,
        exitVr: surroundings.leave,
        decideKnock: surroundings.decideKnock,
      },
    },
    lifetime,
  );
  const { notify } = panels;
  const teleport = lifetime.own(new TeleportAim(scene, access));
  const comfort = lifetime.own(new ComfortOverlay(scene, camera));
  const lobby = lifetime.own(new LobbyDome(scene));
  // Undefined when the mixer cannot be made. The session goes on without it, so each use has to
  // allow for that.
  const audio = openMixer(lifetime);
  // Browsers play nothing before the first press.
  let isSoundUnlocked = false;
  const plates = lifetime.own(
    new NamePlates(scene, access, {
      guest: () => panels.context.t('guest'),
      // Worked out at each call, so the hint follows a change of controller or language. Without
      // an A button it is empty.
      talk: () => (controllers.hasButtonA ? `A · ${panels.context.t('hintTalk')}` : ''),
    }),
  );
  const monitor = lifetime.own(new XrPerformance(sessionManager, access));
  // The head is fetched through `frame`, which is created later, so the constructor must not call
  // these functions. With multiview both eyes are drawn in one pass, and `null` is passed in place
  // of separate eye cameras.
  const culling = lifetime.own(
    new EyeCulling(
      scene,
      () => frame.head,
      () => (hasMultiview ? null : camera.rigCameras),
    ),
  );
  const statics = lifetime.own(new StaticFreezer(scene, access));
  // Asks the culling about a mesh at the time of the call, so both work from the same set of
  // exceptions.
  const preparation = lifetime.own(new ScenePreparation(scene, (mesh) => culling.skips(mesh)));

  const { notices, context } = panels;
  const connection = lifetime.own(new ConnectionWatch({ live: access.live(), notices, context }));
  const placement = new Placement({ rig, access, wearer });
  const jumps = new Jumps({ access, comfort, placement, connection, notify });
  const reveal = lifetime.own(
    new Reveal({
      scene,
      access,
      rig,
      lobby,
      placement,
      preparation,
      culling,
      panels: panels.manager,
      onRevealed() {
        panels.manager.close('loading');
        panels.welcome.show();
        // Read when the reveal ends, so a preference changed during loading still counts.
        if (xrStore.getState().preferences.diagnostics) panels.routing.open('diagnostics');
      },
    }),
  );
  const movement = new MovingAbout({
    access,
    controllers,
    comfort,
    connection,
    panels,
    placement,
    jumps,
    teleporting: new Teleporting({ controllers, teleport, jumps, notify }),
    turning: new Turning(rig),
    walking: new Walking({ rig, access, comfort, placement }),
    // The inner call goes to the imported `interact`, not to this method, because a method's short
    // form creates no name in its own body.
    interact() {
      const talkTo = (agentId: string) => panels.routing.open('ailune', { agentId });
      interact({ access, controllers, talkTo });
    },
  });
  // Made after all the parts, since it takes them as values. The culling above reaches it only
  // through a callback.
  const frame: HeadsetFrame = new HeadsetFrame({
    scene,
    xr,
    access,
    rig,
    controllers,
    comfort,
    lobby,
    audio,
    plates,
    monitor,
    culling,
    statics,
    preparation,
    reveal,
    jumps,
    movement,
    panels,
    // The frame calls this after the controllers are updated, so the commands see the presses of
    // the same frame.
    runCommands: () =>
      runCommands({
        controllers,
        toggleMenu: () => panels.routing.toggleMenu(),
        toggleMicrophone: () => panels.context.actions.toggleMicrophone(),
        back: () => panels.routing.back(),
        recentre,
      }),
    unlockSound() {
      // The frame calls this at every press of select, and the flag lets only the first one
      // through.
      if (isSoundUnlocked) return;
      isSoundUnlocked = true;
      audio?.resume();
      // Not awaited, so the frame is not held up while the sound starts.
      void tolerate('Resuming the sound of the meeting', meetingMedia.resumeAudio());
    },
  });

  // Set before the monitor starts, and as a function, so each call gathers current figures. With 3
  // streams in the mixer and 2 people sending pictures, `mediaStreams` is 5.
  monitor.extra = () => ({
    avatars: access.remotePeople().length,
    mediaStreams: (audio?.streams ?? 0) + countSentPictures(),
    referenceSpace: rig.referenceSpaceType,
    input: controllers.summary,
    handTracking: controllers.usingHands,
  });
  await monitor.start();

  watchPlatform({ ...surroundings, controllers, lifetime });
  worldUiStore.getState().setModal(null);
  watchStores({
    lifetime,
    context: panels.context,
    notify: (text) => panels.notices.show(text),
    pulse: (intensity, durationMs) => controllers.pulse(undefined, intensity, durationMs),
    // A function, because the reveal is normally still ahead when the watching begins.
    isRevealed: () => reveal.isDone,
    languageChanged() {
      // Panels already drawn hold text in the old language, so all of them are marked as out of
      // date and the windows get new titles.
      panels.manager.invalidateAll();
      panels.windows.retitle();
    },
    changed: {
      quality: () => monitor.setProfile(),
      refreshRate: () => void monitor.applyRefreshRate(),
      audio(mode) {
        // Without a mixer there is nothing to switch, and the choice stays in the store.
        if (audio) audio.mode = mode;
      },
    },
    viewChanged: () => jumps.changeView(),
  });
  // Gathers the parts afresh at each call, so an inspection shows the state of that moment.
  const inspect = () =>
    inspectSession({
      access,
      rig,
      controllers,
      placement,
      reveal,
      teleport,
      culling,
      statics,
      audio,
      panels,
      comfort,
      hasMultiview,
    });
  // Parts not returned here live on through the frame, the callbacks and `lifetime`.
  return { rig, placement, movement, reveal, frame, panels, inspect };
}

function countSentPictures(): number {
  const { peers } = communicationsPanelStore.getState();
  // Someone who shares both camera and screen counts once, and the wearer's own entry is left out.
  return peers.filter(({ local, camera, screen }) => !local && (camera || screen)).length;
}

function openMixer(lifetime: Lifetime): SpatialAudioMixer | undefined {
  try {
    // Owned before its mode is set, so it is still taken down if setting the mode throws.
    const mixer = lifetime.own(new SpatialAudioMixer());
    mixer.mode = xrStore.getState().preferences.audio;
    return mixer;
  } catch (failure) {
    logger.warn('Voices are heard without direction', failure);
    return undefined;
  }
}
