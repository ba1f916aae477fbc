/*
 * Drives the camera through a real canvas stage with mouse drags, wheel events and direct updates,
 * then reads back its focus, yaw, zoom and position. The tests that care where the view comes to
 * rest let the stage settle or step the updates themselves, because the camera eases towards its
 * goals.
 */
import { expect, test } from 'vitest';
import { DEFAULT_PREFERENCES } from '#core/preferences/preferences.ts';
import { TEST_OFFICE } from '#rules/office/test-office.ts';
import { FloorPicker } from '#world/scene/play/floor-picker.ts';
import { openCanvasStage } from '#world/scene/play/testing/canvas-stage.ts';
import type { CameraMode } from './workplace-camera.ts';

const { floorId } = TEST_OFFICE;
const START_YAW = 1.25 * Math.PI;
const RIGHT_BUTTON = 2;
const pixel = (clientX: number, clientY: number) => ({ clientX, clientY });
const inMode = (camera: CameraMode) => ({ ...DEFAULT_PREFERENCES, camera, reducedMotion: false });

test('the floor follows a drag but not a click, and the view returns to a player who walks', () => {
  const { camera, mouse, pixelOf, settle } = openCanvasStage();
  mouse.drag(pixel(400, 300), pixel(403, 300));
  settle();
  // Three pixels of travel still count as a click, so the focus stays 0.7 m above the player at
  // the origin.
  expect(camera.focus.asArray()).toEqual([0, 0.7, 0]);

  const grabbed = pixelOf(2, 1);
  const letGo = pixel(grabbed.clientX - 160, grabbed.clientY + 80);
  mouse.drag(grabbed, letGo);
  settle();
  expect(pixelOf(2, 1)).toEqual(
    pixel(expect.closeTo(letGo.clientX, 0), expect.closeTo(letGo.clientY, 0)),
  );

  // Each frame moves the player 0.02 m, just above the 0.015 m that counts as walking, so the pan
  // fades. Only z is checked, because x follows the player.
  for (let frame = 1; frame <= 90; frame++) {
    camera.update(1 / 60, { x: frame * 0.02, y: 0, z: 0 }, floorId);
  }
  expect(camera.focus.z).toBeCloseTo(0, 1);
});

test('the right button turns the overview, which keeps its own yaw across other modes', () => {
  const { camera, mouse } = openCanvasStage();
  mouse.drag(pixel(400, 300), pixel(480, 340), RIGHT_BUTTON);
  camera.configure(inMode('first-person'));
  // The right drag turned only the overview's slot, and the two perspective modes share the other
  // one.
  expect(camera.yaw).toBe(START_YAW);

  mouse.drag(pixel(400, 300), pixel(200, 300));
  // 200 pixels to the left at 0.004 rad each add 0.8; the earlier 80 to the right took 0.32 from
  // the overview.
  expect(camera.yaw).toBeCloseTo(START_YAW + 0.8);
  camera.configure(inMode('isometric'));
  expect(camera.yaw).toBeCloseTo(START_YAW - 0.32);
});

test('the zoom has its limits, the far one wider in build mode', () => {
  const { camera, canvas, settle } = openCanvasStage();
  const zoomed = (deltaY: number) => {
    canvas.dispatchEvent(new WheelEvent('wheel', { deltaY }));
    settle();
    return camera.camera.orthoTop;
  };
  // Wheel steps this large overshoot by far, so the results are the limits themselves.
  expect([zoomed(-9000), zoomed(9000)]).toEqual([4, 24]);
  camera.setBuilding(true);
  expect(zoomed(9000)).toBe(36);
});

test('behind the player it is never beyond a wall, and backs out slowly', () => {
  const { camera, collision } = openCanvasStage();
  const { position } = camera.camera;
  const player = { x: 0, y: 0, z: 0 };
  collision.add({
    id: 'wall',
    floorId,
    enabled: true,
    x: 0,
    z: -1,
    width: 40,
    depth: 0.2,
    rotation: 0,
  });
  camera.configure(inMode('third-person'));

  for (let frame = 0; frame < 120; frame++) {
    camera.face(frame * 0.2);
    camera.update(1 / 60, player, floorId);
    // The wall's near face is at z = -1 + 0.2 / 2 = -0.9, and the near clipping plane has to stay
    // in front of it too.
    expect(position.z).toBeGreaterThan(-0.9 + camera.camera.minZ);
  }

  // At this yaw the arm points straight at the wall, and the ten-second step lets it settle there.
  camera.face(Math.PI);
  camera.update(10, player, floorId);
  collision.remove('wall');
  camera.update(0.1, player, floorId);
  expect(position.z).toBeGreaterThan(-2);
  camera.update(10, player, floorId);
  expect(position.z).toBeCloseTo(-4.4);
});

test('a pixel means its point of the floor, and none above the horizon', () => {
  const { scene, canvas, camera, pixelOf, settle } = openCanvasStage();
  const picker = new FloorPicker(scene, canvas);
  for (const mode of ['isometric', 'third-person', 'first-person'] as const) {
    camera.configure(inMode(mode));
    settle();
    const { clientX, clientY } = pixelOf(4, 3, 0.5);
    const point = { x: expect.closeTo(4, 1), y: 0.5, z: expect.closeTo(3, 1) };
    expect(picker.toFloor(clientX, clientY, 0.5)).toEqual(point);
  }
  // The loop ends in first person, whose nearly level view shows sky at the top of the canvas.
  expect(picker.toFloor(400, 40, 0)).toBeNull();
});
