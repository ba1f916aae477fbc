import { group, type Parts, Solid } from '#content/furniture/kit/solid.ts';
import type { EntityType, RoomType } from '#rules/office/world-document.ts';

export type Mount = 'floor' | 'wall' | 'ceiling' | 'surface' | 'floorOrSurface';

export interface FloorPatch {
  x: number;
  z: number;
  width: number;
  depth: number;
}

/**
 * A piece as it is modelled. Fronts face −z; chairs alone face +z, so that an unturned chair
 * looks at an unturned desk. Wall pieces have their back at z 0.
 */
export interface Design {
  solid: Solid;
  /** Where the hips of a seated person are: 0.27 m behind the front edge, so that the calves clear it. */
  seat?: { height: number; x?: number; z: number };
  surfaceHeight?: number;
  /** Of a wall piece's lower edge. */
  mountHeight?: number;
  /** What blocks the way, where that is less than the whole footprint. */
  colliders?: readonly FloorPatch[];
  /** The height of a platform that people can step onto. */
  walkHeight?: number;
  /** Not centred on its bounds, because the office turns it or sets things on it by its origin. */
  keepsOrigin?: boolean;
}

/** What the pieces of one family share. */
export interface Kind {
  category: string;
  subcategory: string;
  entityType: EntityType;
  mount?: Mount;
  rooms: readonly RoomType[];
  /** Beside "modern" and "corporate". */
  styles?: readonly ('creative' | 'gulf' | 'majlis' | 'cafe')[];
}

export interface Piece extends Kind {
  id: string;
  name: string;
  nameAr: string;
  mount: Mount;
  design: Design;
}

type Entry = readonly [number: string, name: string, nameAr: string, design: Design | Solid];

export function family(kind: Kind, entries: readonly Entry[]): Piece[] {
  return entries.map(([number, name, nameAr, design]) => ({
    mount: 'floor',
    ...kind,
    id: `VK-${number}`,
    name,
    nameAr,
    design: design instanceof Solid ? { solid: design } : design,
  }));
}

export const patch = (width: number, depth: number, x = 0, z = 0): FloorPatch => ({
  x,
  z,
  width,
  depth,
});

export const onWall = (mountHeight: number, ...parts: Parts[]): Design => ({
  solid: group(parts),
  mountHeight,
});

export const withSurface = (surfaceHeight: number, ...parts: Parts[]): Design => ({
  solid: group(parts),
  surfaceHeight,
});

export const standsOnGround = ({ mount }: Piece): boolean =>
  mount !== 'wall' && mount !== 'ceiling';
