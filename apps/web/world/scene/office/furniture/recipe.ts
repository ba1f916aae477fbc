import type { VertexData } from '@babylonjs/core/Meshes/mesh.vertexData.js';
import type { WorldEntity } from '#rules/office/world-document.ts';
import type { PieceSize } from '#world/scene/office/entity-instance.ts';
import { box, type Part, part, type Triple } from '#world/scene/office/parts.ts';
import { roundedBoxShape } from '#world/scene/rounded-box.ts';

/** A picture surface that faces -z. A narrow one shows the dashboard, a wide one its texts. */
export interface Display {
  width: number;
  height: number;
  y: number;
  z: number;
  title?: string;
  subtitle?: string;
}

/** In the piece's own frame: origin on the floor, its user at -z. */
interface Blueprint {
  footprint: PieceSize;
  parts: readonly Part[];
  display?: Display;
}

export type Recipe = (entity: WorldEntity) => Blueprint;

const SOFT_RADIUS_M = 0.08;

export function softBox(...size: Triple): VertexData {
  return roundedBoxShape(...size, SOFT_RADIUS_M);
}

export function displayBody({ width, height, y, z }: Display): Part {
  return part('screen-body', box(width + 0.045, height + 0.045, 0.065), [0, y, z], 'metalBlack');
}
