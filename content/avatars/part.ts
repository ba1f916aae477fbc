import type { Vec3 } from '#content/shared/vector.ts';
import type { SurfaceNotes } from '#world/avatar/rig/surface-notes.ts';
import type { Figure } from './body/figures.ts';
import type { Shape } from './kit/shape.ts';

export interface Material {
  name: string;
  colour: string;
  roughness: number;
  isTranslucent?: boolean;
  /** Faces and thin trim must keep more of their shape when seen from afar. */
  isDelicate?: boolean;
}

/** What one piece can cover of the body or of another piece. */
export type Region =
  | 'ears'
  | 'neck'
  | 'chest'
  | 'trunk'
  | 'arms'
  | 'legs'
  | 'feet'
  | 'brows'
  | 'waistband'
  | 'trousers'
  | 'top-sides'
  | 'top-sleeves'
  | 'top-collar';

/** One mesh of a model. */
export interface Part extends Pick<SurfaceNotes, 'figure' | 'keepsColour'> {
  name: string;
  material: Material;
  region?: Region;
  covers?: Region[];
  /** Left out far away, where its dark seams would only be specks. */
  isCloseDetail?: boolean;
  /** Gives the same vertices in the same order for both figures; only their places differ. */
  shape(figure: Figure): Shape;
  /** Keeps only the triangles whose middle passes. */
  where?(middle: Vec3): boolean;
}

/** What is drawn of the parts when one figure wears them together. */
export function uncovered(parts: readonly Part[], figure: Figure['name']): Part[] {
  const own = parts.filter((part) => (part.figure ?? figure) === figure);
  const covered = new Set(own.flatMap(({ covers }) => covers ?? []));
  return own.filter(({ region }) => !region || !covered.has(region));
}

/** For details whose colours are all in their vertices. */
export const TRIM: Material = {
  name: 'VLK_MAT_Trim',
  colour: '#ffffff',
  roughness: 0.55,
  isDelicate: true,
};

export function trim(name: string, shape: Part['shape'], more: Partial<Part> = {}): Part {
  return { name, material: TRIM, keepsColour: true, shape, ...more };
}
