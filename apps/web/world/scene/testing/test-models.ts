/*
 * Makes tiny models in memory and registers asset definitions, so that tests can load models
 * without files on disk. Models are returned as object URLs, which a loader can fetch like any
 * other address.
 */
import { Document, WebIO } from '@gltf-transform/core';
import type { AssetDefinition } from '#rules/office/catalogue/asset-pack.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { anAsset, aPack } from '#rules/office/testing/fixtures.ts';

/** The address of a model with one triangle for each node, given as node name and material name. */
export async function modelWith(nodes: Record<string, string>): Promise<string> {
  const file = new Document();
  const corners = file
    .createAccessor()
    .setType('VEC3')
    .setArray(new Float32Array([0, 0, 0, 1, 0, 0, 0, 1, 0]))
    .setBuffer(file.createBuffer());
  const scene = file.createScene();
  for (const [name, material] of Object.entries(nodes)) {
    // The triangles share one set of corners, but every node gets a material of its own, so two
    // nodes given the same material name still yield two materials.
    const triangle = file
      .createPrimitive()
      .setAttribute('POSITION', corners)
      .setMaterial(file.createMaterial(material));
    scene.addChild(file.createNode(name).setMesh(file.createMesh().addPrimitive(triangle)));
  }
  file.getRoot().setDefaultScene(scene);
  return URL.createObjectURL(new Blob([new Uint8Array(await new WebIO().writeBinary(file))]));
}

/**
 * The address itself can be fetched, so loading fails on the content and not on a missing file.
 */
export function brokenModel(): string {
  return URL.createObjectURL(new Blob(['These bytes are no model, however long they go on.']));
}

/** Replaces the assets of the last call. */
export function registerTestAssets(assets: Record<string, Partial<AssetDefinition>>): void {
  const definitions = Object.entries(assets).map(([id, fields]) => anAsset(id, fields));
  assetRegistry.registerPack(aPack('test', definitions));
}
