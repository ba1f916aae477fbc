import { WEST } from '#content/offices/plan/compass.ts';
import { PINE } from '#content/offices/plan/finishes.ts';
import type { FloorPlan } from '#content/offices/plan/floor-plan.ts';
import type { OfficePlan } from '#content/offices/plan/office-plan.ts';

export const STOREYS = [
  { id: 'ground', name: ['Ground floor', 'الطابق الأرضي'], sign: 'G · Lobby' },
  { id: 'first', name: ['First floor', 'الطابق الأول'], sign: '1 · Teams' },
  { id: 'second', name: ['Second floor', 'الطابق الثاني'], sign: '2 · Terrace' },
] as const;

type Storey = (typeof STOREYS)[number];

/** Taller than every other wall, so that the lifts are seen from all over the floor. */
const TOWER = { ...PINE, height: 3.8 };
const SIGN = { scale: 0.66, aboveFloor: 2.83 };
const DOOR_PITCH_M = 2.6;
/** On the top floor the hall reaches on to the majlis: too little for a room of its own. */
const COFFEE_NOOK_M = 1.5;

/** In the same place on every floor: an arch with a sign over it for each of the other two. */
export function lifts(office: OfficePlan, floor: FloorPlan, here: Storey): void {
  const nook = here.id === 'second' ? COFFEE_NOOK_M : 0;
  const hall = floor.room(`lifts-${here.id}`, {
    name: [`${here.name[0]} lifts`, `مصاعد ${here.name[1]}`],
    type: 'lobby',
    x: [23.5, 26],
    z: [9 - nook, 14.5],
    finish: 'vkStone',
    walls: { east: TOWER },
  });
  for (const [index, { id, name, sign }] of STOREYS.filter((to) => to !== here).entries()) {
    const along = nook + 4.05 - index * DOOR_PITCH_M;
    office.portal(
      hall.east('Round archway', along),
      `Lift to the ${name[0].toLowerCase()}`,
      `lift-${id}`,
    );
    hall.east('Closed oak door', along);
    const board = hall.east('Welcome screen', along).titled(sign, name[1]).scaled(SIGN.scale);
    for (const entity of board.entities) {
      entity.transform.position.y = floor.site.floor.elevation + SIGN.aboveFloor;
      // As a screen it would take the lift's place as the thing in reach.
      entity.interactions = [];
    }
  }
  hall.put('Corridor runner', 1.3, nook + 2.75, WEST);
  office.arrival(`lift-${here.id}`, hall.at(0.75, nook + 2.75), WEST);
  if (nook) for (const piece of ['Coffee cart', 'Oak wall clock']) hall.east(piece, 0.8);
}
