import type { EntityType, Interaction } from '#rules/office/world-document.ts';
import {
  type AssetDefinition,
  type AssetPack,
  completeAsset,
  LEGACY_TAG,
  type PackDefinition,
} from './asset-pack.ts';
import FURNITURE from './furniture-assets.generated.json' with { type: 'json' };

const CORE_PACK_ID = 'kari.core';

function systemPiece(id: EntityType, interaction: Interaction): AssetDefinition {
  return {
    id,
    name: id,
    packId: CORE_PACK_ID,
    category: 'legacy',
    entityType: id,
    procedural: true,
    dimensions: { width: 1, height: 1.8, depth: 1 },
    collision: false,
    interactions: [interaction],
    tags: [LEGACY_TAG],
    metadata: { rooms: [] },
  };
}

export const CORE_PACK: PackDefinition = {
  id: CORE_PACK_ID,
  name: 'Velkari system pieces',
  version: '2.0.0',
  license: 'Project-authored; no models. Functional pieces only: reception host, portal, door.',
  assets: [
    systemPiece('employee', 'profile'),
    systemPiece('portal', 'portal'),
    systemPiece('door', 'door'),
  ],
  metadata: {
    renderer: 'procedural fallback',
    note: 'The furniture of this pack was retired in favour of Velkari Original (packages/domain/legacy-assets).',
  },
};

/** `npm run content furniture` writes its assets. A test checks them, so no visit has to wait for it. */
export const FURNITURE_PACK: AssetPack = {
  id: 'velkari.original',
  name: 'Velkari Original',
  version: '1.0.0',
  license: 'Project-authored.',
  assets: (FURNITURE as AssetDefinition[]).map(completeAsset),
  metadata: {
    pipeline: 'tools/assets/production (Blender → GLB)',
    catalogue: FURNITURE.length,
    registered: FURNITURE.length,
  },
};

const OWN_MODELS = new Set(
  FURNITURE_PACK.assets.flatMap(({ model, lod }) => [model, ...lod.map((level) => level.model)]),
);

/** Written by our generator. A piece that the service publishes may be any model, wherever it lies. */
export const isOwnModel = (url: string | undefined) => OWN_MODELS.has(url);
