/*
 * Runs the real engine in a browser and breaks it on purpose: closed during its start, failing or
 * endless downloads, faulty models, a document replaced halfway and a lost graphics context.
 * `whenLoading` ties an action to the loading progress in `worldUiStore`, which makes the moment
 * of a disturbance repeatable. Results are read from the stores, from the ids of the pieces in the
 * scene and from the pixels of stills. The stores outlive a single engine, and several tests
 * depend on what is left in them.
 */
import { EngineStore } from '@babylonjs/core/Engines/engineStore.js';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { usePreferences } from '#core/preferences/preferences.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { createTestOffice } from '#rules/office/test-office.ts';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { testEntity } from '#world/scene/testing/test-scene.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import type { EngineOnPage } from './testing/engine-on-page.ts';
import { mountTestEngine, startTestEngine } from './testing/test-engine.ts';

afterEach(() => vi.restoreAllMocks());

/**
 * Acts once, at the first report that reaches `percent`. Progress may jump past the exact number,
 * so 24 also fires on 30.
 */
function whenLoading(percent: number, act: () => void): void {
  const stop = worldUiStore.subscribe(({ loading }) => {
    if (loading < percent) return;
    stop();
    // Put off until the store has told its other listeners, so that `act` does not close an engine
    // in the middle of an update.
    queueMicrotask(act);
  });
}

function shownIds({ inside }: EngineOnPage): string[] {
  // Meshes that belong to no piece yield an empty list and drop out. A piece made of several
  // meshes is counted once through the set.
  const pieces = inside.scene().meshes.flatMap((mesh) => inside.build.pieceOf(mesh)?.id ?? []);
  return [...new Set(pieces)].sort();
}

test.each([5, 24, 87, 98])(
  'disposed at %i percent, a start ends without a trace',
  async (percent) => {
    // These spies only record and still print, so an unexpected complaint can be read in the
    // output.
    const complaints = [vi.spyOn(console, 'error'), vi.spyOn(console, 'warn')];
    const { engine, close } = mountTestEngine();
    const changedLater = vi.fn();
    let stopWatching = () => {};
    whenLoading(percent, () => {
      close();
      // Watching begins after `close`, so what closing itself changes at once does not count. Any
      // later change would come from work that outlived the engine.
      stopWatching = worldUiStore.subscribe(changedLater);
    });
    await engine.start(createTestOffice());

    // Long enough for the downloads that were under way to arrive.
    await fetch(assetRegistry.get('VK-DK-001')?.model ?? '');
    // An engine that still listened to the preferences would react to this and show up in the
    // checks below.
    usePreferences.getState().setSetting('quality', 'high');
    stopWatching();
    expect(changedLater).not.toHaveBeenCalled();
    expect(worldUiStore.getState().loading).toBeLessThan(100);
    // Babylon lists its engines here until they are disposed.
    expect(EngineStore.Instances).toEqual([]);
    expect(complaints.flatMap((complaint) => complaint.mock.calls)).toEqual([]);
  },
);

test('disposed in the middle of everything, it leaves the page usable for the next', async () => {
  const first = await startTestEngine();
  builderToolStore.setState({ dirty: true, canUndo: true, tool: 'wall', gridSize: 1 });
  first.engine.teleportToRoom('meeting');
  // Deliberately not awaited: both must still be under way when the engine closes, and must then
  // reject instead of hanging.
  const underWay = [first.engine.buildMode(true, 'desktop'), first.engine.captureStill('top', 64)];
  first.close();
  expect(await Promise.allSettled(underWay)).toMatchObject([
    { reason: { name: 'AbortError' } },
    { reason: { name: 'AbortError' } },
  ]);

  // Closing puts the state of the session back, but `gridSize` keeps the 1 that was set above.
  const tools = { busy: false, dirty: false, canUndo: false, tool: 'select', gridSize: 1 };
  expect(builderToolStore.getState()).toMatchObject(tools);

  const { engine } = mountEngineAfter();
  await engine.start(createTestOffice({ entities: [] }));
  expect(worldUiStore.getState()).toMatchObject({ fading: false, loading: 100, toast: null });
  expect(await engine.buildMode(true, 'desktop')).toBe(true);
});

/** Unlike a test's first engine, it meets the stores as the last one left them. */
function mountEngineAfter(): EngineOnPage {
  // Taken before mounting and put back after it, which undoes whatever mounting writes to the
  // stores.
  const left = [worldUiStore.getState(), builderToolStore.getState()] as const;
  const mounted = mountTestEngine();
  worldUiStore.setState(left[0]);
  builderToolStore.setState(left[1]);
  return mounted;
}

test('a start that fails says why', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(window, 'fetch').mockImplementation(async () => new Response('', { status: 503 }));
  // The start resolves even though it fails; the reason is found in the store.
  await mountTestEngine().engine.start(createTestOffice());
  expect(worldUiStore.getState().error).toMatch(/pack index unavailable$/);
});

