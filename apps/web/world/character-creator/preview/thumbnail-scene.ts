/*
 * Stages a single avatar for a photograph. Camera, lights and avatar are set up first, the render
 * loop starts only once the avatar and then the scene report ready, and two animation frames are
 * awaited before the promise resolves. The loop goes on after that, so a moving shot stays in
 * motion until the stage is disposed of.
 */
import { DirectionalLight } from '@babylonjs/core/Lights/directionalLight.js';
import { HemisphericLight } from '@babylonjs/core/Lights/hemisphericLight.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { CharacterAssembler } from '#world/avatar/assembler.ts';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';
import { createOrbitCamera } from '#world/character-creator/portrait/portrait-camera.ts';
import type { Stage } from '#world/character-creator/stage.ts';
import { MaterialLibrary } from '#world/scene/materials.ts';
import type { ThumbnailShot } from './thumbnail-shot.ts';

const FIELD_OF_VIEW = 0.72;
const SPIN_RAD_PER_S = 0.6;

/** Resolves when the complete picture is on the screen. */
export async function drawThumbnail(stage: Stage, shot: ThumbnailShot): Promise<void> {
  const { scene } = stage;
  const camera = createOrbitCamera('thumbnail-camera', shot.viewpoint, scene);
  camera.fov = FIELD_OF_VIEW;
  addLights(scene);
  const assembler = new CharacterAssembler(scene, new MaterialLibrary(scene, '#176a5a'));
  const avatar = assembler.assemble('thumbnail', toCharacterRecipe(shot.appearance));
  await avatar.ready;
  // Asked after the avatar's own promise, so that the check covers what the avatar has added to
  // the scene by then.
  await scene.whenReadyAsync();
  stage.run((dt) => {
    avatar.update(shot.isStill ? 0 : dt, shot.action);
    // A full turn takes 2π / 0.6, about 10.5 seconds. The stage caps dt at 0.05, so one slow frame
    // turns the camera by 0.03 rad at most.
    if (shot.isSpinning) camera.alpha += SPIN_RAD_PER_S * dt;
  });
  // A callback runs before its own frame is painted, so a single wait would resolve too early.
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
}

function addLights(scene: Scene): void {
  const ambient = new HemisphericLight('thumbnail-ambient', new Vector3(0.2, 1, 0.3), scene);
  ambient.intensity = 0.95;
  ambient.groundColor = new Color3(0.32, 0.33, 0.38);
  const key = new DirectionalLight('thumbnail-key', new Vector3(-0.55, -1, -0.7), scene);
  key.intensity = 1.7;
  const rim = new DirectionalLight('thumbnail-rim', new Vector3(0.7, -0.4, 0.8), scene);
  rim.intensity = 0.55;
  rim.diffuse = new Color3(0.75, 0.82, 1);
}
