// The office page with colleagues at work, and a way to stand anywhere in any light.
import './office.ts';
import { LOOK_IDS } from '#rules/avatar/appearance.ts';
import { lookPresetAppearance } from '#rules/avatar/looks.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { type PlanPoint, toRadians } from '#rules/office/geometry/plane.ts';
import { seatAnchor, seatHeight } from '#rules/office/space/seat-anchors.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { RemotePlayer } from '#world/engine/people/remote-player.ts';
import { aPlayer } from '#world/engine/testing/a-player.ts';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';
import { MaterialLibrary } from '#world/scene/materials.ts';
import type { CameraMode } from '#world/scene/play/camera/workplace-camera.ts';

export interface Standpoint extends PlanPoint {
  camera: CameraMode;
  /** Where the player looks, in degrees: 0 is +z, 90 is +x. */
  heading: number;
}

declare global {
  interface Window {
    pictures: { open: typeof open; shoot: typeof shoot };
  }
}

const EVERY_NTH_SEAT = 3;
const SETTLING_FRAMES = 60;

/**
 * Ends the present pause in drawing. It does nothing until `open` has paused the drawing for the
 * first time.
 */
let resumeDrawing = () => {};

async function open(world: WorldDocument): Promise<void> {
  // Awaited further down, so that the observer is in place while the office is still loading.
  const opening = window.openOffice(world);
  const scene = window.office.inside.scene();
  // No earlier: the light's textures are decoded by drawing them.
  scene.onBeforeRenderObservable.addOnce(() => {
    resumeDrawing = skipDrawing();
  });
  await opening;
  const materials = new MaterialLibrary(scene);
  // Seats on the first floor of the document; those on other floors stay empty.
  const seats = world.entities.filter(
    ({ floorId, interactions }) => floorId === world.floors[0]?.id && interactions.includes('sit'),
  );
  // Of ten seats, those at 0, 3, 6 and 9 are taken. The looks below go by the place among the
  // taken ones, so neighbours differ.
  const taken = seats.filter((_, index) => index % EVERY_NTH_SEAT === 0);
  for (const [index, seat] of taken.entries()) {
    const asset = assetRegistry.get(seat.assetId);
    const { position, yaw } = seatAnchor(seat, asset);
    const look = lookPresetAppearance(LOOK_IDS[index % LOOK_IDS.length] ?? 'casual');
    const colleague = new RemotePlayer(
      scene,
      materials,
      aPlayer({
        sessionId: seat.id,
        appearance: { ...aPlayer().appearance, appearance: look },
        floorId: seat.floorId,
        position,
        rotation: toRadians(yaw),
        animation: 'sit',
        seatHeight: seatHeight(seat, asset),
      }),
    );
    // Each frame counts as the same step of 0.1, whatever time has passed, so a pose depends on
    // the number of frames and not on the speed of the machine.
    scene.onBeforeRenderObservable.add(() => colleague.update(0.1, position, seat.floorId));
  }
  // A still waits until all furniture has arrived.
  await window.office.engine.captureStill('current', 16);
}

/** Shows the office from there, or as a whole; gives the picture as a PNG in Base64. */
async function shoot(world: WorldDocument, standpoint?: Standpoint): Promise<string> {
  const { engine, frames, canvas } = window.office;
  await engine.buildMode(true, 'desktop');
  // The player gets to the standpoint by way of a draft whose entry point has been moved there.
  // Without a standpoint the document itself is restored, which undoes the move of an earlier
  // picture. The draft has to be in step with the scene before build mode is left.
  engine.restoreDraft(standpoint ? enteredAt(standpoint, world) : world);
  await engine.awaitSync();
  await engine.buildMode(false, 'desktop');
  engine.changeCamera(standpoint?.camera ?? 'isometric');
  if (standpoint) engine.showEntryPoint();
  else engine.previewFrame();
  // Drawing is still paused here, so the camera and the people can settle before the frames that
  // count.
  await frames(SETTLING_FRAMES);
  await window.office.inside.scene().whenReadyAsync(true);

  // Drawing is on for these two frames alone. The new pause gives a new function, which has to be
  // kept for the next picture.
  resumeDrawing();
  await frames(2);
  resumeDrawing = skipDrawing();
  // Cuts off everything up to the comma of the data URL and leaves the Base64.
  return canvas.toDataURL().replace(/^.*,/, '');
}

function enteredAt({ x, z, heading, camera }: Standpoint, world: WorldDocument): WorldDocument {
  const spawnPoints = world.spawnPoints.map((spawn) =>
    spawn.id === world.settings.defaultSpawnPoint
      ? { id: spawn.id, floorId: spawn.floorId, position: { x, y: 0, z }, rotation: heading }
      : spawn,
  );
  // The camera looks from behind the player, half a turn from the heading: 90 degrees gives a yaw
  // of 270, in radians. The rotation above stays in degrees.
  const entryView = camera === 'isometric' ? {} : { yaw: toRadians(heading + 180) };
  return { ...world, spawnPoints, metadata: { ...world.metadata, entryView } };
}

window.pictures = { open, shoot };
