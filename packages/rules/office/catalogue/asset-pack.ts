import { z } from 'zod';
import { openMapSchema, vec3Schema } from '#rules/office/basic-schemas.ts';
import { ENTITY_TYPES, INTERACTIONS } from '#rules/office/world-document.ts';

/** An asset with this tag is still found by its id, but no longer offered in the catalogue. */
export const LEGACY_TAG = 'legacy';

const versionSchema = z.string().regex(/^\d+\.\d+\.\d+$/, 'Expected a version such as 1.0.0');
const positive = z.number().positive();

const placementSchema = z.object({
  floor: z.boolean().default(true),
  wall: z.boolean().default(false),
  ceiling: z.boolean().default(false),
  surface: z.boolean().default(false),
});

const DEFAULT_SLOT = 'fabric';

const variantSchema = z.object({
  id: z.string(),
  name: z.string(),
  color: z.string(),
  materialSlot: z.string().default(DEFAULT_SLOT),
});

export const catalogAssetSchema = z.object({
  id: z.string().min(1),
  name: z.string(),
  nameAr: z.string().default(''),
  packId: z.string(),
  version: versionSchema.default('1.0.0'),
  category: z.string(),
  subcategory: z.string().default(''),
  entityType: z.enum(ENTITY_TYPES),
  model: z.string().optional(),
  thumbnail: z.string().optional(),
  /** The engine may build the piece itself, without a model. */
  procedural: z.boolean().default(false),
  defaultScale: positive.default(1),
  defaultRotation: z.number().default(0),
  dimensions: z.object({ width: positive, height: positive, depth: positive }),
  pivot: z.enum(['bottom-center', 'wall', 'ceiling', 'surface']).default('bottom-center'),
  placement: placementSchema.prefault({}),
  gridSnap: z.boolean().default(true),
  rotationStep: positive.default(90),
  collision: z.boolean().default(true),
  collisionType: z.enum(['box', 'none']).default('box'),
  interactions: z.array(z.enum(INTERACTIONS)).default([]),
  anchors: z
    .record(z.string(), z.object({ position: vec3Schema, rotation: vec3Schema }))
    .default({}),
  tags: z.array(z.string()).default([]),
  styles: z.array(z.string()).default(['modern', 'corporate']),
  variants: z.array(variantSchema).default([]),
  /** Lighter models for greater distances. */
  lod: z.array(z.object({ distance: positive, model: z.string() })).default([]),
  properties: openMapSchema.default({}),
  metadata: openMapSchema.default({}),
});

export const assetPackSchema = z.object({
  id: z.string(),
  name: z.string(),
  version: versionSchema,
  license: z.string(),
  assets: z.array(catalogAssetSchema),
  metadata: openMapSchema.default({}),
});

export type CatalogAsset = z.infer<typeof catalogAssetSchema>;
export type AssetPack = z.infer<typeof assetPackSchema>;

/** As written in a pack file, where fields with a default may be missing. */
export type AssetDefinition = z.input<typeof catalogAssetSchema>;
export type PackDefinition = z.input<typeof assetPackSchema>;

const BARE_ASSET = catalogAssetSchema.parse({
  id: 'bare',
  name: '',
  packId: '',
  category: '',
  entityType: 'decoration',
  dimensions: { width: 1, height: 1, depth: 1 },
});

/** What the schema makes of a sound definition, without the long time that it takes to check. */
export function completeAsset(definition: AssetDefinition): CatalogAsset {
  const { placement, variants = [] } = definition;
  return {
    ...BARE_ASSET,
    ...definition,
    placement: { ...BARE_ASSET.placement, ...placement },
    variants: variants.map((variant) => ({ materialSlot: DEFAULT_SLOT, ...variant })),
  };
}
