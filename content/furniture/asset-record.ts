/*
 * Turns a piece and its assembled surfaces into the entry that the office's catalogue stores.
 * Sizes and variants are read from the finished surfaces, whereas seats, colliders and similar
 * facts come from the design. Positions from the design must be moved by the assembly's shift, or
 * they would no longer line up with the model.
 */
import type { MaterialName } from '#content/furniture/kit/materials.ts';
import { boundsOf, pointsOf } from '#content/furniture/kit/mesh.ts';
import type { Surface } from '#content/furniture/kit/solid.ts';
import type { Vec3 } from '#content/shared/vector.ts';
import type { AssetDefinition } from '#rules/office/catalogue/asset-pack.ts';
import type { Assembly } from './assembly.ts';
import { type FloorPatch, type Mount, type Piece, patch } from './piece.ts';

export const PACK_ID = 'velkari.original';
export const PACK_ADDRESS = `/assets/packs/${PACK_ID}`;

const LIGHT_MODEL_FROM_M = 16;
/**
 * Added only in front of styles that a piece names itself: ['creative'] becomes ['modern',
 * 'corporate', 'creative'], while a piece without styles gets no list.
 */
const DEFAULT_STYLES = ['modern', 'corporate'];

/** A tint loses the cloth's sheen and looks brighter, so these are muted. */
const CLOTH_VARIANTS = [
  { id: 'oat', name: 'Oat', color: '#c4b9a5' },
  { id: 'moss', name: 'Moss', color: '#5f735e' },
  { id: 'clay', name: 'Clay', color: '#9d6451' },
  { id: 'ochre', name: 'Ochre', color: '#b8904c' },
  { id: 'slate', name: 'Slate', color: '#4f5a5e' },
];

/**
 * An empty entry means the defaults apply. floorOrSurface adds surfaces without switching the
 * floor off; the three mounts below it do switch it off.
 */
const PLACEMENTS: Record<Mount, Pick<AssetDefinition, 'pivot' | 'placement'>> = {
  floor: {},
  floorOrSurface: { placement: { surface: true } },
  wall: { pivot: 'wall', placement: { floor: false, wall: true } },
  ceiling: { pivot: 'ceiling', placement: { floor: false, ceiling: true } },
  surface: { pivot: 'surface', placement: { floor: false, surface: true } },
};

export const addressesOf = (id: string) => ({
  model: `${PACK_ADDRESS}/models/${id}.glb`,
  lightModel: `${PACK_ADDRESS}/light/${id}.glb`,
  thumbnail: `${PACK_ADDRESS}/thumbnails/${id}.webp`,
});

/** The catalogue's entry. It is loaded with the office, so what has a default is left out. */
export function assetRecord(
  piece: Piece,
  { full, shift }: Assembly,
  hasLightModel: boolean,
): AssetDefinition {
  const { id, name, nameAr, category, subcategory, entityType, mount, rooms, styles, design } =
    piece;
  const { model, lightModel, thumbnail } = addressesOf(id);
  // Measured after assembly has moved the corners and cut off what lay below the floor, so the
  // height counts only what remains.
  const [width, height, depth] = boundsOf(full.flatMap(({ mesh }) => pointsOf(mesh))).size;
  // Only pieces that stand on the floor can block. Rugs are exempt, and so is a design with a
  // walkHeight, which is described under walk instead.
  const blocksTheWay =
    ['floor', 'floorOrSurface'].includes(mount) && entityType !== 'rug' && !design.walkHeight;
  return {
    id,
    name,
    nameAr,
    packId: PACK_ID,
    category,
    subcategory,
    entityType,
    model,
    thumbnail,
    procedural: true,
    dimensions: {
      width: toMillimetre(width),
      height: toMillimetre(height),
      depth: toMillimetre(depth),
    },
    ...PLACEMENTS[mount],
    ...(!blocksTheWay && { collision: false, collisionType: 'none' }),
    interactions: design.seat ? ['sit'] : entityType === 'screen' ? ['screen'] : undefined,
    anchors: anchorsOf(piece, shift),
    tags: [subcategory],
    styles: styles && [...DEFAULT_STYLES, ...styles],
    variants: variantsOf(full),
    lod: hasLightModel ? [{ distance: LIGHT_MODEL_FROM_M, model: lightModel }] : undefined,
    properties: {
      seatHeight: design.seat && toMillimetre(design.seat.height),
      surfaceHeight: design.surfaceHeight && toMillimetre(design.surfaceHeight),
      mountHeight: design.mountHeight,
      colliders: design.colliders?.map((collider) => shiftedPatch(collider, shift)),
      walk: design.walkHeight && [
        { ...patch(toMillimetre(width), toMillimetre(depth)), from: design.walkHeight },
      ],
    },
    metadata: { rooms },
  };
}

function anchorsOf(
  { design: { seat, surfaceHeight }, entityType }: Piece,
  [x, , z]: Vec3,
): AssetDefinition['anchors'] {
  const anchor = (position: Vec3, yaw: number) => ({
    position: {
      x: toMillimetre(position[0]),
      y: toMillimetre(position[1]),
      z: toMillimetre(position[2]),
    },
    rotation: { x: 0, y: yaw, z: 0 },
  });
  // A seat takes precedence over a surface, so a design with both gets only sitPoint. With seat.z
  // 0.1 and a shift of -0.02 the point lies at z 0.08. A missing seat.x counts as 0, and entity
  // types other than 'seat' are turned by 180.
  if (seat)
    return {
      sitPoint: anchor([(seat.x ?? 0) + x, 0, seat.z + z], entityType === 'seat' ? 0 : 180),
    };
  return surfaceHeight ? { surface: anchor([x, surfaceHeight, z], 0) } : undefined;
}

/**
 * Assembly may repaint some materials to stay within its budget, but rug_main and fabric_main are
 * not on its list, so they can still be found here. The rug is tested first and wins if a piece
 * has both; a piece with neither gets no variants.
 */
function variantsOf(surfaces: readonly Surface[]): AssetDefinition['variants'] {
  const uses = (material: MaterialName) =>
    surfaces.some(({ finish }) => finish.material === material);
  if (uses('rug_main'))
    return CLOTH_VARIANTS.map((variant) => ({ ...variant, materialSlot: 'rug' }));
  return uses('fabric_main') ? CLOTH_VARIANTS : undefined;
}

/**
 * Only the position moves; width and depth are just rounded. An x of 0.5 with a shift of -0.0204
 * becomes 0.48.
 */
const shiftedPatch = ({ x, z, width, depth }: FloorPatch, shift: Vec3): FloorPatch =>
  patch(
    toMillimetre(width),
    toMillimetre(depth),
    toMillimetre(x + shift[0]),
    toMillimetre(z + shift[2]),
  );

/**
 * The result is still in metres, rounded to three decimals: 0.1234 becomes 0.123.
 */
const toMillimetre = (metres: number): number => Math.round(metres * 1000) / 1000;
