/*
 * Dresses loaded entities according to their asset id: `dress` hangs a set of small props, a logo,
 * or a slight turn and size change on each entity root it has not met before. Prop meshes are
 * built on demand, cached by kit and height, and drawn as instances, so many desks share one
 * geometry. The logo planes likewise share one material, made when the first one is needed. Kit
 * and plant variation come from the entity id, so the same office looks the same on each load.
 */
import '@babylonjs/core/Meshes/instancedMesh.js';
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import type { BaseTexture } from '@babylonjs/core/Materials/Textures/baseTexture.js';
import { Texture } from '@babylonjs/core/Materials/Textures/texture.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import { CreatePlane } from '@babylonjs/core/Meshes/Builders/planeBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { Nullable } from '@babylonjs/core/types.js';
import { isOwnPath } from '#core/browser/safe-address.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { toRadians } from '#rules/office/geometry/plane.ts';
import { numberOr } from '#rules/office/plain-data.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import type { EntityInstance, LoadedEntities } from '#world/scene/office/entity-instance.ts';
import { ASSET_SPACE_SUFFIX, addTags } from '#world/scene/office/mesh-tags.ts';
import { DESK_PROP_KITS, KIT_LAYOUTS, type KitKey } from './desk-prop-kits.ts';
import { hashId } from './hash-id.ts';
import { PropKitBuilder } from './prop-kit-builder.ts';

const PROPS_NAME = 'desk-props';
const LOGO_NAME = 'brand-wall-logo';
const BRAND_WALL_ASSET = 'VK-RC-009';
/**
 * Matches ids ending in VK-PL-001 to VK-PL-012; VK-PL-000 and VK-PL-013 fall outside.
 */
const POTTED_PLANT_ASSET = /VK-PL-0(0[1-9]|1[0-2])$/;
const DESK_HEIGHT_M = 0.75;

/** Mugs and notebooks on tables, the logo on the brand wall, and plants that differ a little. */
export class DeskProps {
  readonly #scene: Scene;
  readonly #companyLogo: string;
  readonly #material: PBRMaterial;
  readonly #sources = new Map<string, Mesh>();
  /**
   * Keyed by root and not by id: an entity that is rebuilt gets a new root and is dressed again,
   * while a root that is gone can still be collected.
   */
  readonly #dressed = new WeakSet<TransformNode>();
  #logoMaterial: PBRMaterial | undefined;

  constructor(scene: Scene, companyLogo: string) {
    this.#scene = scene;
    this.#companyLogo = companyLogo;
    this.#material = new PBRMaterial(PROPS_NAME, scene);
    this.#material.roughness = 0.55;
    this.#material.metallic = 0;
    this.#material.enableSpecularAntiAliasing = true;
  }

