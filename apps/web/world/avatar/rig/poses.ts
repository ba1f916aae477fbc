import type { AnimationGroup } from '@babylonjs/core/Animations/animationGroup.js';
import type { AssetContainer } from '@babylonjs/core/assetContainer.js';
import { Bone } from '@babylonjs/core/Bones/bone.js';
import { Skeleton } from '@babylonjs/core/Bones/skeleton.js';
import { Constants } from '@babylonjs/core/Engines/constants.js';
import { RawTexture } from '@babylonjs/core/Materials/Textures/rawTexture.js';
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { REQUIRED_CLIPS } from '#world/avatar/clip-player.ts';
import { liftKnees } from './low-seat.ts';

/** The skinning matrices of one moment of a clip, as the graphics card reads them. */
interface Pose {
  matrices: Float32Array;
  texture: RawTexture | null;
}

interface Clip {
  group: AnimationGroup;
  seconds: number;
  /** How many even steps lead from the first frame to the last. */
  steps: number;
  /** By knee lift, then by step; filled as they are asked for. */
  poses: Pose[][];
}

const POSES_PER_SECOND = 120;
/** Long clips are the slow ones, where coarser steps cannot be seen. */
const MOST_POSES_PER_CLIP = 180;
const DEFAULT_FRAME_RATE = 60;

const libraries = new WeakMap<AssetContainer, PoseLibrary>();

/**
 * The poses of one model. Each is worked out once and then shown by everybody who comes to that
 * moment of the clip, so animating a person costs a look-up, whatever the size of the crowd.
 */
export class PoseLibrary {
  readonly clips = new Map<string, Clip>();
  /** The model's own skeleton. It is never drawn, only bent to find a pose. */
  readonly skeleton: Skeleton;
  readonly #joints: readonly TransformNode[];
  readonly #returnToRest: () => void;

  static of(model: AssetContainer): PoseLibrary {
    const library = libraries.get(model) ?? new PoseLibrary(model);
    libraries.set(model, library);
    return library;
  }

  private constructor(model: AssetContainer) {
    for (const group of model.animationGroups) this.clips.set(group.name, toClip(group));
    const missing = REQUIRED_CLIPS.find((name) => !this.clips.has(name));
    if (missing) throw new Error(`Velkari avatar is missing animation: ${missing}`);
    const [skeleton, another] = model.skeletons;
    if (!skeleton || another) throw new Error('Velkari avatar requires one shared skeleton');
    this.skeleton = skeleton;
    this.#joints = model.transformNodes;
    this.#returnToRest = rememberPlacement(this.#joints);
  }

  /** `phase` runs from 0 at the clip's first frame to 1 at its last. */
  pose(clipName: string, phase: number, kneeLiftDegrees = 0): Pose | null {
    const clip = this.clips.get(clipName);
    if (!clip) return null;
    const step = Math.round(phase * clip.steps);
    clip.poses[kneeLiftDegrees] ??= [];
    const poses = clip.poses[kneeLiftDegrees];
    poses[step] ??= this.#sample(clip.group, step / clip.steps, kneeLiftDegrees);
    return poses[step];
  }

  #sample(group: AnimationGroup, phase: number, kneeLiftDegrees: number): Pose {
    const frame = group.from + (group.to - group.from) * phase;
    for (const { animation, target } of group.targetedAnimations) {
      if (!(target instanceof TransformNode)) continue;
      Reflect.set(target, animation.targetProperty, animation.evaluate(frame).clone());
    }
    liftKnees(this.#joints, kneeLiftDegrees);
    this.skeleton.prepare(true);
    const matrices = this.skeleton.getTransformMatrices(null).slice();
    this.#returnToRest();
    return { matrices, texture: this.#upload(matrices) };
  }

  #upload(matrices: Float32Array): RawTexture | null {
    if (!this.skeleton.isUsingTextureForMatrices) return null;
    return RawTexture.CreateRGBATexture(
      matrices,
      this.skeleton._textureWidth,
      this.skeleton._textureHeight,
      this.skeleton.getScene(),
      false,
      false,
      Constants.TEXTURE_NEAREST_SAMPLINGMODE,
      Constants.TEXTURETYPE_FLOAT,
    );
  }
}

function toClip(group: AnimationGroup): Clip {
  const rate = group.targetedAnimations[0]?.animation.framePerSecond || DEFAULT_FRAME_RATE;
  const seconds = (group.to - group.from) / rate;
  const steps = Math.min(MOST_POSES_PER_CLIP, Math.max(1, Math.ceil(seconds * POSES_PER_SECOND)));
  return { group, seconds, steps, poses: [] };
}

/** A clip leaves some joints alone; they must not keep what another clip did to them. */
function rememberPlacement(nodes: readonly TransformNode[]): () => void {
  const placements = nodes.map((node) => ({
    node,
    position: node.position,
    rotationQuaternion: node.rotationQuaternion,
    scaling: node.scaling,
  }));
  return () => {
    for (const { node, ...placement } of placements) Object.assign(node, placement);
  };
}

/** One person's skeleton. Its bones stay at rest: what is drawn is the shared `pose`. */
export class PosedSkeleton extends Skeleton {
  pose: Pose | null = null;

  constructor(name: string, source: Skeleton) {
    super(name, name, source.getScene());
    const copies = new Map<Bone | null, Bone>();
    for (const bone of source.bones) {
      const parent = copies.get(bone.getParent());
      const rest = bone.getRestMatrix();
      const bind = bone.getBindMatrix().clone();
      copies.set(
        bone,
        new Bone(bone.name, this, parent, rest.clone(), rest.clone(), bind, bone._index),
      );
    }
    super.prepare(true);
  }

  override prepare(): void {
    // Nothing changes from frame to frame but the choice of the pose.
  }

  override getTransformMatrices(): Float32Array {
    return this.pose?.matrices ?? super.getTransformMatrices(null);
  }

  override getTransformMatrixTexture(
    ...mesh: Parameters<Skeleton['getTransformMatrixTexture']>
  ): RawTexture | null {
    return this.pose?.texture ?? super.getTransformMatrixTexture(...mesh);
  }
}
