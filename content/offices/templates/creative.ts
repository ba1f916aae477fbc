/*
 * Draws a studio on a floor of 18 by 13 m, with work areas along the north and smaller rooms to
 * the south. The corner below x 5 and z 5.5 holds no room, in keeping with the cut-out. The rooms
 * leave a landing around the entrance, between z 5.5 and 8, and an aisle between x 11.5 and 13
 * that the review room's door opens onto. Bounds are floor coordinates and furniture is placed
 * within each room, except for two pieces that stand in the leftover space and go through the
 * floor.
 */
import { EAST, NORTH, SOUTH, WEST } from '#content/offices/plan/compass.ts';
import { CLAY, GLASS, OAK_SLATS, OCHRE, PINE, PLASTER } from '#content/offices/plan/finishes.ts';
import type { FloorPlan } from '#content/offices/plan/floor-plan.ts';
import { deskIsland, longTable, roundTable, spread } from '#content/offices/plan/groups.ts';
import { OfficePlan } from '#content/offices/plan/office-plan.ts';

/** A studio in warm colours, with work in progress on every wall and a gallery of its own. */
export function creative(): OfficePlan {
  const office = new OfficePlan({ finish: 'vkTerrazzo', backdrop: 'jacaranda-dusk' });
  const floor = office.floor('ground', {
    name: 'Studio',
    size: [18, 13],
    cutOut: [5, 5.5],
    edge: 'wood',
  });
  atelier(floor);
  gallery(floor);
  reviewRoom(floor);
  coffeeCorner(floor);
  den(floor);
  // The landing is free here: the den ends at z 5.5, the gallery begins at z 8, the atelier ends
  // at x 8.5 and the coffee corner begins at x 13.
  office.entrance(floor.at(10.75, 6.75));
  return office;
}

function atelier(floor: FloorPlan): void {
  const room = floor.room('atelier', {
    name: ['Atelier', 'المرسم'],
    type: 'workspace',
    x: [0, 8.5],
    z: [6.5, 13],
    finish: 'vkOak',
    walls: { north: PLASTER, west: OAK_SLATS },
  });
  // The whole north side is mirrored about 4.25, half of 8.5: the pinboards lie 3.15 m from it and
  // the ladder shelves 1.85 m. The drawer chests reuse the pinboards' offsets and the bench reuses
  // the window's, so the upper and lower pieces line up.
  room.north('Cork pinboard', 1.1, 7.4);
  room.north('Window with a view of hills', 4.25);
  room.north('Ladder shelf', 2.4, 6.1);
  room.north('Wide drawer chest', 1.1, 7.4).topped('Three vases', 'Desk lamp');
  room.north('Storage bench with cushion', 4.25);
  deskIsland(room.at(3.8, 2.9), 'Trestle studio desk', 'Low-back studio chair', 3);
  // The lamps hang 1.4 m to either side of the island's centre at x 3.8, on the same z.
  room.scatter('Paper globe pendant', [2.4, 2.9], [5.2, 2.9]);
  room.put('Supply trolley', 6.8, 2.9, WEST);
  room.put('Column cactus', 0.55, 2.9);
  room.put('Elephant ear', 0.75, 0.4);
}

function gallery(floor: FloorPlan): void {
  const room = floor.room('gallery', {
    name: ['Gallery', 'المعرض'],
    type: 'showroom',
    x: [8.5, 18],
    z: [8, 13],
    finish: 'vkCarpetGrey',
    walls: { north: CLAY, east: PLASTER },
  });
  // The offsets rise from 1 to 8.3 along a side of 9.5 m that has little room left. The wall light
  // at 1.7 fits between the first print and the gallery wall at 2.7, so widening or shifting one
  // piece affects its neighbours.
  room.north('Pebbles print', 1);
  room.north('Gallery wall', 2.7);
  room.north('Open meeting hut', 5);
  room.north('Geometric print', 7);
  room.north('Arches print', 8.3);
  room.north('Swing-arm wall light', 1.7);
  room.east('Arched acoustic panels', 3.3);
  room.east('Dunes panorama', 1.2);
  room.east('Console table', 1.2).topped('Books and ring sculpture', 'Mushroom lamp');
  room.put('Sculpture on a plinth', 3.4, 4.1);
  room.put('Floor vase with pampas', 8.9, 4.4);
  room.put('Pebble rug', 6.6, 1.9);
  // The seating corner is arranged about the nesting tables at (6.8, 1.3): the daybed 1.2 m to the
  // north and the chair 1.5 m to the west, turned east to look at them.
  room.put('Daybed with bolster', 7, 2.5);
  room.put('Swivel barrel chair', 5.3, 1.7, EAST);
  room.put('Nesting tables', 6.8, 1.3);
  room.put('Mobile mood board', 0.3, 2.6, SOUTH - 25);
  room.put('Bird of paradise', 0.4, 4.1);
  room.put('Chequered rug', 2.4, 1.3);
  longTable(room.at(2.4, 1.3), 'High project table', 'Upholstered bar stool', 2).topped(
    'Laptop',
    'Three vases',
  );
}

