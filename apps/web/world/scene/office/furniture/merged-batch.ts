import { VertexBuffer } from '@babylonjs/core/Buffers/buffer.js';
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import { InstancedMesh } from '@babylonjs/core/Meshes/instancedMesh.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { VertexData } from '@babylonjs/core/Meshes/mesh.vertexData.js';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { isOwnModel } from '#rules/office/catalogue/built-in-packs.ts';
import type { EntityInstance } from '#world/scene/office/entity-instance.ts';
import { castsShadow } from '#world/scene/office/light/shadow-casters.ts';
import { addTags, hideSource, NOT_DRAWN } from '#world/scene/office/mesh-tags.ts';

export type Parts = readonly [InstancedMesh, ...InstancedMesh[]];

const NAME = 'furniture-batch';
const RGBA = 4;

/** The objects' meshes, in groups that one draw call can stand for. */
export function groupAlikeParts(objects: Iterable<EntityInstance>): Parts[] {
  const groups = new Map<string, Parts>();
  for (const { root, definition, animate } of objects) {
    const asset = assetRegistry.get(definition.assetId);
    if (animate || !root.isEnabled()) continue;
    for (const mesh of root.getChildMeshes()) {
      if (!(mesh instanceof InstancedMesh) || !mesh.isVisible || !mesh.material) continue;
      if (mesh.skeleton || mesh.material.needAlphaBlendingForMesh(mesh)) continue;
      const finish = isOwnModel(asset?.model) ? finishOf(mesh) : mesh.material.uniqueId;
      const key = `${finish} ${traitsOf(mesh)}`;
      groups.set(key, [mesh, ...(groups.get(key) ?? [])]);
    }
  }
  return [...groups.values()].filter((parts) => parts.length > 1);
}

/** Only of our own pack is it known that materials which are alike in these are equal. */
function finishOf(mesh: InstancedMesh): string | number | undefined {
  const { material } = mesh;
  if (!(material instanceof PBRMaterial)) return material?.uniqueId;
  const { name, albedoColor, emissiveColor, roughness, metallic, backFaceCulling } = material;
  const colour = tintOf(mesh) ? 'any' : albedoColor;
  return [name, colour, emissiveColor, roughness, metallic, backFaceCulling].join();
}

/** The material's colour, if it can move into the vertices: then one batch holds all colours. */
function tintOf(mesh: InstancedMesh): number[] | undefined {
  const { material } = mesh;
  if (!(material instanceof PBRMaterial) || !mesh.isVerticesDataPresent(VertexBuffer.ColorKind))
    return undefined;
  const tint = material.albedoColor.asArray();
  return tint.includes(0) ? undefined : tint;
}

function traitsOf(mesh: InstancedMesh): string {
  const { receiveShadows, sideOrientation } = mesh.sourceMesh;
  const kinds = mesh.sourceMesh.getVerticesDataKinds().filter((kind) => !kind.startsWith('world'));
  return [castsShadow(mesh, []), receiveShadows, sideOrientation, kinds.sort()].join();
}

/** Many meshes drawn as one. They stay in the scene, undrawn, so that they can still be picked. */
export class MergedBatch {
  readonly #parts: Parts;
  readonly #layerMask: number;
  readonly #merged: Mesh;

  constructor(parts: Parts) {
    const [first] = parts;
    const { material, receiveShadows, sideOrientation } = first.sourceMesh;
    this.#parts = parts;
    this.#layerMask = first.layerMask;
    this.#merged = new Mesh(NAME, first.getScene());
    mergeInPlace(parts).applyToMesh(this.#merged);
    Object.assign(this.#merged, { material, receiveShadows, sideOrientation });

    // Drawn as an instance like its parts, it needs no shader that they have not compiled already.
    const drawn = this.#merged.createInstance(NAME);
    drawn.isPickable = false;
    drawn.freezeWorldMatrix();
    addTags(drawn, { shadowless: !castsShadow(first, []) });
    hideSource(this.#merged);
    for (const part of parts) part.layerMask = NOT_DRAWN;
  }

  dispose(): void {
    this.#merged.dispose();
    for (const part of this.#parts) part.layerMask = this.#layerMask;
  }
}

function mergeInPlace([first, ...others]: Parts): VertexData {
  const copies = others.map((part) => recoloured(placedCopy(part), tintOf(part), tintOf(first)));
  return placedCopy(first).merge(copies, true);
}

function placedCopy(part: InstancedMesh): VertexData {
  const copy = VertexData.ExtractFromMesh(part.sourceMesh, true, true);
  return copy.transform(part.computeWorldMatrix(true));
}

/** Drawn with a material of the colour `drawn`, the copy then looks as it did with its `own`. */
function recoloured(copy: VertexData, own?: number[], drawn?: number[]): VertexData {
  if (!own || !drawn || !copy.colors) return copy;
  const factors = own.map((channel, at) => channel / (drawn[at] ?? 1));
  copy.colors = copy.colors.map((value, at) => value * (factors[at % RGBA] ?? 1));
  return copy;
}
