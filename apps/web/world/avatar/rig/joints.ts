import type { Skeleton } from '@babylonjs/core/Bones/skeleton.js';

/** The names in the order in which vertices count the bones. */
export function boneNames(skeleton: Skeleton): string[] {
  const names: string[] = [];
  skeleton.bones.forEach((bone, position) => {
    // The loader adds the nodes between joints as bones that no vertex can name.
    const index = bone._index ?? position;
    if (index >= 0) names[index] = bone.name;
  });
  return names;
}

/** Rewrites a mesh's joint indices from one skeleton to another, by bone name. */
export function remapJoints(
  indices: ArrayLike<number>,
  sourceNames: readonly string[],
  targetNames: readonly string[],
): Float32Array {
  const targets = sourceNames.map((name) => {
    const target = targetNames.indexOf(name);
    if (target < 0) throw new Error(`Character part uses an unknown bone: ${name}`);
    return target;
  });
  return Float32Array.from(indices, (index) => {
    const target = targets[index];
    if (target === undefined) throw new Error('Invalid skin joint index');
    return target;
  });
}
