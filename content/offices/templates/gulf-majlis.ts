/*
 * Builds a single-floor office plan, 19 by 14, by creating the floor and passing it to six
 * helpers, which declare one room apiece and furnish it. The helpers share nothing but that floor.
 * A room's x and z ranges are floor coordinates, while positions given to the room count from its
 * low-x, low-z corner: the majlis entry [3.25, 1.25] lies at (14.25, 7.75) on the floor. The
 * ranges are fitted together by hand, so resizing one room means checking its neighbours and the
 * loose points set on the floor itself.
 */
import { EAST, WEST } from '#content/offices/plan/compass.ts';
import { CLAY, GLASS, OAK_SLATS, PINE, PLASTER, SAND } from '#content/offices/plan/finishes.ts';
import type { FloorPlan } from '#content/offices/plan/floor-plan.ts';
import { deskIsland, longTable, receptionDesk, spread } from '#content/offices/plan/groups.ts';
import { OfficePlan } from '#content/offices/plan/office-plan.ts';

/** A house around a palm court, where guests are received in the majlis before any business. */
export function gulfMajlis(): OfficePlan {
  const office = new OfficePlan({ finish: 'vkStone', backdrop: 'arabian-oasis' });
  const floor = office.floor('ground', { name: 'Ground floor', size: [19, 14] });
  grandMajlis(floor);
  diwan(floor);
  councilRoom(floor);
  coffeeRoom(floor);
  palmCourt(floor);
  welcome(floor);
  // This is a floor position, yet it falls inside the majlis range, 1.25 and 0.75 in from that
  // room's corner. It does not follow the room if the range changes.
  office.entrance(floor.at(12.25, 7.25));
  return office;
}

function grandMajlis(floor: FloorPlan): void {
  const room = floor.room('majlis', {
    name: ['Grand majlis', 'المجلس الكبير'],
    type: 'social',
    x: [11, 19],
    z: [6.5, 14],
    finish: 'vkWool',
    walls: { north: SAND, east: SAND },
    entry: [3.25, 1.25],
  });
  room.north('Arcade feature wall', 3.9);
  room.north('Arched lattice window', 1.2, 6.6);
  room.east('Arched lattice window', 1.6, 5.8);
  room.east('Sadu wall hanging', 3.1, 4.3);
  // One set of offsets drives four rows, so a change to the spacing moves sofas, seats and carpets
  // together. The factors tighten a row: offsets 2.5 apart put the small seats 1.7 apart (2.5 *
  // 0.68) and the carpets 2.25 apart.
  for (const x of spread(2, 2.5)) {
    room.put('Majlis sofa with Sadu weave', 3.9 + x, 6.75);
    room.put('Majlis sofa with Sadu weave', 7.4, 3.7 + x, WEST);
    room.put('Majlis seat for two', 0.6, 4.2 + x * 0.68, EAST);
    room.put('Medallion carpet', 4, 3.8 + x * 0.9).scaled(1.1);
  }
  room.put('Brass tray table', 2.8, 5.5).topped('Arabic coffee set');
  room.put('Brass tray table', 5.1, 5.5).topped('Incense burner');
  room.put('Brass tray table', 6.1, 2.6).topped('Arabic coffee set');
  room.scatter('Gored pouf', [2.6, 2.9], [5, 2.1]);
  room.put('Kentia palm', 7.1, 6.7).scaled(0.85);
  room.scatter('Brass lantern', [0.9, 6.8], [7.4, 0.8], [0.6, 2.1]);
}

function diwan(floor: FloorPlan): void {
  const room = floor.room('diwan', {
    name: ['Diwan', 'الديوان'],
    type: 'workspace',
    x: [5.5, 11],
    z: [8.5, 14],
    finish: 'vkOak',
    walls: { north: PLASTER, west: OAK_SLATS },
  });
  room.north('Walnut bookcase', 0.85, 4.75);
  room.north('Dunes panorama', 2.8);
  room.north('Cane-front credenza', 2.8).topped('Incense burner', 'Ceramic table lamp');
  deskIsland(room.at(2.8, 2.2, EAST), 'Walnut desk, two monitors', 'Executive leather chair', 2);
  // No wall is declared by either room on the line between diwan and majlis, at x 11. The screen
  // stands just inside it, at 5.5 + 5.35 = 10.85.
  room.put('Mashrabiya screen', 5.35, 4.2, WEST);
}

