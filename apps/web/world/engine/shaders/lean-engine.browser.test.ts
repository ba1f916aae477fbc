/*
 * Runs `LeanEngine` in a real browser against its real key-value store and checks that shaders are
 * shared, kept between visits and replaced when unusable. `drawBoxes` stands for one visit: a new
 * engine, a small scene and one rendered frame. `keptBy` ends such a visit by storing its shaders,
 * which the next `drawBoxes` then finds. The store outlives each engine, so tests that depend on
 * its content clear it first.
 */
import { FreeCamera } from '@babylonjs/core/Cameras/freeCamera.js';
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import { Texture } from '@babylonjs/core/Materials/Textures/texture.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { CreateBox } from '@babylonjs/core/Meshes/Builders/boxBuilder.js';
import { Logger } from '@babylonjs/core/Misc/logger.js';
import { Scene } from '@babylonjs/core/scene.js';
import { expect, onTestFinished, test, vi } from 'vitest';
import { openKeyValueStore } from '#core/browser/key-value-store.ts';
import { keepShaders, type ShaderTexts } from './kept-shaders.ts';
import { LeanEngine } from './lean-engine.ts';

test('meshes with narrow and with wide indices share a shader', async () => {
  // Both boxes have the same material, so the width of their indices is all that could split the
  // shader in two.
  const { boxes } = await drawBoxes(Uint16Array, Uint32Array);
  const [narrow, wide] = boxes.map(({ subMeshes }) => subMeshes[0]?.effect?.uniqueId);
  expect(narrow).toBeTypeOf('number');
  expect(wide).toBe(narrow);
});

test('shaders are put together once for all visits with one build', async () => {
  await openKeyValueStore().write({ shaders: undefined });
  const first = await drawBoxes(Uint16Array);
  // The raw source tells where a shader came from: with `#include` lines it was put together from
  // the engine's parts, without them it came from the store.
  expect(first.shader.rawFragmentSourceCode).toContain('#include');
  const kept = await keptBy(first.engine);

  const again = await drawBoxes(Uint16Array);
  expect(again.shader.rawFragmentSourceCode).not.toContain('#include');
  expect(again.shader.vertexSourceCode).toBe(first.shader.vertexSourceCode);
  expect(again.shader.fragmentSourceCode).toBe(first.shader.fragmentSourceCode);
  // A restored context has lost its compiled programs, so the effect must be able to compile again
  // from the kept text.
  await loseGraphics(again.engine);
  await again.scene.whenReadyAsync();
  expect(again.shader.isReady()).toBe(true);

  // The same texts under another label must be ignored, which the returning `#include` shows.
  await keepShaders('another build', kept.texts);
  const updated = await drawBoxes(Uint16Array);
  expect(updated.shader.rawFragmentSourceCode).toContain('#include');
});

test('a kept text that no longer compiles is put together anew, and forgotten', async () => {
  const complaints = vi.spyOn(Logger, 'Error').mockImplementation(() => {});
  onTestFinished(() => complaints.mockRestore());
  await openKeyValueStore().write({ shaders: undefined });
  const { madeFor, texts } = await keptBy((await drawBoxes(Uint16Array)).engine);
  // Only the fragment half is spoilt; names and vertex texts stay, so the entry is still found and
  // then fails to compile.
  const broken = [...texts].map(([name, text]) => [name, { ...text, fragment: 'rubble' }] as const);
  await keepShaders(madeFor, new Map(broken));
  const { shader } = await drawBoxes(Uint16Array);
  expect([shader.isReady(), shader.isSupported]).toEqual([true, true]);
  // The store is emptied without anybody awaiting it, hence the polling. The label stays and only
  // the texts go.
  await vi.waitFor(async () =>
    expect(await openKeyValueStore().get('shaders')).toEqual({ madeFor, texts: new Map() }),
  );
});

test('a device that keeps nothing draws all the same', async () => {
  const refusal = () => {
    throw new DOMException('Private window', 'InvalidStateError');
  };
  // Every transaction throws, so reading at the start and writing in `keepShaders` both fail;
  // neither may disturb the drawing.
  const storage = vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementation(refusal);
  onTestFinished(() => storage.mockRestore());
  const { engine, shader } = await drawBoxes(Uint16Array);
  engine.keepShaders();
  expect(shader.isReady()).toBe(true);
});

test('a picture that never arrives leaves its surface pale, not black', async () => {
  const { scene } = await drawBoxes(Uint16Array);
  const texture = new Texture('data:image/png;base64,bm9uZQ==', scene);
  await vi.waitFor(() => expect(texture.isReady()).toBe(true));
  // Red, green, blue and opacity of a single pixel. A missing buffer becomes an empty list and
  // fails the comparison.
  expect([...new Uint8Array((await texture.readPixels())?.buffer ?? [])]).toEqual([
    220, 200, 168, 255,
  ]);
});

/**
 * `keepShaders` returns before its write is done, so the store is polled. Any stored value ends
 * the wait, which is why callers clear the store before drawing.
 */
function keptBy(engine: LeanEngine) {
  engine.keepShaders();
  return vi.waitFor(async () => {
    const stored = await openKeyValueStore().get('shaders');
    expect(stored).toBeDefined();
    return stored as { madeFor: string; texts: ShaderTexts };
  });
}

type Indices = typeof Uint16Array | typeof Uint32Array;

/**
 * Draws one box for each index type given, all with one material, and returns the first box's
 * effect as `shader`. The engine is disposed when the test finishes.
 */
async function drawBoxes(...kinds: Indices[]) {
  const engine = new LeanEngine(document.createElement('canvas'));
  onTestFinished(() => engine.dispose());
  // The engine has asked before, and so has its answer by then.
  await Promise.allSettled([openKeyValueStore().get('shaders')]);
  const scene = new Scene(engine);
  scene.activeCamera = new FreeCamera('eye', Vector3.Zero(), scene);
  const material = new PBRMaterial('paint', scene);
  const boxes = kinds.map((Kind) => {
    const box = Object.assign(CreateBox('box', {}, scene), { material });
    box.setIndices(new Kind(box.getIndices() ?? []));
    return box;
  });
  await scene.whenReadyAsync();
  scene.render();
  const shader = boxes[0]?.subMeshes[0]?.effect;
  if (!shader) throw new Error('The box has no shader.');
  return { engine, scene, boxes, shader };
}

async function loseGraphics({ _gl: gl, onContextRestoredObservable }: LeanEngine): Promise<void> {
  const loss = gl.getExtension('WEBGL_lose_context');
  // Listens before the loss is triggered, so that the restoration cannot pass unheard.
  const restored = new Promise((resolve) => onContextRestoredObservable.addOnce(resolve));
  // The browser reports the loss in a later task, so the listener added next still hears it.
  loss?.loseContext();
  // Refused until the page has been told of the loss.
  gl.canvas.addEventListener('webglcontextlost', () => setTimeout(() => loss?.restoreContext()));
  await restored;
}
