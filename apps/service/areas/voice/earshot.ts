import type { OfficeLayout, Place } from '#service/live/rules/office-layout.ts';
import { planarDistance } from '#world/model/geometry/plane.ts';

const HEARING_RADIUS_M = 3;
/** So that somebody who stands at the edge does not come and go with every shuffle. */
const PARTING_MARGIN_M = 0.5;

/** The same for both directions. The walls of a closed room stop a voice, also at its open door. */
export function areInEarshot(
  layout: OfficeLayout,
  [one, other]: readonly [Place, Place],
  { hearAlready }: { hearAlready: boolean },
): boolean {
  const radius = HEARING_RADIUS_M + (hearAlready ? PARTING_MARGIN_M : 0);
  return (
    one.floorId === other.floorId &&
    planarDistance(one.position, other.position) <= radius &&
    closedRoomsAround(layout, one) === closedRoomsAround(layout, other)
  );
}

function closedRoomsAround(layout: OfficeLayout, place: Place): string {
  const closed = layout.roomsAt(place).filter(({ enclosed }) => enclosed);
  return JSON.stringify(closed.map(({ id }) => id));
}
