import { planarDistance } from '#rules/office/geometry/plane.ts';
import type { OfficeLayout, Place } from '#service/live/rules/office-layout.ts';

const HEARING_RADIUS_M = 3;
/** From one end of a long table to the other. */
const HEARING_AT_TABLE_M = 10;
/** Closed rooms for one talk. In all others, people work or talk in groups. */
const MEETING_ROOMS: readonly string[] = ['meeting', 'executive', 'training'];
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

/** The walls of a closed room stop a voice, also at its open door. */
interface Space {
  id: string;
  reach: number;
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
  const space = spaceOf(layout, one);
  const distance = planarDistance(one.position, other.position);
  return distance <= space.reach + PARTING_MARGIN_M && space.id === spaceOf(layout, other).id;
}

function spaceOf(layout: OfficeLayout, place: Place): Space {
  const closed = layout.roomsAt(place).filter(({ enclosed }) => enclosed);
  const isAtTable = closed.some(({ type }) => MEETING_ROOMS.includes(type));
  return {
    id: JSON.stringify([place.floorId, ...closed.map(({ id }) => id)]),
    reach: isAtTable ? HEARING_AT_TABLE_M : HEARING_RADIUS_M,
  };
}

function bySpace<Person extends Listener>(layout: OfficeLayout, people: readonly Person[]) {
  const spaces = new Map<string, Space & { people: Person[] }>();
  for (const person of people) {
    const space = spaceOf(layout, person.place);
    const known = spaces.get(space.id);
    if (known) known.people.push(person);
    else spaces.set(space.id, { ...space, people: [person] });
  }
  return [...spaces.values()];
}

function pairsInEarshot<Person extends Listener>({
  people,
  reach,
}: Space & { people: readonly Person[] }): Pair<Person>[] {
  const pairs: Pair<Person>[] = [];
  for (const [index, one] of people.entries()) {
    for (const other of people.slice(index + 1)) {
      const distance = planarDistance(one.place.position, other.place.position);
      if (distance > reach + PARTING_MARGIN_M) continue;
      const felt = distance - (one.heard.has(other) ? PARTING_MARGIN_M : 0);
      if (felt > reach) continue;
      // Two who are both silent never take the place of somebody who talks.
      const isSilent = !one.isSending && !other.isSending;
      pairs.push({ one, other, rank: felt + (isSilent ? 2 * HEARING_AT_TABLE_M : 0) });
    }
  }
  return pairs;
}
