import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import { NOT_DRAWN, tagsOf } from '#world/scene/office/mesh-tags.ts';

const GREENERY_MESH = /:VK-(PL|TR|GR)-\d/;
const FOLIAGE_MATERIAL = /foliage/i;
const SHADOWLESS_MATERIAL = /glass|sky|label|pattern:|-sign|name|zoneLine/i;
const GROUND_MESH =
  /(-(floor|slab)(-\d+)?|-surface|-top|-outline|builder-grid|-rim-(corner-)?\d+)$/;
const LEAST_CASTING_ALPHA = 0.9;

function isFoliage(mesh: AbstractMesh): boolean {
  return GREENERY_MESH.test(mesh.name) || FOLIAGE_MATERIAL.test(mesh.material?.name ?? '');
}

/** Keeps the shadow pass small. Of all people only the player, with `ownMeshes`, casts. */
export function castsShadow(mesh: AbstractMesh, ownMeshes: readonly AbstractMesh[]): boolean {
  if (mesh.isDisposed() || mesh.layerMask === NOT_DRAWN || mesh.getTotalVertices() === 0)
    return false;
  // The backdrop's dome would stretch the shadow map over hundreds of metres.
  if (mesh.infiniteDistance || GROUND_MESH.test(mesh.name) || isFoliage(mesh)) return false;

  const { contactShadow, prop, wallId, shadowless, avatarModel } = tagsOf(mesh);
  if (contactShadow || prop || wallId || shadowless) return false;
  if (avatarModel && !ownMeshes.includes(mesh)) return false;

  const { material } = mesh;
  return (
    !material || (material.alpha >= LEAST_CASTING_ALPHA && !SHADOWLESS_MATERIAL.test(material.name))
  );
}
