/*
 * Collects a plain snapshot of a running session by reading its parts at the moment of the call.
 * It changes none of them and keeps nothing between calls, so figures from different moments need
 * separate calls. Scene contents are reduced to counts, while positions are spread into new
 * objects beside the fields that belong to them.
 */
import { useLiveStore } from '#core/live/live-store.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import type { SpatialAudioMixer } from '#xr/surroundings/audio/spatial-audio-mixer.ts';
import type { ComfortOverlay } from '#xr/surroundings/comfort-overlay.ts';
import type { EyeCulling } from '#xr/surroundings/culling/eye-culling.ts';
import type { StaticFreezer } from '#xr/surroundings/culling/static-freezer.ts';
import type { XrControllers } from './input/xr-controllers.ts';
import type { Reveal } from './movement/reveal.ts';
import type { TeleportAim } from './movement/teleport/teleport-aim.ts';
import type { Placement } from './movement/wearer-placement.ts';
import type { XrRig } from './rig/xr-rig.ts';
import type { SessionPanels } from './session-panels.ts';

/**
 * The parts are borrowed: whoever passes them in keeps ownership and disposes of them.
 */
interface Parts {
  access: XrWorldAccess;
  rig: XrRig;
  controllers: XrControllers;
  placement: Placement;
  reveal: Reveal;
  teleport: TeleportAim;
  culling: EyeCulling;
  statics: StaticFreezer;
  /**
   * May be missing, in which case the snapshot reports 0 audio streams.
   */
  audio: SpatialAudioMixer | undefined;
  panels: SessionPanels;
  hasMultiview: boolean;
  comfort: ComfortOverlay;
}

/** A running session in figures, for tests and for whoever looks for a fault. */
export function inspectSession(parts: Parts) {
  const { access, rig, controllers, placement, reveal, teleport, panels, audio } = parts;
  // These are the scene's own collections, so only their lengths go into the result; handing them
  // out would expose lists that change with the scene.
  const { meshes, textures, materials, onPointerObservable } = access.scene();
  const player = access.player();
  // Taken out once, so that the check and the fields below concern the same object; without a
  // proxy the snapshot says `null`.
  const { proxy } = placement;
  return {
    revealed: reveal.isDone,
    rig: { ...rig.rig, floorLevel: rig.floorLevel },
    head: rig.head(),
    headYaw: rig.headYaw(),
    player: player && {
      ...player.position,
      floorId: player.floorId,
      seated: player.seated,
      rotation: player.rotation,
    },
    proxy: proxy ? { ...proxy.position, transiting: proxy.transiting } : null,
    panels: panels.manager.openIds,
    meshes: meshes.length,
    textures: textures.length,
    materials: materials.length,
    observers: onPointerObservable.observers.length,
    detailSkipped: parts.culling.hiddenCount,
    frozen: parts.statics.frozenCount,
    building: panels.build.active,
    buildCarrying: panels.build.carrying,
    buildSelected: panels.build.selected()?.id ?? null,
    buildPlacing: panels.build.placing()?.id ?? null,
    toast: panels.notices.text,
    darkness: parts.comfort.darkness,
    connection: useLiveStore.getState().connection,
    multiview: parts.hasMultiview,
    controllers: controllers.summary,
    teleport: teleport.result,
    teleportHit: teleport.lastHit,
    screenVideo: panels.screenVideo.state,
    audioStreams: audio?.streams ?? 0,
  };
}
