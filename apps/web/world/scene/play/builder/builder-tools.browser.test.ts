/*
 * Drives the builder's tools in a browser through simulated mouse input and checks the document,
 * the stores and the scene. `startBuilding` sets up a stage with a test office, real commands and
 * enabled tools, and returns helpers to read the preview and to seize the gizmo. Tests name points
 * in the office and have them turned into pixels, so they depend on the camera's position when
 * `pixelOf` is called. The stores are shared by the whole module, which is why they are reset
 * before each test.
 */
import type { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { findById } from '#rules/office/editing/entities.ts';
import { OffFloorError } from '#rules/office/editing/floor-edits.ts';
import { OfficeCommands } from '#rules/office/editing/office-commands.ts';
import { OfficeDocument } from '#rules/office/editing/office-document.ts';
import { TEST_OFFICE } from '#rules/office/test-office.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { tagsOf } from '#world/scene/office/mesh-tags.ts';
import { openCanvasStage } from '#world/scene/play/testing/canvas-stage.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { BoundsDebugView } from './bounds-debug-view.ts';
import { ASSET_DRAG_TYPE } from './builder-gestures.ts';
import { BuilderTools } from './builder-tools.ts';
import { refusalText } from './refusal-text.ts';

const DESK = 'VK-DK-001';
const PICTURE = 'VK-DC-001';
const COFFEE_GRINDER = 'VK-CF-013';
const COLOURS = { allowed: '#3BBA83', refused: '#E45B55', erasing: '#E8A33D' };

beforeEach(() => {
  builderToolStore.setState(builderToolStore.getInitialState());
  // Without this, a tool, selection or notice left by one test would leak into the next.
  worldUiStore.setState(worldUiStore.getInitialState());
});

const selection = () => builderToolStore.getState().selection;
const notice = () => worldUiStore.getState().toast;

/** Of the furniture only the two desks are in the scene. */
async function startBuilding() {
  const stage = openCanvasStage();
  const { scene, canvas, camera, entities, world } = stage;
  stage.geometry.build(world);
  // The document still holds the other furniture, so commands reckon with objects that have no
  // mesh here.
  await entities.reconcile(world.entities.filter(({ assetId }) => assetId === DESK));
  stage.settle();
  const office = new OfficeDocument(world, () => {});
  office.begin();
  const tools = new BuilderTools(scene, canvas, entities, new OfficeCommands(office));
  // The last canvas test disposes of the tools itself, so this runs as a second call there and has
  // to be harmless.
  onTestFinished(() => tools.dispose());
  tools.setEnabled(true);
  camera.setBuilding(true);
  // The camera asks at the time of a drag, so the answer follows the current tool and the gizmo.
  camera.panGuard = () => tools.canPan();

  function preview() {
    const box = scene.getMeshByName('placement-preview');
    // A hidden preview keeps its mesh, so being disabled counts as having none.
    if (!box?.isEnabled()) return undefined;
    const colour = (box.material as StandardMaterial).emissiveColor.toHexString();
    return { colour, yaw: box.rotation.y, reason: builderToolStore.getState().placementReason };
  }

  /** Selects an object, at first the desk at (-1.8, 1), and presses on its arrow along x. */
  function grabArrow(id = 'desk-1', arrow = stage.pixelOf(-0.8, 1)) {
    // The arrow is taken 1 m from the object's middle: for the desk at x -1.8 that is x -0.8. An
    // object elsewhere needs its own pixel.
    tools.select({ kind: 'entity', id });
    // The gizmo takes its place and size when it is drawn, which is after the camera's own pass.
    scene.onAfterRenderCameraObservable.notifyObservers(camera.camera);
    stage.mouse.press(arrow);
  }

  return { ...stage, office, tools, preview, grabArrow };
}

test('a click selects an object, a wall, a room or nothing; a drag pans instead', async () => {
  const { scene, camera, mouse, pixelOf, settle } = await startBuilding();
  const outlined = () =>
    new Set(
      scene.meshes
        .filter((mesh) => mesh.renderOutline)
        .map((mesh) => tagsOf(mesh).entityId ?? tagsOf(mesh.parent).entityId),
    );
  // The third number is the height: the click aims at the top of the desk, 0.74 m up.
  mouse.click(pixelOf(-3.9, 0.8, 0.74));
  expect(worldUiStore.getState().selected?.id).toBe('desk-2');
  expect(outlined()).toEqual(new Set(['desk-2']));

  mouse.click(pixelOf(1.2, 0, 1));
  expect(selection()?.kind).toBe('wall');
  // The store for the interface holds objects only, so choosing a wall empties it and takes the
  // outline off the desk.
  expect(worldUiStore.getState().selected).toBeNull();
  expect(outlined().size).toBe(0);

  mouse.click(pixelOf(-3, -2));
  // Starts on a spot where a click selects nothing, as the end of this test shows. The room
  // staying selected proves that the drag was not taken for a click.
  mouse.drag(pixelOf(0, -4), pixelOf(1, -4));
  settle();
  expect(selection()).toEqual({ kind: 'room', id: TEST_OFFICE.openRoomId });
  // The ground follows the pointer: dragging it 1 m towards +x moves the focus to -1.
  expect(camera.focus.x).toBeCloseTo(-1, 1);

  mouse.click(pixelOf(0, -4));
  expect(selection()).toBeNull();
});

test('a wall is drawn straight, refused when short, and never pans the view', async () => {
  const { tools, office, camera, mouse, pixelOf, preview, settle } = await startBuilding();
  tools.setTool('glass');
  // With the grid off, the length stays at the 0.4 m that were drawn, just under the limit of 0.5
  // m.
  builderToolStore.setState({ snap: false });
  mouse.press(pixelOf(0, -4));
  mouse.slideTo(pixelOf(0.4, -4));
  // The refusal is told twice in different words: as a hint while drawing, and as a notice once
  // the command has failed.
  expect(preview()).toMatchObject({ colour: COLOURS.refused, reason: 'Drag at least 0.5 m' });
  mouse.release();
  expect(notice()).toBe('Wall must be at least 0.5 meters long');

  builderToolStore.setState({ snap: true, wallAxis: 'x' });
  // The start (0.1, -3.9) snaps to (0, -4). The end is 2.9 m off in z, but the axis holds it at z
  // -4, and 1.1 snaps to 1.
  mouse.drag(pixelOf(0.1, -3.9), pixelOf(1.1, -1));
  const wall = office.current.walls.find(({ id }) => id === selection()?.id);
  expect(wall).toMatchObject({ material: 'glass', start: { x: 0, z: -4 }, end: { x: 1, z: -4 } });
  expect(preview()).toBeUndefined();

  mouse.drag(pixelOf(0, -3), pixelOf(3, -3));
  tools.setTool('door');
  // The wall drawn just before runs from x 0 to 3, so a click at x 1.5 gives an offset of 1.5
  // along it.
  mouse.click(pixelOf(1.5, -3));
  expect(office.current.walls.at(-1)?.doors).toMatchObject([{ offset: 1.5 }]);
  settle();
  // None of the drags above has moved the view.
  expect(camera.focus.x).toBe(0);
});

test('rooms and floors are drawn; another tool or a busy office ends or bars a drag', async () => {
  const { tools, office, mouse, pixelOf, preview } = await startBuilding();
  tools.setTool('room');
  builderToolStore.setState({ busy: true });
  // The press comes while the office is busy, so no drawing begins and the release has nothing to
  // finish.
  mouse.drag(pixelOf(0.5, -4.5), pixelOf(3.5, -2));
  builderToolStore.setState({ busy: false });
  mouse.press(pixelOf(0.5, -4.5));
  // Changing the tool in mid-drag drops the room that was begun, and the release must not make a
  // wall of it either. The counts below cover both attempts.
  tools.setTool('wall');
  mouse.slideTo(pixelOf(3.5, -2));
  mouse.release();
  expect(office.current).toMatchObject({ rooms: { length: 2 }, walls: { length: 4 } });

  tools.setTool('room');
  mouse.drag(pixelOf(0.5, -4.5), pixelOf(3.5, -2));
  // From x 0.5 to 3.5 makes a width of 3.
  expect(office.current.rooms.at(-1)).toMatchObject({ id: selection()?.id, bounds: { width: 3 } });

  tools.setTool('floor');
  mouse.press(pixelOf(-6, -5));
  mouse.slideTo(pixelOf(-4, -3.5));
  // The mode changes while the button is held and the pointer rests; the preview has to change
  // colour without another move.
  builderToolStore.setState({ floorMode: 'erase' });
  expect(preview()?.colour).toBe(COLOURS.erasing);
  mouse.release();
  // Erasing cuts a piece out of the floor, and what remains is described by two rectangles.
  expect(office.current.floors[0]?.shape?.areas).toHaveLength(2);
});

test('an object is previewed, turned under the resting pointer, placed, or dropped on a desk', async () => {
  const { tools, office, canvas, mouse, pixelOf, preview } = await startBuilding();
  tools.setTool('place', DESK);
  mouse.moveTo(pixelOf(-3.5, 1));
  expect(preview()).toMatchObject({ colour: COLOURS.refused, reason: 'Overlaps Desk' });
  mouse.moveTo(pixelOf(0, -3));
  // No mouse event follows, so the preview must be redrawn from the last known position. 90
  // degrees appear as a yaw of half pi.
  builderToolStore.setState({ placementRotation: 90 });
  expect(preview()).toEqual({ colour: COLOURS.allowed, reason: '', yaw: Math.PI / 2 });
  mouse.click(pixelOf(0, -3));
  expect(worldUiStore.getState().selected?.transform).toMatchObject({
    position: { x: 0, z: -3 },
    rotation: { y: 90 },
  });
  office.history.undo();
  // Undo takes the placed object out of the document, and the refresh lets go of a selection that
  // no longer exists.
  tools.refresh();
  expect(selection()).toBeNull();

  const dataTransfer = new DataTransfer();
  dataTransfer.setData(ASSET_DRAG_TYPE, COFFEE_GRINDER);
  // A drop needs no `dragover` before it, since the place is read from the event. Aimed at the
  // desk's top at z 0.8, the grinder lands at z 1 and gets the desk as its parent.
  canvas.dispatchEvent(new DragEvent('drop', { ...pixelOf(-4, 0.8, 0.74), dataTransfer }));
  expect(office.current.entities.at(-1)).toMatchObject({
    assetId: COFFEE_GRINDER,
    parentId: 'desk-2',
    transform: { position: { x: -4, z: 1 } },
  });
});

test('the gizmo moves an object onto the grid without panning or losing the selection', async () => {
  const { office, camera, mouse, pixelOf, grabArrow, settle } = await startBuilding();
  grabArrow();
  mouse.release();
  // Seizing the arrow and letting go without a move must not leave a step to undo.
  expect(office.history.canUndo).toBe(false);

  grabArrow();
  // The pointer travels 1.25 m, from -0.8 to 0.45. That alone would take the desk from -1.8 to
  // -0.55, but it has to end on the grid, at -1.
  mouse.slideTo(pixelOf(0.45, 1));
  mouse.release();
  settle();
  expect(office.current.entities[0]?.transform.position).toEqual({ x: -1, y: 0, z: 1 });
  expect(selection()?.id).toBe('desk-1');
  expect(camera.focus.x).toBe(0);
});

test('a picture that is dragged along its wall stays in sight on it', async () => {
  const { office, entities, mouse, pixelOf, grabArrow } = await startBuilding();
  // Placed at z 4, the picture is expected at z 4.38: placing it moves it onto the wall. Its
  // height is read from the result and not laid down here.
  const id = new OfficeCommands(office).place(PICTURE, { x: 2, y: 0, z: 4 }, TEST_OFFICE.floorId);
  // Looks the picture up anew on each call, as an edit may replace the entity, and fails the test
  // if it is gone.
  const picture = () => findById(office.current.entities, id) ?? expect.unreachable();
  await entities.reconcile(office.current.entities.filter((entity) => entity.id === id));
  const { x, y, z } = picture().transform.position;
  expect({ x, z }).toEqual({ x: 2, z: expect.closeTo(4.38) });
  grabArrow(id, pixelOf(x + 1, z, y));
  // The slide is 1.1 m long and moves the picture by 1 m. Height and distance to the wall must
  // stay as they were.
  mouse.slideTo(pixelOf(x + 2.1, z, y));
  mouse.release();
  const moved = { x: expect.closeTo(3), y, z: expect.closeTo(4.38) };
  expect(picture().transform.position).toEqual(moved);
});

test('a move that is refused, or cut short by leaving build mode, goes back', async () => {
  const { tools, office, entities, mouse, pixelOf, grabArrow } = await startBuilding();
  const shownX = () => entities.entities.get('desk-1')?.root.position.x;
  grabArrow();
  mouse.slideTo(pixelOf(-2, 1));
  // While the arrow is held, the mesh shows the new place even though the document would refuse
  // it; the check comes on release.
  expect(shownX()).toBeCloseTo(-2.8);
  mouse.release();
  expect([notice(), shownX()]).toEqual(['Overlaps Desk', -1.8]);

  grabArrow();
  // The same slide succeeds in the test of the gizmo above, so here it is leaving build mode that
  // undoes it.
  mouse.slideTo(pixelOf(0.45, 1));
  tools.setEnabled(false);
  mouse.release();
  // An empty history shows that neither the refused move nor the interrupted one was recorded.
  expect([office.history.canUndo, shownX(), selection()]).toEqual([false, -1.8, null]);
});

test('the tools and the debug view leave nothing behind', async () => {
  const { engine, scene, world, collision, tools, grabArrow } = await startBuilding();
  const view = new BoundsDebugView(scene);
  // Counted with the tools already in place, so the placement preview and its material are
  // included.
  const before = { meshes: scene.meshes.length, materials: scene.materials.length };
  view.show(true, collision, world);
  // Shown twice on purpose: the second call must replace the first set of shapes, not add to it.
  view.show(true, collision, world);
  // Counts colliders without looking at `enabled`, so it holds as long as none of them is switched
  // off, because the view skips those.
  const shapes = collision.colliders.size + world.zones.length + world.spawnPoints.length;
  expect(scene.meshes).toHaveLength(before.meshes + shapes);

  // The tools are disposed of with the gizmo still in hand, the hardest moment to clean up.
  grabArrow();
  view.show(false, collision, world);
  tools.dispose();
  // The preview and its material went too.
  expect(scene.meshes).toHaveLength(before.meshes - 1);
  expect(scene.materials).toHaveLength(before.materials - 1);
  // Babylon lists the scenes of utility layers here, such as gizmos are drawn in. One left behind
  // would not show up in the counts above.
  expect(engine._virtualScenes).toEqual([]);
});

test('a refusal names the room in the language of the user', () => {
  const refusal = new OffFloorError({ name: 'Library', nameAr: 'المكتبة' });
  expect(refusalText(refusal, 'en')).toBe('Library would be off the floor');
  expect(refusalText(refusal, 'ar')).toBe('سيصبح «المكتبة» خارج الأرضية. حرّكه أو احذفه أولًا');
  // A failure that is not a known refusal gets a general text, and its own wording is not shown.
  expect(refusalText('oops', 'en')).toBe('Unable to place object');
});
