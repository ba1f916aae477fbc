//  19 +-------+------+--------+--------+
//     | Olive | Palm | Design | Booths |
//  13 +-------+------+        +-- Lifts
//      Engineering    Stand-up +-------+
//   0  Sales           Break   | Kitchen
import { EAST, NORTH, SOUTH, WEST } from '#content/offices/plan/compass.ts';
import { GLASS, OAK_SLATS, OCHRE, PLASTER, SAGE, SLATE } from '#content/offices/plan/finishes.ts';
import type { FloorPlan } from '#content/offices/plan/floor-plan.ts';
import {
  bar,
  chatCorner,
  deskIsland,
  longTable,
  lounge,
  roundTable,
} from '#content/offices/plan/groups.ts';

/**
 * Furnishes a floor of 26 by 19 room by room, then the passages between. The corner x 23.5 to 26,
 * z 9 to 14.5 has to stay free, because the lift hall is added there once this returns. That is
 * why the kitchen stops at z 9 and the phone booths start at z 14.5.
 */
export function firstFloor(floor: FloorPlan): void {
  oliveRoom(floor);
  palmRoom(floor);
  designStudio(floor);
  phoneBooths(floor);
  engineering(floor);
  sales(floor);
  standUp(floor);
  breakCorner(floor);
  teamKitchen(floor);
  passages(floor);
}

/**
 * No east wall is listed, although the sideboard is placed against that side. The line x 6.5 is
 * shared with the Palm Room, which declares it as its west wall. Moving the line means editing
 * both ranges.
 */
function oliveRoom(floor: FloorPlan): void {
  const room = floor.room('olive-room', {
    name: ['Olive Room', 'قاعة الزيتون'],
    type: 'meeting',
    x: [0, 6.5],
    z: [14, 19],
    finish: 'vkWool',
    walls: { north: SLATE, south: GLASS, west: OAK_SLATS },
    door: ['south', 5.25],
  });
  room.north('Video-meeting screen', 3.25);
  room.north('Task board', 1.1);
  room.north('Hexagon acoustic tiles', 5.4);
  longTable(room.at(3, 2.5), 'Oval planning table', 'Swivel meeting chair', 3);
  // An extra chair at the head of the table, on the table's own z of 2.5 and 1.6 west of its
  // middle. It faces east towards the table, turned by 10 so that it looks used.
  room.put('Swivel meeting chair', 1.4, 2.5, EAST + 10);
  room.put('Linear oak pendant', 3, 2.5);
  room.east('Reeded oak sideboard', 3.2).topped('Tea tray', 'Money plant');
  room.put('Rubber plant', 0.55, 4.4);
  room.put('Snake plant', 0.6, 0.6);
}

function palmRoom(floor: FloorPlan): void {
  const room = floor.room('palm-room', {
    name: ['Palm Room', 'قاعة النخيل'],
    type: 'meeting',
    x: [6.5, 11.5],
    z: [14, 19],
    finish: 'vkCarpetSage',
    walls: { north: PLASTER, east: GLASS, south: GLASS, west: OAK_SLATS },
    door: ['south', 3.75],
  });
  room.north('Video-meeting screen', 2.5);
  room.north('Pebbles print', 0.75);
  room.north('Arches print', 4.25);
  // The pendant below repeats this centre, so the two have to move together.
  roundTable(room.at(2.2, 2.6), 'Round meeting table', 'Shell chair on oak legs', 5);
  room.put('Paper globe pendant', 2.2, 2.6);
  room.put('Fiddle-leaf fig', 4.45, 4.4);
  room.put('Boston fern on a stand', 0.65, 0.65);
}

/**
 * Starts at z 13 where the meeting rooms beside it start at 14, so the passage south of it is
 * narrower and lies further south.
 */
function designStudio(floor: FloorPlan): void {
  const room = floor.room('design-studio', {
    name: ['Design studio', 'استوديو التصميم'],
    type: 'department',
    x: [11.5, 20.5],
    z: [13, 19],
    finish: 'vkOak',
    walls: { north: PLASTER },
  });
  room.north('Window with a view of hills', 2, 7.2);
  room.north('Open shelving', 3.95, 5.3);
  room.north('Low cube shelf', 2, 7.2);
  deskIsland(room.at(4.2, 2.2), 'Trestle studio desk', 'Low-back studio chair', 3);
  // Three lamps 1.8 apart along the desk island's own line, the middle one at the island's centre
  // of 4.2.
  room.scatter('Dome pendant', [2.4, 2.2], [4.2, 2.2], [6, 2.2]);
  room.put('Reeded oak planter', 7.25, 2.2, WEST);
  room.put('Mobile mood board', 0.85, 3.9, SOUTH - 40);
  room.put('Supply trolley', 1.1, 2.2, WEST);
  room.put('Dragon tree', 8.55, 5.35);
  room.put('Rubber plant', 0.5, 5.4);
}

