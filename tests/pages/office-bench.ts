// The office page with instruments: each works alike on an office and on a bare scene.
import './office.ts';
import { SceneInstrumentation } from '@babylonjs/core/Instrumentation/sceneInstrumentation.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { LIVE_VERSION, type PlayerState } from '#contracts/office/live.ts';
import { LOOK_IDS } from '#rules/avatar/appearance.ts';
import { lookPresetAppearance } from '#rules/avatar/looks.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { aPlayer } from '#world/engine/testing/a-player.ts';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';
import { openBareScene } from './bare-scene.ts';

declare global {
  interface Window {
    bench: typeof bench;
  }
}

/** The channel brings 15 states a second, the screen 60 frames. */
const FRAMES_PER_MESSAGE = 4;

/**
 * What is open now, office or bare scene, in the one form that the instruments and `close` need.
 */
let shown: { scene: Scene; close(): void } | undefined;

/** An office, or without a document the bare scene. Both times count from the call. */
async function open(world?: WorldDocument): Promise<{ firstFrameMs: number; revealedMs: number }> {
  const startedAt = performance.now();
  // Either function sets `shown` before its first wait, so `frames` on the next line already finds
  // the new scene.
  const revealed = world ? openOffice(world) : openBare();
  // Started before the reveal is awaited. Asked for afterwards, it would miss the frames drawn
  // while loading and report a later one as the first.
  const firstFrameMs = frames(1).then(() => performance.now() - startedAt);
  await revealed;
  return { firstFrameMs: await firstFrameMs, revealedMs: performance.now() - startedAt };
}

function openOffice(world: WorldDocument): Promise<void> {
  // Not awaited, because the scene is needed while the office still loads. This relies on
  // `window.office` being there as soon as the call returns.
  const revealed = window.openOffice(world);
  shown = { scene: window.office.inside.scene(), close: window.office.close };
  return revealed;
}

async function openBare(): Promise<void> {
  const bare = openBareScene();
  shown = bare;
  await bare.start();
  // The bare scene counts as revealed once two frames have been drawn after its start.
  await frames(2);
}

function close(): void {
  shown?.close();
  shown = undefined;
  // Or the page itself would keep the last engine, and count as a leak.
  Reflect.deleteProperty(window, 'office');
}

function currentScene(): Scene {
  // Without anything opened through the bench, the office that the page itself has opened is
  // measured.
  return shown?.scene ?? window.office.inside.scene();
}

async function frames(count: number): Promise<void> {
  const { onAfterRenderObservable } = currentScene();
  for (let drawn = 0; drawn < count; drawn++) {
    // Each wait is set up after the frame before it, so the frames are counted one by one. It
    // never resolves while the scene draws nothing.
    await new Promise((resolve) => onAfterRenderObservable.addOnce(resolve));
  }
}

/** Every second frame draws the shadow map as well. */
async function drawCalls(): Promise<{ colour: number; shadow: number }> {
  const counters = new SceneInstrumentation(currentScene());
  const calls: number[] = [];
  for (let frame = 0; frame < 3; frame++) {
    await frames(1);
    calls.push(counters.drawCallsCounter.current);
  }
  // The first reading is kept out of the minimum, so that a low one there cannot pass for the
  // colour pass. With 0, 140 and 95 calls, colour is 95 and shadow 45.
  const colour = Math.min(...calls.slice(1));
  return { colour, shadow: Math.max(...calls) - colour };
}

function objectsInView(): number {
  const { meshes, frustumPlanes } = currentScene();
  const inView = meshes.filter((mesh) => mesh.isEnabled() && mesh.isInFrustum(frustumPlanes));
  // Counts pieces and not meshes: several meshes of one piece share its id and count once, and a
  // mesh that belongs to no piece adds nothing.
  const pieces = inView.map(window.office.inside.build.pieceOf);
  return new Set(pieces.flatMap((piece) => piece?.id ?? [])).size;
}

/** In the joined headquarters: others circle around the middle, and the player walks to and fro. */
function gatherCrowd(size: number): void {
  const { engine, inside } = window.office;
  const { floorId } = window.stores.ui.getState().location;
  const envelope = { version: LIVE_VERSION, requestId: '', timestamp: 0 } as const;
  let frame = 0;

  function walker(index: number): Pick<PlayerState, 'sessionId' | 'position' | 'timestamp'> {
    // Number 10 circles at 3.2 metres. Dividing the angle by the radius gives everybody the same
    // pace, one metre along the circle in 60 frames, and neighbours start 2.4 radians apart
    // instead of in a row.
    const radius = 2 + index * 0.12;
    const angle = index * 2.4 + frame / 60 / radius;
    const x = Math.cos(angle) * radius;
    const z = Math.sin(angle) * radius;
    return { sessionId: `other-${index}`, position: { x, y: 0, z }, timestamp: frame + 1 };
  }

  const indexes = Array.from({ length: size }, (_, index) => index);
  // Everybody is announced before the first movement is sent, and under the ids that `walker`
  // uses, so that the movements find players to move. The looks repeat once the list of them is
  // used up.
  for (const index of indexes) {
    const look = lookPresetAppearance(LOOK_IDS[index % LOOK_IDS.length] ?? 'casual');
    const appearance = { ...aPlayer().appearance, appearance: look };
    const payload = aPlayer({ ...walker(index), floorId, appearance, animation: 'walk' });
    engine.live.receive({ ...envelope, type: 'player.spawned', payload });
  }
  inside.engine.onBeginFrameObservable.add(() => {
    frame += 1;
    if (frame % FRAMES_PER_MESSAGE !== 0) return;
    const players = indexes.map(walker);
    engine.live.receive({ ...envelope, type: 'player.movements', payload: { players } });
    const player = inside.player();
    // A new walk begins when the last has ended; otherwise the route would start afresh with every
    // message.
    if (!player || player.navigating) return;
    const { roomId } = window.stores.ui.getState().location;
    // From any room but the lobby the way leads to the lobby, and from there to the living room.
    engine.navigateToRoom(roomId === 'lobby' ? 'living-room' : 'lobby');
  });
}

const bench = { open, close, frames, drawCalls, objectsInView, skipDrawing, gatherCrowd };
window.bench = bench;
