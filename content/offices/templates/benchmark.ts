/*
 * Fills one floor with a grid of identical team rooms, so that the load grows in a predictable way
 * with the number of blocks. The floor's size comes from the same constants as the loops, which
 * keeps the grid and the floor in step: 4 columns of 10 m by 5 rows of 7 m give 40 by 35 m. Each
 * block is furnished in coordinates of its own room, so one set of positions serves them all.
 */
import { WEST } from '#content/offices/plan/compass.ts';
import { PLASTER } from '#content/offices/plan/finishes.ts';
import type { FloorPlan } from '#content/offices/plan/floor-plan.ts';
import { deskIsland, roundTable } from '#content/offices/plan/groups.ts';
import { OfficePlan } from '#content/offices/plan/office-plan.ts';

const BLOCK = { width: 10, depth: 7 };
const COLUMNS = 4;
const ROWS = 5;

/** Some 600 objects on one floor, in blocks that repeat: for measuring, not for living in. */
export function benchmark(): OfficePlan {
  const office = new OfficePlan({ finish: 'vkTerrazzo', backdrop: 'misty-mountains' });
  const size = [COLUMNS * BLOCK.width, ROWS * BLOCK.depth] as const;
  const floor = office.floor('ground', { name: 'Ground floor', size });
  for (let row = 0; row < ROWS; row++) {
    for (let column = 0; column < COLUMNS; column++) teamBlock(floor, column, row);
  }
  // This comes to (19.75, 13.75), a quarter of a metre inside the corner of Team 6, which covers x
  // 10 to 20 and z 7 to 14. With fewer than two columns or rows the point would fall off the
  // floor.
  office.entrance(floor.at(2 * BLOCK.width - 0.25, 2 * BLOCK.depth - 0.25));
  return office;
}

function teamBlock(floor: FloorPlan, column: number, row: number): void {
  // Column 2 of row 1 gives 1 * 4 + 2 + 1 = 7, covering x 20 to 30 and z 7 to 14. Numbers run from
  // 1 to 20 without repeats, which keeps the room ids distinct.
  const number = row * COLUMNS + column + 1;
  const [x, z] = [column * BLOCK.width, row * BLOCK.depth];
  // Parity of row plus column makes a chequerboard, so blocks that share an edge differ in carpet
  // and desk.
  const isEven = (row + column) % 2 === 0;
  const isLastRow = row === ROWS - 1;
  const room = floor.room(`team-${number}`, {
    name: [`Team ${number}`, `الفريق ${number}`],
    type: 'workspace',
    x: [x, x + BLOCK.width],
    z: [z, z + BLOCK.depth],
    finish: isEven ? 'vkCarpetSage' : 'vkCarpetGrey',
    walls: isLastRow ? { north: PLASTER } : {},
  });
  // The window is hung only in the last row, the one whose rooms are given a north wall. The
  // cabinets below are lined up on the north side in every row, wall or not.
  if (isLastRow) room.north('Window with a view of hills', 2.5, 7.5);
  const desk = isEven ? 'Oak desk with screen' : 'Developer desk with screen';
  deskIsland(room.at(3.6, 3), desk, 'Task chair', 3);
  room.put('Planted trough', 0.85, 3, WEST);
  room.north('Low office cabinet', 2.3, 3.6, 4.9).topped('Money plant');
  room.put('Round jute rug', 8, 3);
  roundTable(room.at(8, 3), 'Round café table', 'Shell chair on oak legs', 3).topped('Laptop');
  room.put('Screen on a mobile stand', 8, 5.3);
  room.scatter('Fiddle-leaf fig', [0.8, 6.3], [6.2, 6.3]);
  room.put('Snake plant', 6.4, 3);
}