/**
 * The range begins at z 14.5 rather than 13 like the studio's, since the lift hall reaches up to
 * that line.
 */
function phoneBooths(floor: FloorPlan): void {
  const room = floor.room('phone-booths', {
    name: ['Phone booths', 'كبائن الاتصال'],
    type: 'focus',
    x: [20.5, 26],
    z: [14.5, 19],
    finish: 'vkCarpetGrey',
    walls: { north: SAGE, east: SAGE },
    entry: [3.25, 2.25],
  });
  room.north('Phone booth', 0.8, 2, 3.2);
  room.north('World clocks', 4.7);
  room.put('Bird of paradise', 4.7, 3.7);
  room.east('Focus pod', 2);
  room.east('Arches print', 0.65);
  room.put('Snake plant', 5, 0.55);
  room.put('Striped flat-weave rug', 1.5, 0.6);
  // Sits on the rug placed just before it, at the same point.
  chatCorner(room.at(1.5, 0.6), 'Swivel barrel chair').topped('Succulent bowl');
}

/**
 * Both desk islands, the two planters and the rubber plant stand on the line z 2. The plants mark
 * the ends of the row and the gap between the islands, so shifting an island calls for shifting
 * its neighbours too. The room ends at z 12.5, leaving 1.5 to the meeting rooms for the passage.
 */
function engineering(floor: FloorPlan): void {
  const room = floor.room('engineering', {
    name: ['Engineering', 'الهندسة'],
    type: 'workspace',
    x: [0, 12.5],
    z: [7, 12.5],
    finish: 'vkCarpetGrey',
  });
  deskIsland(room.at(3.4, 2), 'Developer desk with screen', 'Mesh task chair with headrest', 3);
  deskIsland(room.at(9.2, 2), 'Oak desk with screen', 'Task chair', 2);
  room.put('Planted trough', 11.15, 2, WEST);
  room.put('Reeded oak planter', 0.6, 2, WEST);
  room.north('Personal lockers', 1.9);
  room.north('Personal lockers', 3.5);
  room.north('Office printer', 4.7);
  room.north('Water cooler', 5.3);
  room.north('Low office cabinet', 8.4, 9.65).topped('Money plant', 'Books and ring sculpture');
  room.put('Mobile whiteboard', 11.5, 4.8, SOUTH + 20);
  room.put('Fiddle-leaf fig', 0.55, 4.95);
  room.put('Rubber plant', 6.2, 2);
}

/**
 * Ends at z 6 while engineering begins at 7, which leaves a walkway 1 wide between the
 * departments. The entry at z 5 is close to that walkway. As in engineering, the islands and
 * troughs share one line, here z 3.25.
 */
function sales(floor: FloorPlan): void {
  const room = floor.room('sales', {
    name: ['Sales and marketing', 'المبيعات والتسويق'],
    type: 'workspace',
    x: [0, 12.5],
    z: [0, 6],
    finish: 'vkCarpetSage',
    entry: [6, 5],
  });
  deskIsland(room.at(3, 3.25), 'Steel-frame desk with drawers', 'Low-back studio chair', 2);
  deskIsland(room.at(8.7, 3.25), 'Oak desk with screen', 'Task chair', 3);
  room.put('Planted trough', 11.45, 3.25, WEST);
  room.put('Planted trough', 0.95, 3.25, WEST);
  room.north('Cabinet with planter', 1.9, 9.6);
  room.south('Low cube shelf', 2.2, 3.85, 7.9, 9.55);
  room.put('Elephant ear', 0.7, 0.7);
  room.scatter('Snake plant', [5.9, 0.55], [11.8, 0.6], [0.5, 5.5]);
  room.put('Coat stand', 11, 5.6);
}

