/*
 * Runs the engine in a real browser and looks at it from outside: what its methods answer, what
 * the stores hold, and which meshes and cameras the scene has. Each test starts an engine on a
 * small office and goes through one long chain of steps, where later expectations build on what
 * earlier steps left behind. Moving or removing a step can therefore change the outcome further
 * down. Work that goes on after a call is awaited by polling, by counted frames or by awaitSync.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { usePreferences } from '#core/preferences/preferences.ts';
import { findById } from '#rules/office/editing/entities.ts';
import { createTestOffice } from '#rules/office/test-office.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { worldAnchorStore } from '#world/state/anchor-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { worldText } from '#world/vocabulary/world-texts.ts';
import { pressKey, startTestEngine } from './testing/test-engine.ts';

const ui = () => worldUiStore.getState();
const tools = () => builderToolStore.getState();
const at = (x: number, z: number) => ({ x, y: 0, z });
/**
 * A lifted finger also leaves the canvas, so a real tap ends with pointerleave.
 */
const TAP = ['pointerdown', 'pointerup', 'pointerleave'];

// The spies sit on prototypes that the tests share, so they must go even when an expectation has
// failed before the test's own clean-up.
afterEach(() => vi.restoreAllMocks());

test('alone in an office: routes, jumps, keys, and stores that rest while nothing moves', async () => {
  const world = createTestOffice();
  const [ground] = world.floors;
  const [open] = world.rooms;
  if (!ground || !open) throw new Error('The test office has changed.');
  // A second floor, 4 above the ground, with a room of its own: the target for the refusals and
  // the teleport below.
  world.floors.push({ ...ground, id: 'first', level: 1, elevation: 4 });
  world.rooms.push({ ...open, id: 'loft', floorId: 'first', entry: { x: -2, y: 4, z: 0 } });
  const { engine, inside, frames, canvas, onPage } = await startTestEngine(world);
  const routeLine = () => inside.scene().getMeshByName('walking-route');

  await frames(10);
  // Both references are compared by identity after ten more frames, so a store that writes equal
  // values anew would fail as well.
  const { location } = ui();
  const anchors = worldAnchorStore.getState();
  await frames(10);
  expect(anchors.player).toEqual({ x: 240, y: expect.any(Number) });
  expect(ui().location).toBe(location);
  expect(worldAnchorStore.getState()).toBe(anchors);

  for (const [command, notice] of [
    [() => engine.navigateToRoom('attic'), 'Room not found.'],
    [() => engine.navigateToRoom('loft'), 'Use teleport to reach another floor.'],
    [() => engine.navigateToPoint(at(30, 0)), 'Destination is outside the floor.'],
  ] as const) {
    command();
    expect(ui().toast).toBe(notice);
  }
  usePreferences.setState({ language: 'ar' });
  engine.navigateToPoint(at(30, 0));
  expect(ui().toast).toBe('الوجهة خارج حدود الطابق.');
  usePreferences.setState({ language: 'en' });
  // The player is on the ground floor, and walking does not lead to another one.
  expect(engine.walkTo(at(0, 0), 'first')).toBe(false);

  // Two taps of a finger walk. Escape leaves one thing at a time.
  for (const type of [...TAP, ...TAP]) {
    const { x: clientX, y: clientY } = onPage(at(0, 0));
    const finger = { pointerId: 1, pointerType: 'touch', clientX, clientY };
    canvas.dispatchEvent(new PointerEvent(type, finger));
  }
  expect(routeLine()).not.toBeNull();
  // The first Escape only drops the route and opens nothing. The second finds nothing left to drop
  // and opens the settings.
  pressKey('Escape');
  expect([routeLine(), ui().modal]).toEqual([null, null]);
  pressKey('Escape');
  expect(ui().modal).toBe('settings');
  engine.navigateToRoom('meeting');
  await expect.poll(() => ui().location.roomId).toBe('meeting');
  // Polled on its own, because the line may go a little later than the room is reported.
  await expect.poll(routeLine).toBeNull();

  engine.goTo(at(-2.4, -1.1), 'ground');
  pressKey('e');
  await expect.poll(() => ui().location.seated).toBe(true);
  // Teleporting has to end the sitting too, and the fade must be over before the result counts.
  engine.teleportToRoom('loft');
  await expect
    .poll(ui)
    .toMatchObject({ fading: false, location: { roomId: 'loft', seated: false } });

  // After two presses the player has no anchor on the page; the third arrives at the isometric
  // camera.
  pressKey('v');
  pressKey('v');
  await frames(2);
  expect(worldAnchorStore.getState().player).toBeNull();
  pressKey('v');
  expect(usePreferences.getState().camera).toBe('isometric');

  // Detached passes can leave gaps in the camera's list, which the filter drops. The medium tier
  // has no glow, so the smoothing is the one pass left; without antialiasing there is no pipeline.
  const effects = () => inside.desktopCamera()?._postProcesses.filter(Boolean).length;
  usePreferences.setState({ quality: 'medium' });
  expect(effects()).toBe(1);
  usePreferences.setState({ antialiasing: false });
  expect(effects()).toBe(0);
});

