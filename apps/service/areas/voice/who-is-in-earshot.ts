import { planarDistance } from '#rules/office/geometry/plane.ts';
import type { OfficeLayout, Place } from '#service/live/rules/office-layout.ts';

const HEARING_RADIUS_M = 3;
/** So that somebody who stands at the edge does not come and go with every shuffle. */
const PARTING_MARGIN_M = 0.5;
/** Each of them is a connection of its own, which a computer can hold only so many of. */
export const MAX_HEARD = 24;

export interface Listener {
  place: Place;
  isSending: boolean;
  /** Whom they have heard until now. */
  heard: ReadonlySet<Listener>;
}

interface Pair<Person> {
  one: Person;
  other: Person;
  /** The lower, the sooner it gets one of the places in both people's hearing. */
  rank: number;
}

/** Whom each of them hears, always mutually. In a crowd that is the nearest ones. */
export function pairUp<Person extends Listener>(
  layout: OfficeLayout,
  people: readonly Person[],
  mayPair: (one: Person, other: Person) => boolean = () => true,
): Map<Person, Set<Person>> {
  const heard = new Map(people.map((person) => [person, new Set<Person>()]));
  const pairs = bySpace(layout, people).flatMap(pairsInEarshot);
  for (const { one, other } of pairs.sort((a, b) => a.rank - b.rank)) {
    const [ones, others] = [heard.get(one), heard.get(other)];
    if (!ones || !others || ones.size >= MAX_HEARD || others.size >= MAX_HEARD) continue;
    if (!mayPair(one, other)) continue;
    ones.add(other);
    others.add(one);
  }
  return heard;
}

/** Whether they may hear each other, unless it is too crowded. */
export function isInEarshot(layout: OfficeLayout, one: Place, other: Place): boolean {
  const distance = planarDistance(one.position, other.position);
  return (
    distance <= HEARING_RADIUS_M + PARTING_MARGIN_M &&
    spaceOf(layout, one) === spaceOf(layout, other)
  );
}

/** The walls of a closed room stop a voice, also at its open door. */
function spaceOf(layout: OfficeLayout, place: Place): string {
  const closed = layout.roomsAt(place).filter(({ enclosed }) => enclosed);
  return JSON.stringify([place.floorId, ...closed.map(({ id }) => id)]);
}

function bySpace<Person extends Listener>(layout: OfficeLayout, people: readonly Person[]) {
  const spaces = new Map<string, Person[]>();
  for (const person of people) {
    const key = spaceOf(layout, person.place);
    const space = spaces.get(key);
    if (space) space.push(person);
    else spaces.set(key, [person]);
  }
  return [...spaces.values()];
}

function pairsInEarshot<Person extends Listener>(people: readonly Person[]): Pair<Person>[] {
  const pairs: Pair<Person>[] = [];
  for (const [index, one] of people.entries()) {
    for (const other of people.slice(index + 1)) {
      const distance = planarDistance(one.place.position, other.place.position);
      if (distance > HEARING_RADIUS_M + PARTING_MARGIN_M) continue;
      const felt = distance - (one.heard.has(other) ? PARTING_MARGIN_M : 0);
      if (felt > HEARING_RADIUS_M) continue;
      // Two who are both silent never take the place of somebody who talks.
      const isSilent = !one.isSending && !other.isSending;
      pairs.push({ one, other, rank: felt + (isSilent ? 2 * HEARING_RADIUS_M : 0) });
    }
  }
  return pairs;
}