function councilRoom(floor: FloorPlan): void {
  const room = floor.room('council-room', {
    name: ['Council room', 'قاعة الشورى'],
    type: 'meeting',
    x: [0, 5.5],
    z: [8.5, 14],
    finish: 'vkCarpetSage',
    walls: { north: PINE, south: GLASS, west: OAK_SLATS },
    door: ['south', 4.25],
  });
  room.north('Video-meeting screen', 2.75);
  room.north('Star pattern panel', 0.9, 4.6);
  // Table and chandelier share the point (2.4, 3), so move both or neither.
  longTable(room.at(2.4, 3), 'Oval planning table', 'Swivel meeting chair', 3);
  room.put('Halo chandelier', 2.4, 3);
  room.put('Dragon tree', 4.9, 4.8);
  room.put('Floor vase with pampas', 0.6, 0.6);
}

function coffeeRoom(floor: FloorPlan): void {
  const room = floor.room('coffee-room', {
    name: ['Coffee room', 'المقلط'],
    type: 'social',
    x: [13.5, 19],
    z: [0, 6.5],
    finish: 'vkOak',
    walls: { east: CLAY },
    entry: [0.75, 4.75],
  });
  room.east('Counter unit', 5.2).topped('Arabic coffee set', 'Fruit bowl', 'Tea tray');
  room.east('Star pattern panel', 5.2);
  room.east('Sink unit', 3.65);
  room.east('Arched lattice window', 1.6);
  room.north('Terracotta block screen', 2.6, 3.9);
  // The rug repeats the position and heading of the table after it; turning one alone would leave
  // them crossed.
  room.put('Diamond lattice rug', 2.5, 2.3, EAST);
  longTable(room.at(2.5, 2.3, EAST), 'Long communal table', 'Cantilever cane chair', 3).topped(
    'Fruit bowl',
    'Arabic coffee set',
    'Cake stand',
  );
  room.put('Lemon tree', 4.75, 0.75);
}

function palmCourt(floor: FloorPlan): void {
  const room = floor.room('palm-court', {
    name: ['Palm court', 'حوش النخيل'],
    type: 'social',
    x: [5.5, 12.5],
    z: [0, 6.5],
    finish: 'vkPavers',
    entry: [5.75, 3.25],
  });
  // The court is 7 wide, and the pairs of palms, lanterns and topiary mirror each other about the
  // fountain's x of 3.5.
  room.put('Courtyard fountain', 3.5, 3.2);
  room.scatter('Date palm', [1, 5.4], [6, 1.3]);
  room.put('Majlis seat for two', 3.5, 5.9);
  room.scatter('Brass lantern', [2.3, 5.9], [4.7, 5.9]);
  room.put('Garden bench', 0.5, 3, EAST);
  room.south('Low trough with grasses', 3.3);
  room.put('Olive tree', 0.9, 0.9);
  room.scatter('Bay topiary', [2.2, 4.5], [4.8, 4.5]);
}

function welcome(floor: FloorPlan): void {
  const room = floor.room('welcome', {
    name: ['Reception', 'الاستقبال'],
    type: 'lobby',
    x: [0, 5],
    z: [0, 7],
    finish: 'vkOak',
    entry: [3.75, 2.75],
  });
  receptionDesk(room.at(2.2, 4.7), 'Crescent reception counter', 'Executive leather chair');
  room.north('Terracotta block screen', 0.9, 2.2, 3.5);
  room.put('Sadu runner', 2.5, 3.2);
  room.put('Majlis seat for two', 0.6, 1.5, EAST);
  room.put('Brass tray table', 1.7, 1.5).topped('Arabic coffee set');
  room.put('Gored pouf', 2.6, 1.2);
  room.put('Snake plant', 4.4, 0.55);
  // Placed on the floor, not in the room: (8, 7.5) lies in the passage between the palm court,
  // which ends at z 6.5, and the diwan, which starts at 8.5.
  floor.put('Sadu runner', 8, 7.5);
}
