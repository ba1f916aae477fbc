/*
 * Installs a global function that measures what a crowd of walking people costs to build and to
 * run each frame. It builds the crowd one person at a time in a small scene, then drives the
 * engine by hand instead of through a render loop, so that script time can be separated from
 * drawing. Both makers keep one contract: the person hangs under the given node and a per-frame
 * step comes back, so the same loop measures either kind.
 */
import '@babylonjs/core/Animations/animatable.js';
import { ArcRotateCamera } from '@babylonjs/core/Cameras/arcRotateCamera.js';
import { Engine } from '@babylonjs/core/Engines/engine.js';
import { SceneInstrumentation } from '@babylonjs/core/Instrumentation/sceneInstrumentation.js';
import { DirectionalLight } from '@babylonjs/core/Lights/directionalLight.js';
import { HemisphericLight } from '@babylonjs/core/Lights/hemisphericLight.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { Scene } from '@babylonjs/core/scene.js';
import { LOOK_IDS } from '#rules/avatar/appearance.ts';
import { lookPresetAppearance } from '#rules/avatar/looks.ts';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';
import { loadCharacterModel } from '#world/avatar/rig/model-cache.ts';
import { assembleRiggedAvatar } from '#world/avatar/rigged-avatar.ts';

export interface CrowdCost {
  /** Of the frame least disturbed by the machine's other work, without the drawing itself. */
  scriptMs: number;
  drawCalls: number;
  triangles: number;
  /** Making one more person, once the files are loaded. */
  assemblyMs: number;
}

declare global {
  // Needs at least one frame: the smallest of no times is Infinity.
  function measureCrowd(
    kind: keyof typeof MAKERS,
    people: number,
    frames: number,
  ): Promise<CrowdCost>;
}

const FRAME_SECONDS = 1 / 60;
const SPACING_M = 1.6;
const DRESSED_MODEL = '/characters/velkari-v1/wardrobe/velkari-green-outfit.glb';

/** Each makes one walking person under `spot` and returns what has to be done every frame. */
const MAKERS = {
  async assembled(scene: Scene, spot: TransformNode, index: number) {
    // The remainder wraps around, so a crowd larger than the list repeats its looks.
    const look = lookPresetAppearance(LOOK_IDS[index % LOOK_IDS.length] ?? '');
    const visual = assembleRiggedAvatar(scene, `person-${index}`, toCharacterRecipe(look));
    visual.root.parent = spot;
    await visual.ready;
    // Gives everyone a different phase of the walk: person 10 starts 0.37 seconds in.
    visual.update(index * 0.037, 'walk');
    return () => visual.update(FRAME_SECONDS, 'walk');
  },
  /** A dressed model as the engine itself copies and plays it. */
  async bare(scene: Scene, spot: TransformNode) {
    // Names are kept unchanged because the walk is looked up by its exact name below.
    const copy = (await loadCharacterModel(scene, DRESSED_MODEL)).instantiateModelsToScene(
      (name) => name,
      true,
    );
    for (const node of copy.rootNodes) node.parent = spot;
    copy.animationGroups.find(({ name }) => name === 'VLK_Walk')?.start(true);
    return () => {};
  },
};

/**
 * Sorts a copy and takes the upper middle for even counts, index 2 of four. Nothing gives 0.
 */
const median = (values: number[]) => values.toSorted((a, b) => a - b)[values.length >> 1] ?? 0;

globalThis.measureCrowd = async (kind, people, frames) => {
  const engine = new Engine(document.createElement('canvas'));
  engine.setSize(160, 90);
  const scene = new Scene(engine);
  new ArcRotateCamera('camera', Math.PI / 2, 0.9, 22, Vector3.Zero(), scene);
  new HemisphericLight('sky', Vector3.Up(), scene);
  new DirectionalLight('sun', new Vector3(-0.5, -1, -0.7), scene);
  const walkers = [];
  const assemblies = [];
  for (let index = 0; index < people; index++) {
    const spot = new TransformNode('spot', scene);
    // Rows of ten, centred across: person 13 stands at x = (3 - 4.5) * 1.6 = -2.4 and z = (1 - 5)
    // * 1.6 = -6.4.
    spot.position.set(
      ((index % 10) - 4.5) * SPACING_M,
      0,
      (Math.floor(index / 10) - 5) * SPACING_M,
    );
    const startedAt = performance.now();
    // Awaited inside the loop so that each duration covers one person. The median then keeps a
    // slow first load from setting the result.
    walkers.push({ spot, step: await MAKERS[kind](scene, spot, index) });
    assemblies.push(performance.now() - startedAt);
  }
  await scene.whenReadyAsync();
  const counters = new SceneInstrumentation(scene);
  const times = [];
  for (let frame = 0; frame < frames; frame++) {
    const startedAt = performance.now();
    engine.beginFrame();
    for (const { spot, step } of walkers) {
      // A moved parent makes the engine recompute the matrices below it, as for someone really
      // walking.
      spot.position.z += 0.001;
      step();
    }
    scene.render();
    engine.endFrame();
    times.push(performance.now() - startedAt);
    // Waits for the drawing, which would otherwise hold up the next frame's script.
    await engine.readPixels(0, 0, 1, 1);
    await new Promise((resolve) => setTimeout(resolve));
  }
  // The first half of the frames is warm-up: of 60, the fastest of the last 30 counts. The
  // counters describe the last frame and must be read before the engine goes.
  const cost = {
    scriptMs: Math.min(...times.slice(frames / 2)),
    drawCalls: counters.drawCallsCounter.current,
    triangles: scene.getActiveIndices() / 3,
    assemblyMs: median(assemblies),
  };
  engine.dispose();
  return cost;
};