  /** What is added hangs below the entity's root, follows it and goes with it. */
  dress(entities: LoadedEntities, companyName: string): void {
    for (const instance of entities.values()) {
      if (this.#dressed.has(instance.root)) continue;
      // Marked before anything is added, because a second pass would hang the props twice and turn
      // the plant further.
      this.#dressed.add(instance.root);
      const { assetId } = instance.definition;
      this.#addKit(instance);
      if (assetId.endsWith(BRAND_WALL_ASSET)) this.#addLogo(instance.root, companyName);
      if (POTTED_PLANT_ASSET.test(assetId)) varyPlant(instance);
    }
  }

  dispose(): void {
    // Disposing a source mesh also disposes its instances, so the props still standing on desks go
    // with it.
    for (const source of this.#sources.values()) source.dispose();
    this.#sources.clear();
    this.#material.dispose();
    // The planes are not kept in a field, so they are found through the material they share, and
    // must go before it does.
    for (const logo of this.#logoMaterial?.getBindedMeshes() ?? []) logo.dispose();
    // The second argument frees the picture along with the material.
    this.#logoMaterial?.dispose(false, true);
    this.#logoMaterial = undefined;
  }

  #addKit({ root, definition }: EntityInstance): void {
    // The first matching rule wins, so the order of the kits matters where patterns overlap. An
    // asset without a rule stays bare.
    const rule = DESK_PROP_KITS.find(({ asset }) => asset.test(definition.assetId));
    if (!rule) return;
    const source = this.#sourceFor(rule.key(definition.id), surfaceHeightOf(definition));
    // The source mesh is hidden by the builder, so the instance is switched to visible explicitly.
    attachProp(source.createInstance(`${PROPS_NAME}:${definition.id}`), root).isVisible = true;
  }

  #sourceFor(key: KitKey, height: number): Mesh {
    // Heights that agree to the centimetre share a mesh: 0.751 and 0.75 both give "0.75", and the
    // first to arrive sets the exact height.
    const name = `${PROPS_NAME}:${key}:${height.toFixed(2)}`;
    const known = this.#sources.get(name);
    if (known) return known;
    const kit = new PropKitBuilder(this.#scene);
    KIT_LAYOUTS[key](kit, height);
    const source = kit.build(name, this.#material);
    this.#sources.set(name, source);
    return source;
  }

  #addLogo(root: TransformNode, companyName: string): void {
    // An imported office must not make its visitors call other hosts.
    if (!isOwnPath(this.#companyLogo)) return;
    this.#logoMaterial ??= createLogoMaterial(this.#scene, this.#companyLogo);
    const logo = CreatePlane(`${LOGO_NAME}:${companyName}`, { size: 0.22 }, this.#scene);
    logo.material = this.#logoMaterial;
    shapeLikePicture(logo, this.#logoMaterial.albedoTexture);
    logo.position.set(0, 1.75, 0.112);
    // A Babylon plane faces -z. Half a turn makes it face +z, the side of the root to which it has
    // just been shifted.
    logo.rotation.y = Math.PI;
    attachProp(logo, root);
  }
}

function surfaceHeightOf({ assetId, properties }: WorldEntity): number {
  // The entity's own height goes before that of its asset, and 0.75 m is the last resort.
  const ofAsset = numberOr(assetRegistry.get(assetId)?.properties.surfaceHeight, DESK_HEIGHT_M);
  return numberOr(properties.surfaceHeight, ofAsset);
}

function attachProp(mesh: AbstractMesh, root: TransformNode): AbstractMesh {
  mesh.parent = root;
  // Props do not catch picks, so a click on a mug reaches the desk behind it.
  mesh.isPickable = false;
  addTags(mesh, { prop: true });
  return mesh;
}

function createLogoMaterial(scene: Scene, url: string): PBRMaterial {
  const material = new PBRMaterial(LOGO_NAME, scene);
  // A bare wall looks better than the engine's chequered stand-in for a missing picture.
  const onError = () => {
    material.alpha = 0;
  };
  const picture = new Texture(url, scene, { onError });
  picture.hasAlpha = true;
  material.albedoTexture = picture;
  material.useAlphaFromAlbedoTexture = true;
  // Alpha testing keeps or drops whole pixels, so the logo needs no sorting against other
  // transparent meshes.
  material.transparencyMode = PBRMaterial.PBRMATERIAL_ALPHATEST;
  material.emissiveTexture = picture;
  material.emissiveColor = Color3.White().scale(0.25);
  material.roughness = 0.6;
  material.metallic = 0;
  return material;
}

/** A wide logo is as large as a square one, and not squeezed into its square. */
function shapeLikePicture(plane: Mesh, picture: Nullable<BaseTexture>): void {
  if (!(picture instanceof Texture)) return;
  const shape = () => {
    const { width, height } = picture.getBaseSize();
    // Both factors multiply to 1, which keeps the area. A picture of 400 by 100 gives a stretch of
    // 2, so the plane becomes twice as wide and half as high.
    const stretch = Math.sqrt(width / height);
    plane.scaling.set(stretch, 1 / stretch, 1);
  };
  // A second wall reuses the picture, which may have loaded long ago; its plane is then shaped at
  // once.
  if (picture.isReady()) shape();
  else picture.onLoadObservable.addOnce(shape);
}

/** Only a model is varied: a plant built from shapes would come apart. */
function varyPlant({ root, definition }: EntityInstance): void {
  const [model] = root.getChildTransformNodes(true);
  if (!model?.name.endsWith(ASSET_SPACE_SUFFIX)) return;
  const hash = hashId(definition.id);
  // The turn lies between 40 and just under 320 degrees and is added to the one the model has. A
  // hash of 96354 gives 40 + 280 × 0.354 = 139.12 degrees.
  model.rotation.y += toRadians(40 + (280 * (hash % 1000)) / 1000);
  model.scaling.scaleInPlace(0.9 + (0.22 * ((hash >> 10) % 1000)) / 1000);
}
