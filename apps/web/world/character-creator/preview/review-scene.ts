/*
 * Loads a model into a lit scene and gives back functions that turn the camera and run the
 * animations. The loader is told to start no animation, so the poses recorded straight after
 * loading are the file's own. The returned functions share the clips, those poses and the camera.
 */
import '@babylonjs/loaders/glTF/2.0/glTFLoader.js';
import '@babylonjs/loaders/glTF/2.0/glTFLoaderAnimation.js';
import '@babylonjs/core/Animations/animatable.js';
import { HemisphericLight } from '@babylonjs/core/Lights/hemisphericLight.js';
import { ImportMeshAsync } from '@babylonjs/core/Loading/sceneLoader.js';
import { Color4 } from '@babylonjs/core/Maths/math.color.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { GLTFLoaderAnimationStartMode } from '@babylonjs/loaders/glTF/glTFFileLoader.js';
import { createOrbitCamera } from '#world/character-creator/portrait/portrait-camera.ts';
import type { Stage } from '#world/character-creator/stage.ts';

/**
 * Beta is 80 degrees from the vertical, so the camera looks down by 10.
 */
const REVIEW_VIEW = { alpha: Math.PI / 2, beta: Math.PI / 2.25, radius: 2.8, target: 0.85 };

export type ReviewedModel = Awaited<ReturnType<typeof showForReview>>;

/** Shows a model as it is, in neutral light, and gives what a reviewer may do with it. */
export async function showForReview(stage: Stage, bytes: ArrayBuffer) {
  const { scene } = stage;
  scene.clearColor = new Color4(0.17, 0.19, 0.21, 1);
  const camera = createOrbitCamera('review', REVIEW_VIEW, scene);
  camera.lowerRadiusLimit = 0.4;
  camera.upperRadiusLimit = 7;
  camera.wheelDeltaPercentage = 0.01;
  camera.attachControl();
  new HemisphericLight('neutral', new Vector3(0, 1, -1), scene).intensity = 1;
  stage.run();

  const model = await ImportMeshAsync(new Uint8Array(bytes), scene, {
    pluginExtension: '.glb',
    pluginOptions: { gltf: { animationStartMode: GLTFLoaderAnimationStartMode.NONE } },
  });
  const clips = model.animationGroups;
  // Nodes with and without geometry come in separate lists, and a clip may move either.
  const restores = [...model.transformNodes, ...model.meshes].map(rememberPose);
  const stop = () => {
    for (const clip of clips) clip.stop();
  };

  return {
    animations: clips.map((clip) => ({
      id: clip.uniqueId,
      label: clip.name.replace('VLK_', ''),
      play() {
        // Other clips are stopped first, or two could write to the same nodes.
        stop();
        clip.play(true);
      },
    })),
    turnTo(alpha: number) {
      camera.alpha = alpha;
    },
    pause() {
      for (const clip of clips) clip.pause();
    },
    showBindPose() {
      // Stopping leaves the nodes where the clip had them, hence the restoring. It must come
      // first, as a running clip would overwrite the restored pose at the next frame.
      stop();
      for (const restore of restores) restore();
    },
  };
}

/**
 * Copies twice: when remembering, because an animation may change the vectors in place, and when
 * restoring, so that the stored pose survives for the next time.
 */
function rememberPose(node: TransformNode): () => void {
  const position = node.position.clone();
  const rotation = node.rotation.clone();
  const quaternion = node.rotationQuaternion?.clone();
  const scaling = node.scaling.clone();
  return () => {
    node.position = position.clone();
    node.rotation = rotation.clone();
    // Has to follow the rotation, since setting that clears the quaternion in Babylon.
    node.rotationQuaternion = quaternion?.clone() ?? null;
    node.scaling = scaling.clone();
  };
}
