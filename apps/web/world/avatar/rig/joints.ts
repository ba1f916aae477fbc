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
  // `Float32Array.from` takes ten times as long, and there are tens of thousands.
  const remapped = new Float32Array(indices.length);
  for (let at = 0; at < indices.length; at++) {
    const target = targets[indices[at] ?? -1];
    if (target === undefined) throw new Error('Invalid skin joint index');
    remapped[at] = target;
  }
  return remapped;
}
