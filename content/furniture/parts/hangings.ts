import type { Finish } from '#content/furniture/kit/materials.ts';
import { type SheetForm, sheet } from '#content/furniture/kit/sheets.ts';
import { group, type Solid } from '#content/furniture/kit/solid.ts';
import { profile, turned } from '#content/furniture/kit/turned.ts';
import { lerp, type Vec2 } from '#content/shared/vector.ts';
import { grid } from './joinery.ts';

const FOLD_M = 0.14;

/** Cloth in folds that loosen towards the hem; it stands on its hem. */
export function curtain(cloth: Finish, width: number, height: number): Solid {
  const folds = Math.round(width / FOLD_M);
  const drape: SheetForm = (across, along) => {
    const phase = across * folds * 2 * Math.PI;
    const wander = 0.012 * (1 - along) * Math.sin(phase * 0.37);
    return [
      (across - 0.5) * width + wander,
      along * height,
      lerp(0.042, 0.022, along) * Math.sin(phase) + wander,
    ];
  };
  return sheet(cloth, drape, [folds * 8, 2], 0.004);
}

/** Eight-pointed stars that touch at their tips, standing on y 0 with their back at z 0. */
export function starLattice(finish: Finish, cells: Vec2, size: number): Solid {
  const square = (depth: number) =>
    turned(finish, profile([1, 1, 0.85, 0.85, 1], [0, depth, depth, 0, 0]), 4).sized(
      size / 2,
      1,
      size / 2,
    );
  return grid(cells, [size, size], () =>
    group(square(0.016), square(0.018).yaw(45))
      .pitch(-90)
      .up(size / 2),
  );
}
