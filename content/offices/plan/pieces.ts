import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';

/** Their decorated side is at +z, as a chair's front is; every other piece looks towards -z. */
const FEATURE_WALL_ID = /^VK-RC-00[6-9]$/;

const piecesByName = new Map(
  assetRegistry
    .values()
    .filter(({ id }) => id.startsWith('VK-'))
    .map((asset) => [asset.name, asset]),
);

/** Plans call furniture by its English name in the catalogue. */
export function pieceNamed(name: string): CatalogAsset {
  const asset = piecesByName.get(name);
  if (!asset) throw new Error(`The catalogue has no piece called "${name}"`);
  return asset;
}

export const sizeOf = (name: string) => pieceNamed(name).dimensions;

/** The yaw that turns the piece's front towards the heading. */
export function yawTowards(asset: CatalogAsset, heading: number): number {
  const looksForwards = asset.entityType === 'seat' || FEATURE_WALL_ID.test(asset.id);
  return (heading + (looksForwards ? 360 : 540)) % 360;
}
