/*
 * Builds the rig of a figure from its measures and binds meshes to single bones of it. The table
 * of bones gives positions in the figure's space, and each is turned into an offset from its
 * parent as the bone is created. Fixing a mesh reads the rest position back out of the bone, so it
 * gives the same result whatever pose the skeleton is in.
 */
import { Bone } from '@babylonjs/core/Bones/bone.js';
import { Skeleton } from '@babylonjs/core/Bones/skeleton.js';
import { VertexBuffer } from '@babylonjs/core/Buffers/buffer.js';
import { Matrix, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { type Measures, SIDES, type Side, type Triple } from './measures.ts';

type Limb = 'upperLeg' | 'lowerLeg' | 'foot' | 'upperArm' | 'forearm' | 'hand';
export type BoneName = 'hips' | 'spine' | 'head' | `${Limb}${Side['letter']}`;

/** The position is the figure's, not the parent's. */
type BoneRow = readonly [name: BoneName, parent: BoneName | null, position: Triple];

/**
 * All figures pass this same id; the skeletons differ by name.
 */
const RIG_ID = 'kari_humanoid_v1';
/**
 * The engine's vertex data for skinning holds four bone indices and four weights per vertex.
 */
const JOINTS_PER_VERTEX = 4;

export function createSkeleton(name: string, measures: Measures, scene: Scene): Skeleton {
  const skeleton = new Skeleton(`${name}:rig`, RIG_ID, scene);
  for (const [boneName, parentName, position] of boneRows(measures)) {
    // A parent must come before its children in the rows, or it is not found here and the child
    // becomes a root. The null of the hips matches no bone.
    const parent = skeleton.bones.find((bone) => bone.name === parentName);
    const offset = new Vector3(...position);
    // With hips at 0.9 the spine's row says 1.0, and 0.1 remains as the offset from its parent.
    if (parent) offset.subtractInPlace(restPosition(parent));
    // The constructor adds the bone to the skeleton, which is how later rows find it.
    new Bone(boneName, skeleton, parent, Matrix.Translation(offset.x, offset.y, offset.z));
  }
  return skeleton;
}

/** Fixes a mesh to one bone. Its vertices are taken as relative to where that bone rests. */
export function fixToBone(mesh: Mesh, skeleton: Skeleton, boneName: string): void {
  // An unknown name gives -1, and no bone stands at that index, so the error comes before the mesh
  // is changed.
  const index = skeleton.getBoneIndexByName(boneName);
  const bone = skeleton.bones[index];
  if (!bone) throw new Error(`Unknown attachment bone: ${boneName}`);
  // Skinning expects vertices in the figure's space: a point 0.1 above a head that rests at 1.5
  // moves to 1.6.
  mesh.bakeTransformIntoVertices(Matrix.Translation(...restPosition(bone).asArray()));
  // For bone 7 and two vertices this gives 7, 0, 0, 0, 7, 0, 0, 0.
  const inFirstPlace = (value: number) =>
    Float32Array.from({ length: mesh.getTotalVertices() * JOINTS_PER_VERTEX }, (_, place) =>
      place % JOINTS_PER_VERTEX === 0 ? value : 0,
    );
  mesh.setVerticesData(VertexBuffer.MatricesIndicesKind, inFirstPlace(index));
  // The full weight goes to the first place. The other three name bone 0 but weigh nothing.
  mesh.setVerticesData(VertexBuffer.MatricesWeightsKind, inFirstPlace(1));
}

/** Whatever pose the figure holds meanwhile. No bone rests turned. */
function restPosition(bone: Bone): Vector3 {
  // The inverse of a pure translation is its negative, so a bone at rest at height 1.5 has -1.5
  // here. A rotation in the rest pose would break this shortcut.
  return bone.getAbsoluteInverseBindMatrix().getTranslation().negate();
}

/**
 * Parents stand above their children, as `createSkeleton` needs.
 */
function boneRows(measures: Measures): BoneRow[] {
  const { hipHeight, headHeight } = measures;
  return [
    ['hips', null, [0, hipHeight, 0]],
    ['spine', 'hips', [0, hipHeight + 0.1, 0]],
    ['head', 'spine', [0, headHeight, 0]],
    ...SIDES.flatMap((side) => limbRows(measures, side)),
  ];
}

function limbRows(measures: Measures, { letter, sign }: Side): BoneRow[] {
  const { hipHeight, leg, shoulder, shoulderHeight, armFactor } = measures;
  const legX = 0.115 * sign;
  // The sign mirrors the arm: shoulder 0.2 and 0.012 outwards on the side with sign -1 give x =
  // -0.212. The drop is measured downwards from the shoulder height.
  const onArm = (outwards: number, drop: number): Triple => [
    (shoulder + outwards) * sign,
    shoulderHeight - drop,
    0,
  ];
  // The knee lies half a leg below the hips, while the foot rests at a fixed height. Elbow and
  // hand move with the arm factor: at 1.1 the elbow drops 0.319 instead of 0.29.
  return [
    [`upperLeg${letter}`, 'hips', [legX, hipHeight - 0.04, 0]],
    [`lowerLeg${letter}`, `upperLeg${letter}`, [legX, hipHeight - leg / 2, 0]],
    [`foot${letter}`, `lowerLeg${letter}`, [legX, 0.08, 0.015]],
    [`upperArm${letter}`, 'spine', onArm(0, 0.045)],
    [`forearm${letter}`, `upperArm${letter}`, onArm(0.012, 0.29 * armFactor)],
    [`hand${letter}`, `forearm${letter}`, onArm(0.018, 0.51 * armFactor)],
  ];
}