test('edits, drafts, versions and other offices on this device', async () => {
  const { engine, inside } = await startTestEngine();
  const shown = () => engine.getWorld() ?? createTestOffice();
  const { worldId } = shown();
  // Looked up at each call, because the grid comes and goes with build mode.
  const grid = () => inside.scene().meshes.find(({ name }) => name.endsWith('builder-grid'));

  engine.updateLighting({ sun: 1 });
  expect(ui().toast).toBe('Office edits require Build mode.');
  // The second switch is asked for while the first is under way and answers false. Build mode
  // therefore stays on, which the grid and the edits below rely on.
  const switches = [engine.buildMode(true, 'desktop'), engine.buildMode(false, 'desktop')];
  expect(await Promise.all(switches)).toEqual([true, false]);
  expect(grid()?.material?.needAlphaBlending()).toBe(true);

  const { revision } = tools();
  engine.updateLighting({ ambient: 4, sun: -1 });
  engine.updateWorldLook({ floorMaterial: '', zoneOutlines: true });
  await engine.awaitSync();
  // Each of the two calls counts as one revision, though the first changes two values.
  expect(tools()).toMatchObject({ revision: revision + 2, canUndo: true, dirty: true });
  // Values out of range are brought back into it, not refused: ambient 4 is kept as 3 and sun -1
  // as 0.
  expect(shown().lighting).toMatchObject({ ambient: 3, sun: 0 });
  expect(shown().metadata).toEqual({ zoneOutlines: true });

  // A refused placement must not leave anything selected.
  await expect(engine.placeAsset('VK-DK-001', at(-1.8, 1))).rejects.toThrow();
  expect(tools().selection).toBeNull();
  await engine.placeAsset('VK-SE-001', at(-3, -3.5), 270);
  // One turn leads from 270 to 360 degrees, which is kept as 0. Had the press with Ctrl turned the
  // piece as well, the rotation below would be 90.
  pressKey('r');
  pressKey('r', { ctrlKey: true }); // the browser's: it loads the page again
  engine.setEntryPoint(90);
  await engine.awaitSync();
  expect(ui().selected?.transform.rotation.y).toBe(0);
  expect(findById(shown().spawnPoints, 'entrance')?.rotation).toBe(90);

  await engine.publish();
  expect(ui().toast).toBe('Office published locally · version 2');
  // The piece placed above is still selected, so it is the one that goes: 11 entities were
  // published and 10 remain.
  pressKey('Delete');
  await engine.awaitSync();
  await engine.buildMode(false, 'desktop');
  expect([shown().entities.length, grid()]).toEqual([10, undefined]);

  await expect(engine.restoreVersion(7)).rejects.toThrow('Version not found on this device');
  await engine.restoreVersion(2);
  // Version 2 still has the deleted piece, so the count goes from 10 back to 11. The restored
  // office is open for building and counts as unchanged.
  expect([shown().entities.length, ui().builder, tools().dirty]).toEqual([11, true, false]);
  // The state that the restore replaced is kept as an office under a name of its own.
  expect((await engine.listWorlds()).map(({ name }) => name)).toContain(
    'Small office · Before restore',
  );

  // Unsaved work is kept when another office takes its place.
  engine.updateEntity('desk-1', { name: 'Mine' });
  await expect(engine.importWorld('{')).rejects.toThrow('Invalid JSON');
  await engine.importWorld(JSON.stringify(createTestOffice({ entities: [] })));
  // The import has an id of its own, so it does not overwrite the office that is opened again
  // below.
  expect(shown()).toMatchObject({ worldId: expect.stringMatching(/^office-/), entities: [] });
  await engine.openSavedWorld(worldId);
  expect([findById(shown().entities, 'desk-1')?.name, ui().builder]).toEqual(['Mine', false]);
});

test('a full device keeps nobody in build mode, and neither does leaving the page lose an edit', async () => {
  const { engine, close } = await startTestEngine();
  const world = engine.getWorld() ?? createTestOffice();
  const { worldId } = world;
  const sun = () => engine.getWorld()?.lighting.sun;
  await engine.buildMode(true, 'desktop');
  engine.updateLighting({ sun: 1 });
  // The copy is made at sun 1, before the edit to 2, so the two offices can be told apart by that
  // value.
  await engine.saveWorldCopy('Copy');
  const copyId = (await engine.listWorlds()).find(({ name }) => name === 'Copy')?.worldId ?? '';
  engine.updateLighting({ sun: 2 });
  // From here until the mock is restored, each put into IndexedDB fails as it would on a full
  // device.
  const storage = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('The quota has been exceeded.', 'QuotaExceededError');
  });
  // Leaving build mode succeeds although the draft could not be stored; the toast is what tells
  // the person.
  expect(await engine.buildMode(false, 'desktop')).toBe(true);
  expect([ui().builder, ui().toast]).toEqual([false, worldText('draftNotKept')]);
  await engine.openSavedWorld(copyId);
  expect(sun()).toBe(1);
  await engine.openSavedWorld(worldId);
  await engine.buildMode(true, 'desktop');
  // The edit that could not be stored is still there after a visit to the other office.
  expect(sun()).toBe(2);
  storage.mockRestore();

  engine.updateLighting({ sun: 3 });
  // The engine is closed straight after the edit, with no save or wait between. The next engine
  // has to find the 3 all the same.
  close();
  const { engine: next } = await startTestEngine(world);
  await next.buildMode(true, 'desktop');
  expect(next.getWorld()?.lighting.sun).toBe(3);
});