test('a start whose files never come gives up', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { fetch } = window;
  // Requests for models get a promise that never settles, while all others reach the network.
  vi.spyOn(window, 'fetch').mockImplementation((path, init) =>
    String(path).includes('.glb') ? new Promise(() => {}) : fetch(path, init),
  );
  // Only intervals are faked; promises and `setTimeout` keep running in real time, so the other
  // downloads can finish.
  vi.useFakeTimers({ toFake: ['setInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  const starting = mountTestEngine().engine.start(createTestOffice());
  await vi.waitFor(() => {
    // The clock is moved again at each attempt, because an interval that starts late would miss a
    // single jump.
    vi.advanceTimersByTime(30_000);
    expect(worldUiStore.getState().error).toBe('The office took too long to arrive.');
  }, 20_000);
  // Giving up must also end the start itself, not just show the message.
  await starting;
});

test('missing and broken models, an unusable look and a blocked entrance keep nobody out', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const desk = assetRegistry.get('VK-DK-001');
  // A real desk with a few fields replaced. Without the levels of detail, no other model file of
  // the desk can be used.
  const asset = (id: string, model: string, procedural: boolean) => ({
    ...desk,
    ...{ id, model, procedural, packId: 'faulty', lod: [] },
  });
  // The first points to a model that is missing, the other two to a JSON file that is no model.
  // Only `hopeless` may not be built procedurally either.
  const assets = [
    asset('missing', '/assets/missing.glb', true),
    asset('broken', '/assets/packs/index.json', true),
    asset('hopeless', '/assets/packs/index.json', false),
  ];
  assetRegistry.registerPack({
    id: 'faulty',
    name: 'Faulty',
    version: '1.0.0',
    license: '-',
    assets,
  });
  // The index serves as the position: the three desks stand at x 0, -2 and -4.
  const entities = [
    ...assets.map(({ id }, x) => testEntity(id, { assetId: id, entityType: 'desk', x: -2 * x })),
    testEntity('block', { x: 1.5, z: -1.5, properties: { width: 9, depth: 9 } }),
  ];
  const appearance = { ...toCharacterRecipe({ presetId: 'casual' }), hairColor: 'none' };

  const office = await startTestEngine(
    createTestOffice({ worldId: crypto.randomUUID(), entities }),
    { appearance },
  );
  const { engine } = office;
  // `missing` and `broken` appear in spite of their files, and only `hopeless` is absent.
  expect(shownIds(office)).toEqual(['block', 'broken', 'missing']);
  // One unusable colour replaces the whole look: the preset is no longer the `casual` that was
  // asked for.
  expect(engine.getAppearance().presetId).toBe('business');

  // The object that cannot be built is left out, and holds up nothing else.
  expect(await engine.buildMode(true, 'desktop')).toBe(true);
  await engine.placeAsset('VK-PL-001', { x: -4, y: 0, z: 4 });
  await engine.save();
  // The three pieces from the start and the one just placed.
  expect(shownIds(office)).toHaveLength(4);
  expect(await engine.buildMode(false, 'desktop')).toBe(true);
});

test('a document that changes while it is being built ends as the newer one', async () => {
  const office = mountTestEngine();
  const newer = createTestOffice({ walls: [], entities: [testEntity('only', { x: -3 })] });
  // A promise runs its function at once, so the listener is in place before the start below. It
  // resolves with the import, which makes the test wait for both.
  const importing = new Promise((resolve) =>
    whenLoading(24, () => resolve(office.engine.importWorld(JSON.stringify(newer)))),
  );
  await Promise.all([office.engine.start(createTestOffice()), importing]);
  await office.frames(20);
  const { scene, collision } = office.inside;
  expect(worldUiStore.getState()).toMatchObject({ error: null, loading: 100, builder: true });
  expect(shownIds(office)).toEqual(['only']);
  // Neither the scene nor the collision data may keep anything of the older document.
  expect(scene().getTransformNodeByName('desk-1')).toBeNull();
  expect(collision()?.isFree({ x: -1.8, z: 1 }, 'ground')).toBe(true);
});

test('after a lost graphics context the same picture is back, with what was edited meanwhile', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const office = mountTestEngine({ drawsPixels: true });
  const { engine, canvas, inside } = office;
  usePreferences.setState({ quality: 'medium', shadows: true });
  const entities = createTestOffice().entities.slice(0, 1);
  await engine.start(createTestOffice({ worldId: crypto.randomUUID(), entities, walls: [] }));
  await engine.buildMode(true, 'desktop');
  const before = await stillPixels(office);
  // Guards the comparison below: two blank pictures would match as well.
  expect(new Set(before).size).toBeGreaterThan(100);

  const context = canvas.getContext('webgl2')?.getExtension('WEBGL_lose_context');
  // Listens before the loss is triggered, so the event cannot be missed.
  const lost = new Promise((resolve) => inside.engine.onContextLostObservable.addOnce(resolve));
  context?.loseContext();
  await lost;
  // Placed while there is no context to draw with. The edit has to survive until the context is
  // restored.
  await engine.placeAsset('VK-DK-001', { x: -4, y: 0, z: -4 });
  await new Promise((resolve) => setTimeout(resolve));
  context?.restoreContext();

  // Restoring takes time, so new stills are taken until one matches. The mean tolerates small
  // differences, and the count below proves that the added piece is there.
  await expect.poll(async () => difference(before, await stillPixels(office))).toBeLessThan(1);
  expect(shownIds(office)).toHaveLength(2);
});

/**
 * Decodes the still into raw bytes, four for each pixel, so that pictures can be compared number
 * by number.
 */
async function stillPixels({ engine }: EngineOnPage): Promise<Uint8ClampedArray> {
  const { dataUrl } = await engine.captureStill('overview', 160);
  const picture = await createImageBitmap(await (await fetch(dataUrl)).blob());
  const context = new OffscreenCanvas(picture.width, picture.height).getContext('2d');
  context?.drawImage(picture, 0, 0);
  return context?.getImageData(0, 0, picture.width, picture.height).data ?? new Uint8ClampedArray();
}

/** The mean over all channels, from 0 to 255. */
function difference(a: Uint8ClampedArray, b: Uint8ClampedArray): number {
  // For 10, 20 against 13, 20 the sum is 3 and the mean 1.5. Values missing from `b` count as 0;
  // an empty `a` gives NaN.
  return a.reduce((sum, value, index) => sum + Math.abs(value - (b[index] ?? 0)), 0) / a.length;
}
