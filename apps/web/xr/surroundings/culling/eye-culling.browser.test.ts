/*
 * Checks what each of two eyes really draws once `EyeCulling` has taken over the scene's list of
 * meshes. `openEyes` sets up the cameras, and its `look` renders one frame and gives the sorted
 * mesh names for each camera in the order of rendering. The tests compare such frames before and
 * after a change to the head, the limits or the meshes. Time is passed to `update` by hand, so no
 * test has to wait.
 */
import { FreeCamera } from '@babylonjs/core/Cameras/freeCamera.js';
import { Matrix, Quaternion, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import { CreateBox } from '@babylonjs/core/Meshes/Builders/boxBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { expect, test } from 'vitest';
import { addTags } from '#world/scene/office/mesh-tags.ts';
import { createTestScene } from '#world/scene/testing/test-scene.ts';
import { EyeCulling } from './eye-culling.ts';
import { keepDetail } from './small-pieces.ts';

/** Two eyes as of a headset: each sees further to its own side. */
function openEyes(scene: Scene) {
  const eyes = [-1, 1].map((side) => {
    const eye = new FreeCamera(`eye ${side}`, new Vector3(side * 0.032, 1.6, 0), scene);
    // Tangents of the angles to the sides; a headset's eye sees further outwards.
    const [left, right] = side < 0 ? [1.38, 0.84] : [0.84, 1.38];
    const projection = Matrix.PerspectiveFovLH(1.6, 1, 0.1, 500);
    // Makes the view lopsided. For the left eye the scale is 2 / 2.22 = 0.901 and the shift 0.54 /
    // 2.22 = 0.243, so a tangent of -1.38 lands on -1 and one of 0.84 on 1.
    projection.setRowFromFloats(0, 2 / (left + right), 0, 0, 0);
    projection.addAtIndex(8, (left - right) / (left + right));
    // Otherwise the camera would work out an even projection of its own again.
    eye.freezeProjectionMatrix(projection);
    eye.rotationQuaternion = Quaternion.Identity();
    return eye;
  });
  scene.activeCameras = eyes;
  const turn = (yaw: number) => {
    for (const [index, eye] of eyes.entries()) {
      const side = index === 0 ? -0.032 : 0.032;
      // The eyes circle the point between them: after a quarter turn the head looks along +x, and
      // the right eye sits at z = -0.032.
      eye.position.set(side * Math.cos(yaw), 1.6, -side * Math.sin(yaw));
      Quaternion.FromEulerAnglesToRef(0, yaw, 0, eye.rotationQuaternion as Quaternion);
    }
  };
  /** What each eye draws. */
  const look = () => {
    // Each camera opens a new list and each mesh adds itself to the last one, so the index is that
    // of the eye.
    const drawn: AbstractMesh[][] = [];
    const watches = [
      scene.onBeforeCameraRenderObservable.add(() => drawn.push([])),
      ...scene.meshes.map((mesh) =>
        (mesh as Mesh).onBeforeRenderObservable.add((it) => drawn.at(-1)?.push(it)),
      ),
    ];
    scene.render();
    // Watches left behind would go on filling the list of an earlier call.
    for (const watch of watches) watch.remove();
    return drawn.map(namesOf);
  };
  return { eyes, turn, look };
}

const namesOf = (meshes: readonly AbstractMesh[]) => meshes.map(({ name }) => name).sort();

function addBox(scene: Scene, name: string, at: Vector3, size = 0.3): AbstractMesh {
  const box = CreateBox(name, { size }, scene);
  box.position.copyFrom(at);
  // Pieces are measured by entity id, so each box counts as a piece of furniture of its own.
  addTags(box, { entityId: name });
  return box;
}

test('whichever way the head turns, each eye sees all that it would see alone', () => {
  const scene = createTestScene();
  for (let at = 0; at < 400; at++) {
    const away = 0.5 + (at % 8);
    // Spreads the boxes all round the head, 0.5 to 7.5 away and at five heights, so that some lie
    // near the edges of the view at each turn.
    const place = new Vector3(Math.sin(at) * away, (at % 5) - 0.5, Math.cos(at) * away);
    addBox(scene, `piece ${at}`, place, 0.05);
  }
  const { eyes, turn, look } = openEyes(scene);
  for (const yaw of [0, 0.7, 1.9, 3.1, 4.4]) {
    turn(yaw);
    // Taken before the culling is installed, and so the measure of what each eye must see.
    const alone = look();
    const culling = new EyeCulling(
      scene,
      () => null,
      () => eyes,
    );
    // More than that is allowed, since the shared view is widened to hold both eyes; less is not.
    for (const [eye, seen] of look().entries())
      expect(seen).toEqual(expect.arrayContaining(alone[eye] ?? []));
    // Gives the scene its usual list back, on which the next turn's `alone` depends.
    culling.dispose();
  }
});

test('the left eye always looks for itself, since people’s detail is chosen for it', () => {
  const scene = createTestScene();
  addBox(scene, 'desk', new Vector3(0, 1.6, 4));
  const { eyes, look } = openEyes(scene);
  const [left, right] = eyes as [FreeCamera, FreeCamera];
  right._isRightCamera = true;
  const looking: unknown[] = [];
  // Fires only when the engine picks the meshes anew. An eye that repeats the other's list does
  // not show up here.
  scene.onBeforeActiveMeshesEvaluationObservable.add(() => looking.push(scene.activeCamera));
  let order = [left, right];
  new EyeCulling(
    scene,
    () => null,
    () => order,
  );
  look();
  expect(looking.splice(0)).toEqual([left]);
  // The scene and the culling must agree on the order, so both are changed together.
  scene.activeCameras = order = [right, left];
  look();
  expect(looking).toEqual([right, left]);
});

test('somebody who changes their level of detail never misses a frame', () => {
  const scene = createTestScene();
  const { eyes, look } = openEyes(scene);
  const [near, far] = ['near', 'far'].map((name) => CreateBox(name, { size: 1 }, scene));
  for (const detail of [near, far]) detail?.position.set(0, 1.6, 4);
  far?.setEnabled(false);
  const culling = new EyeCulling(
    scene,
    () => null,
    () => eyes,
  );
  culling.update(0);
  expect(look()).toEqual([['near'], ['near']]);
  // No `update` follows the switch: both meshes are in the list already, and which of them is on
  // is asked again in each frame.
  near?.setEnabled(false);
  far?.setEnabled(true);
  expect(look()).toEqual([['far'], ['far']]);
});

test('the office is admitted a few meshes at a time, after what belongs to the headset', () => {
  const scene = createTestScene();
  const { eyes, look } = openEyes(scene);
  for (const name of ['a', 'b', 'c', 'xr:panel']) addBox(scene, name, new Vector3(0, 1.6, 4));
  const culling = new EyeCulling(
    scene,
    () => null,
    () => eyes,
  );
  culling.lobby = true;
  expect([look()[1], culling.prepared]).toEqual([['xr:panel'], false]);
  culling.lobby = false;
  // The headset's own mesh does not count against the limit: 1 + 2 admits three of the four. A
  // limit of 4 then covers them all.
  culling.prepareLimit = 2;
  expect([look()[1], culling.prepared]).toEqual([['a', 'b', 'xr:panel'], false]);
  culling.prepareLimit = 4;
  expect([look()[1]?.length, culling.prepared]).toEqual([4, true]);
  culling.dispose();
  scene.getMeshByName('a')?.dispose();
  // After `dispose` the engine's own list is back, and a mesh removed since is missing from it.
  expect(look()[1]).toEqual(['b', 'c', 'xr:panel']);
});

test('a piece too small for its distance goes, and comes back when one is near', () => {
  // 0.3 / 50 is exactly the limit of 0.006 for a piece that is shown. A hidden one needs 0.3 / 40
  // = 0.0075 to return.
  expect([50, 50.1].map((away) => keepDetail(0.3, away, true))).toEqual([true, false]);
  expect([40.1, 40].map((away) => keepDetail(0.3, away, false))).toEqual([false, true]);
  // Within 4 metres even the smallest piece stays.
  expect(keepDetail(0.001, 4, false)).toBe(true);

  const scene = createTestScene();
  const { eyes, look } = openEyes(scene);
  // Half the diagonal of this box is about 0.087, and over 30 metres that is 0.0029, below the
  // limit. The desk has 0.029.
  addBox(scene, 'cup', new Vector3(0, 1.6, 30), 0.1);
  addBox(scene, 'desk', new Vector3(0, 1.6, 30), 1);
  const head = new Vector3(0, 1.6, 0);
  const culling = new EyeCulling(
    scene,
    () => head,
    () => eyes,
  );
  expect(look()[0]).toEqual(['cup', 'desk']);
  culling.update(0);
  expect([look()[0], culling.hiddenCount]).toEqual([['desk'], 1]);
  head.z = 28;
  // Only 100 ms after the last survey, so the nearer head is not noticed yet. At 250 ms it is, and
  // the cup, now 2 metres away, returns at once.
  culling.update(100);
  expect(look()[0]).toEqual(['desk']);
  culling.update(250);
  expect(look()[0]).toEqual(['cup', 'desk']);
});