test('the template studio keeps the draft itself, and takes stills that leave no trace', async () => {
  const saveDraft = vi.fn(async () => {});
  const { engine, inside } = await startTestEngine(undefined, { studio: { saveDraft } });
  await engine.buildMode(true, 'desktop');
  await engine.save(true);
  // The studio's function gets the current world along with the flag given to save, and no toast
  // appears.
  expect([saveDraft.mock.lastCall, ui().toast]).toEqual([[engine.getWorld(), true], null]);
  await expect(engine.publish()).rejects.toThrow('Publish this template from Zivarud Uduzaz.');

  // What is edited during a slow save is still unsaved after it.
  saveDraft.mockImplementationOnce(() => engine.placeAsset('VK-PL-001', at(-4, -4)));
  // The mocked save places a piece while it runs, so the edit falls between the start of the save
  // and its end.
  await engine.save();
  expect(tools().dirty).toBe(true);

  const { selection } = tools();
  const still = await engine.captureStill('top', 128);
  const picture = await createImageBitmap(await (await fetch(still.dataUrl)).blob());
  // The height follows from the fixed proportions: 128 / (16 / 9) = 72.
  expect([picture.width, picture.height]).toEqual([128, 72]);
  expect(still.camera).toMatchObject({ preset: 'top', target: [0, 0, 0] });

  // Lets the copy fail after the stage has been cleared, so that the expectations below show
  // whether the camera, the selection and the grid come back after an error.
  vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockImplementation(() => {
    throw new Error('Tainted');
  });
  await expect(engine.captureStill('front', 128)).rejects.toThrow('Tainted');
  expect(inside.scene().activeCamera).toBe(inside.desktopCamera());
  expect(tools().selection).toEqual(selection);
  expect(inside.scene().meshes.some(({ name }) => name.endsWith('builder-grid'))).toBe(true);
});

test('a headset takes over the body and builds; detaching gives the desktop back', async () => {
  const { engine, frames } = await startTestEngine();
  const headset = {
    presenting: true,
    showSelf: false,
    update: vi.fn(),
    networkMovement: () => null,
    dispose: vi.fn(),
  };
  const { build, scene, setQualityOverride, engine: renderer } = engine.attachXr(headset);
  const usualScaling = renderer.getHardwareScalingLevel();
  setQualityOverride({ renderScale: 1 });
  // A lower scaling level means more pixels drawn. The override takes effect at once, without
  // waiting for a frame.
  expect(renderer.getHardwareScalingLevel()).toBe(usualScaling / 2);

  await frames(1);
  expect(await build.setActive(true)).toBe(true);
  await frames(2);
  expect(headset.update).toHaveBeenLastCalledWith(expect.any(Number), true);
  const [deskPart] = scene().getTransformNodeByName('desk-2')?.getChildMeshes() ?? [];
  expect(deskPart && build.pieceOf(deskPart)).toMatchObject({
    id: 'desk-2',
    position: at(-3.5, 1),
  });
  // An unknown id is answered with a sentence and does not throw; null is the sign of success.
  expect(build.move('nothing', at(0, 0), 0)).toBe('Unable to complete this action.');
  expect(build.move('desk-2', at(-3, -3), 90)).toBeNull();
  // The move is answered before the mesh has followed, so its position is read only after the
  // queue and one more frame.
  await engine.awaitSync();
  await frames(1);
  expect(deskPart?.getAbsolutePosition()).toMatchObject({ x: -3, z: -3 });
  // The second desk has just been moved to this very spot, so the placement is refused with a
  // sentence.
  expect(await build.place('VK-DK-001', at(-3, -3), 0)).toEqual(expect.any(String));
  expect(await build.publish()).toBeNull();

  // A copy with equal fields is not the attached object, so detaching it changes nothing.
  engine.detachXr({ ...headset });
  expect(engine.presentingXr).toBe(true);
  engine.detachXr(headset);
  // Detaching lifts the quality override as well, which brings the usual scaling back.
  expect([engine.presentingXr, renderer.getHardwareScalingLevel()]).toEqual([false, usualScaling]);
  engine.attachXr(headset);
  // Another experience takes the place of the attached one, which is then disposed. Called once in
  // all means that detaching above did not dispose it.
  engine.attachXr({ ...headset, dispose() {} });
  expect(headset.dispose).toHaveBeenCalledOnce();
});
