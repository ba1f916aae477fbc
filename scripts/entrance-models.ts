/*
 * Packs the models of the furniture around each template's spawn point into one file per template.
 * The `config` hook reads the worlds, packs and hashes the models, and gives the client code the
 * addresses as the constant `ENTRANCE_MODELS`. The `generateBundle` hook writes the files later,
 * from the map `bundles` that both hooks share.
 */
import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import type { Plugin } from 'vite';
import { publicPath } from '#content/shared/public-folder.ts';
import { templateUrl, WORLD_TEMPLATE_IDS } from '#rules/office/catalogue/templates.ts';
import { requireAsset } from '#rules/office/editing/entities.ts';
import { WorldSerializer } from '#rules/office/format/world-codec.ts';
import { packModels } from '#world/scene/office/furniture/model-bundle.ts';
import { defaultSpawnPoint, furnitureAround } from '#world/scene/play/streaming/world-loader.ts';

/** For each template, one file with the models that stand around its entrance. */
export function entranceModels(): Plugin {
  const bundles = new Map<string, Uint8Array>();
  return {
    name: 'entrance-models',
    apply: 'build',
    async config() {
      const addresses: Record<string, string> = {};
      for (const id of WORLD_TEMPLATE_IDS) {
        const bundle = packModels(await modelsAtEntrance(id));
        // Eight base64url characters keep 48 bits of the digest and need no escaping in an
        // address. A changed model gives its bundle a new name.
        const hash = createHash('sha256').update(bundle).digest('base64url').slice(0, 8);
        const fileName = `bundle/${id}-${hash}.glbs`;
        bundles.set(fileName, bundle);
        addresses[id] = `/${fileName}`;
      }
      return { define: { ENTRANCE_MODELS: JSON.stringify(addresses) } };
    },
    generateBundle() {
      for (const [fileName, source] of bundles) this.emitFile({ type: 'asset', fileName, source });
    },
  };
}

async function modelsAtEntrance(templateId: string): Promise<Map<string, Uint8Array>> {
  const world = WorldSerializer.deserialize(
    await readFile(publicPath(templateUrl(templateId)), 'utf8'),
  );
  const models = new Map<string, Uint8Array>();
  for (const { entity, lod } of furnitureAround(defaultSpawnPoint(world), world)) {
    const asset = requireAsset(entity.assetId);
    // Levels count from 1: `lod` 2 reads `asset.lod[1]`. A level that the asset lacks falls back
    // to `asset.model`.
    const model = asset.lod[lod - 1]?.model ?? asset.model;
    // Pieces that share a model add it once, and an asset with no model is passed over.
    if (model && !models.has(model)) models.set(model, await readFile(publicPath(model)));
  }
  return models;
}