/**
 * An open area without declared walls. The rug, beanbag and pouf gather in front of the tiered
 * seating, whose centre is 1.5 along the north side, while the high table keeps to the other end
 * at x 5.3.
 */
function standUp(floor: FloorPlan): void {
  const room = floor.room('stand-up', {
    name: ['Stand-up corner', 'ركن الاجتماع اليومي'],
    type: 'meeting',
    x: [14, 21.5],
    z: [7.5, 11.5],
    finish: 'vkCarpetSage',
  });
  room.north('Tiered seating', 1.5);
  room.north('Screen on a mobile stand', 5);
  room.put('Olive tree', 3.45, 3.4);
  room.put('Striped flat-weave rug', 1.7, 1.3);
  room.put('Beanbag', 0.9, 0.9, NORTH + 40);
  room.put('Gored pouf', 2.4, 1.1);
  longTable(room.at(5.3, 0.9), 'High project table', 'Upholstered bar stool', 3).topped(
    'Laptop',
    'Fruit bowl',
  );
  room.put('Flip chart', 6.7, 3.3, SOUTH + 30);
}

function breakCorner(floor: FloorPlan): void {
  const room = floor.room('break-corner', {
    name: ['Break corner', 'ركن الاستراحة'],
    type: 'social',
    x: [14, 21.5],
    z: [0, 6],
    finish: 'vkWool',
    entry: [0.5, 2.75],
  });
  // The pieces are passed by role, so a different sofa or lamp is a change of name here, while the
  // arrangement around the point is left to the helper.
  lounge(room.at(2.5, 3.1), {
    sofa: 'Three-seat sofa',
    chair: 'Walnut-frame armchair',
    table: 'Round oak coffee table',
    rug: 'Pebble rug',
    lamp: 'Tripod floor lamp',
  });
  room.north('Planted trough', 1.7, 3.3);
  room.south('Planted trough', 1.2, 2.8, 4.4, 6);
  room.put('Round jute rug', 6.1, 3.6);
  chatCorner(room.at(6.2, 3.9), 'Rattan lounge chair').topped('Succulent bowl');
  room.north('Low cube shelf', 6.2).topped('Mushroom lamp', 'Three vases');
  room.put('Elephant ear', 4.8, 5.4);
}

/**
 * The entry at z 4.25 is exactly midway between the communal table at z 2 and the island at z 6.5,
 * so people come in between the two. Moving either closes up that gap.
 */
function teamKitchen(floor: FloorPlan): void {
  const room = floor.room('team-kitchen', {
    name: ['Team kitchen', 'مطبخ الفريق'],
    type: 'social',
    x: [21.5, 26],
    z: [0, 9],
    finish: 'vkOak',
    walls: { east: OCHRE },
    entry: [0.75, 4.25],
  });
  room.east('Kitchen with wall cabinets', 6.6);
  room.east('Refrigerator', 8.5);
  room.east('Recycling station', 4.4);
  room.east('Oak wall clock', 4.4);
  room.east('Window with a view of hills', 2.1);
  // The pendants on the next line use the same point and heading, and must be changed along with
  // the island.
  bar(room.at(1.8, 6.5, WEST), 'Kitchen island', 'Upholstered bar stool', 3);
  room.put('Three cone pendants', 1.8, 6.5, WEST);
  room.put('Diamond lattice rug', 1.85, 2, EAST);
  longTable(room.at(1.85, 2, EAST), 'Long communal table', 'Spindle-back oak chair', 3).topped(
    'Tea tray',
    'Fruit bowl',
    'Cake stand',
  );
  room.put('Fiddle-leaf fig', 3.95, 0.55);
}

/**
 * Loose pieces in floor coordinates, centred by hand in the gaps between rooms. The runners at x
 * 13.25 lie midway between the departments, which end at 12.5, and the corner areas, which start
 * at 14. The one at z 12.25 is midway between the stand-up corner's 11.5 and the studio's 13. No
 * room owns them, so they stay behind when a range moves.
 */
function passages(floor: FloorPlan): void {
  for (const x of [3.5, 8.5]) floor.put('Corridor runner', x, 13.25);
  for (const z of [3, 9]) floor.put('Corridor runner', 13.25, z, EAST);
  floor.put('Corridor runner', 18, 12.25);
  floor.put('Snake plant', 0.55, 13.25);
  floor.put('Wayfinding totem', 22.2, 9.4, WEST - 30);
}