function reviewRoom(floor: FloorPlan): void {
  // All four sides are walled, so the west door is the sole opening. Its offset of 3.75 runs along
  // z and leads into the aisle. The north wall at z = 5 is also the southern edge of the coffee
  // corner, which therefore lists none of its own.
  const room = floor.room('review-room', {
    name: ['Review room', 'غرفة المراجعة'],
    type: 'meeting',
    x: [13, 18],
    z: [0, 5],
    finish: 'vkCarpetSage',
    walls: { north: GLASS, east: OCHRE, south: OAK_SLATS, west: GLASS },
    door: ['west', 3.75],
    showsName: false,
  });
  room.east('Video-meeting screen', 2.9);
  room.east('Cork pinboard', 0.9);
  roundTable(room.at(2.7, 2.2), 'Round meeting table', 'Shell chair on oak legs', 5);
  room.put('Woven rattan pendant', 2.7, 2.2);
  room.put('Fiddle-leaf fig', 4.45, 4.45);
  room.put('Snake plant', 0.6, 0.6);
}

function coffeeCorner(floor: FloorPlan): void {
  // The entry at (0.5, 1.5) is (13.5, 6.5) on the floor, facing the landing. The table at x 2.2
  // has to stay far enough east to leave it open.
  const room = floor.room('coffee-corner', {
    name: ['Coffee corner', 'ركن القهوة'],
    type: 'social',
    x: [13, 18],
    z: [5, 8],
    finish: 'vkOak',
    walls: { east: PINE },
    entry: [0.5, 1.5],
  });
  room.east('Kitchenette', 1.5);
  roundTable(room.at(2.2, 1.6), 'Round standing table', 'Upholstered bar stool', 3).topped(
    'Cake stand',
  );
}

function den(floor: FloorPlan): void {
  const room = floor.room('den', {
    name: ['Ideas den', 'ركن الأفكار'],
    type: 'social',
    x: [5, 11.5],
    z: [0, 5.5],
    finish: 'vkOak',
    entry: [5.75, 2.75],
  });
  room.put('Striped flat-weave rug', 3, 2.4).scaled(1.3);
  // The offsets from `spread` are added to 2.9, the x that the trough behind the seats and the low
  // table in front also use. To shift the sofa, change all three.
  for (const x of spread(3, 0.73)) room.put('Modular sofa seat', 2.9 + x, 3.8);
  room.west('Low cube shelf', 2.4);
  room.put('Planted trough', 2.9, 4.47);
  room.put('Globe floor lamp', 4.4, 4.1);
  room.put('Stone pebble table', 2.9, 2.5).topped('Books and ring sculpture', 'Tea tray');
  room.put('Beanbag', 2.5, 1, NORTH + 20);
  room.put('Gored pouf', 4.2, 1.8);
  room.put('Round pouf', 3.7, 1.2);
  room.put('Flip chart', 0.7, 4.4, SOUTH - 40);
  room.put('Snake plant', 0.55, 0.55);
  room.put('Column cactus', 6, 0.5);
  // These two lie outside every room. The trough stands at z 6.05, in the strip between the
  // cut-out and the atelier, and the screen at x 12.25 fills the middle of the aisle at its
  // southern end, well away from the review room's door at z 3.75.
  floor.put('Planted trough', 2.8, 6.05);
  floor.put('Terracotta block screen', 12.25, 0.4);
}
