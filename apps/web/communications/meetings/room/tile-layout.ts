const WIDEST = 16 / 9;

const TALLEST = 3 / 4;

/** Tiles are cropped to their cell, so the arrangement is judged by a picture between the two. */
const JUDGED_BY = 4 / 3;

/** The size of equal tiles that shows the most of each face in the given room, in pixels. */
export function fitTiles(count: number, width: number, height: number, gap: number) {
  const cells = Array.from({ length: Math.max(count, 1) }, (_, index) => {
    const columns = index + 1;
    const rows = Math.ceil(Math.max(count, 1) / columns);
    return {
      columns,
      width: (width - gap * (columns - 1)) / columns,
      height: (height - gap * (rows - 1)) / rows,
    };
  });
  const shown = (cell: { width: number; height: number }) =>
    Math.min(cell.width, cell.height * JUDGED_BY);
  const best = cells.reduce((most, cell) => (shown(cell) > shown(most) ? cell : most));
  const tileWidth = Math.min(best.width, best.height * WIDEST);
  const tallest = width > height ? JUDGED_BY : TALLEST;
  return {
    columns: best.columns,
    width: Math.floor(tileWidth),
    height: Math.floor(Math.min(best.height, tileWidth / tallest)),
  };
}
