import type { Surface } from '#content/furniture/kit/solid.ts';
import { glbOf } from '#content/furniture/output/glb.ts';
import { bakeOcclusion } from '#content/furniture/output/occlusion.ts';
import { type Pose, thumbnailOf } from '#content/furniture/output/thumbnail.ts';
import type { AssetDefinition } from '#rules/office/catalogue/asset-pack.ts';
import { assemble } from './assembly.ts';
import { addressesOf, assetRecord } from './asset-record.ts';
import { type Piece, standsOnGround } from './piece.ts';

/** A light model is another download and more draw calls, so it must save enough to pay for them. */
const LIGHT_MODEL_MIN_SAVING = 700;

export interface Product {
  asset: AssetDefinition;
  /** By the address that the page fetches them from. */
  files: Map<string, Uint8Array>;
}

export async function produce(piece: Piece): Promise<Product> {
  const assembly = assemble(piece);
  const { model, lightModel, thumbnail } = addressesOf(piece.id);
  const full = bakeOcclusion(assembly.full, 'full', standsOnGround(piece));
  const files = new Map([
    [model, await glbOf(full)],
    [thumbnail, await thumbnailOf(full, poseOf(piece))],
  ]);
  const hasLightModel =
    triangleCount(full) - triangleCount(assembly.light) >= LIGHT_MODEL_MIN_SAVING;
  if (hasLightModel)
    files.set(
      lightModel,
      await glbOf(bakeOcclusion(assembly.light, 'light', standsOnGround(piece))),
    );
  return { asset: assetRecord(piece, assembly, hasLightModel), files };
}

/** For pictures in which a piece is shown larger than in the catalogue. */
export function portraitOf(piece: Piece, size: number): Promise<Uint8Array> {
  const full = bakeOcclusion(assemble(piece).full, 'full', standsOnGround(piece));
  return thumbnailOf(full, poseOf(piece), size);
}

const triangleCount = (surfaces: readonly Surface[]): number =>
  surfaces.reduce((sum, { mesh }) => sum + mesh.length, 0);

function poseOf(piece: Piece): Pose {
  const isRug = piece.entityType === 'rug';
  const facesBack = piece.entityType === 'seat' || piece.subcategory === 'brand wall';
  return {
    isTurnedRound: facesBack,
    elevation: isRug ? 48 : standsOnGround(piece) ? 24 : 10,
    hasFloorShadow: standsOnGround(piece) && !isRug,
  };
}
