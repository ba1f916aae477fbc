/*
 * Checks the rules by which others appear: whose name shows, how a remote person moves between
 * received states, and where an agent is on its walk. Times are passed in as plain numbers, so no
 * timers are needed.
 */
import { describe, expect, test } from 'vitest';
import type { AiWalkPlan } from '#core/live/live-store.ts';
import { planJourney, stanceAt, type Wayfinding } from './agent-journey.ts';
import { MotionTrail } from './motion-trail.ts';
import { type SeenPerson, selectNearbyPlayers } from './whose-name-shows.ts';

const at = (x: number, z = 0) => ({ x, y: 0, z });

describe('name tags', () => {
  // The id is the distance from the origin, so the expected tags can be read as distances.
  const person = (x: number, fields: Partial<SeenPerson> = {}): SeenPerson => ({
    sessionId: `${x}`,
    actorType: 'human',
    floorId: 'ground',
    position: at(x),
    ...fields,
  });
  // Out of order on purpose: the nearest must be found by distance, not by their place in the
  // list.
  const row = [5, 1, 4, 2, 3].map((x) => person(x));

  // An open card takes one of the places, so with a limit of 3 the person at 5 replaces the one at
  // 3. It also counts beyond the radius, as 25 shows, but not against a limit of 0. The radius
  // includes 18 itself.
  test.each([
    { when: 'there are too many', people: row, tagged: ['1', '2', '3'] },
    { when: 'a farther card is open', people: row, open: '5', tagged: ['1', '2', '5'] },
    { when: 'a near card is open', people: row, open: '2', tagged: ['1', '2', '3'] },
    { when: 'the limit is 0', people: row, open: '5', limit: 0, tagged: [] },
    {
      when: 'people stand at the radius and beyond',
      people: [person(18), person(18.1), person(25)],
      open: '25',
      tagged: ['18', '25'],
    },
    {
      when: 'not all are people on this floor',
      people: [
        person(1, { floorId: 'first' }),
        person(2, { actorType: 'agent' }),
        person(3, { position: null }),
        person(4, { actorType: 'guest' }),
      ],
      tagged: ['4'],
    },
  ])('when $when', ({ people, open = null, limit = 3, tagged }) => {
    expect(selectNearbyPlayers(people, at(0), 'ground', open, limit)).toEqual(tagged);
  });
});

describe('another person', () => {
  const state = (x: number, timestamp: number, rotation = 0) => ({
    position: at(x),
    rotation,
    timestamp,
  });

  test('is drawn 120 ms late by arrival, turning the short way round', () => {
    const trail = new MotionTrail(state(0, 1, 3), 1000);
    trail.push(state(1, 2, -3), 1100);
    // Its timestamp is not newer than the last one, so the trail drops it and x never heads for 9.
    trail.push(state(9, 2), 1150);
    trail.push(state(3, 3, -3), 1200);
    const drawnAt = (nowMs: number) => {
      trail.advance(nowMs);
      return trail.position.x;
    };
    expect(drawnAt(1100)).toBe(0);
    // At 1170 the trail shows the moment 1050, halfway between the arrivals at 1000 and 1100, so x
    // is 0.5. The heading goes from 3 to -3 across π, a turn of about 0.28, and half of that gives
    // π.
    expect(drawnAt(1170)).toBeCloseTo(0.5);
    expect(trail.heading).toBeCloseTo(Math.PI);
    // Shows the moment 1150, halfway between 1100 and 1200, and so x is halfway between 1 and 3.
    expect(drawnAt(1270)).toBeCloseTo(2);
    expect(drawnAt(9000)).toBe(3);
  });

  // The step is spread over the 120 ms before its arrival, not over the whole minute. Otherwise x
  // would already be about 0.299 at the first look.
  test('who stood still for long does not leap at the first step', () => {
    const trail = new MotionTrail(state(0, 1), 0);
    trail.push(state(0.3, 2), 60_000);
    trail.advance(60_000);
    expect(trail.position.x).toBeCloseTo(0);
    trail.advance(60_120);
    expect(trail.position.x).toBeCloseTo(0.3);
  });
});

describe('an agent', () => {
  // Every spot is free and no route has corners, so the agent walks straight to its goal.
  const nowhere: Wayfinding = { freeSpotNear: (point) => point, path: () => [] };
  const plan = (fields: Partial<AiWalkPlan>): AiWalkPlan => ({
    agentId: 'ailune',
    floorId: 'ground',
    from: at(0),
    to: at(10),
    rotation: 45,
    walkMs: 4000,
    elapsedMs: 0,
    receivedAt: 500,
    ...fields,
  });

  // Ten metres are planned for 4000 ms, but the agent covers 1.9 in the first second and needs
  // about 5.3 seconds in all. Starting with 2000 ms elapsed gives 3.8 at once. A distance of 0.04
  // counts as no walk, so the agent already has its final heading.
  test.each([
    { walk: 'too long for its time', fields: {}, afterMs: 1000, x: 1.9, heading: 90 },
    { walk: 'too short for its time', fields: { to: at(2) }, afterMs: 1000, x: 0.7, heading: 90 },
    { walk: 'already under way', fields: { elapsedMs: 2000 }, afterMs: 0, x: 3.8, heading: 90 },
    { walk: 'that is over', fields: {}, afterMs: 5300, x: 10, heading: 45 },
    { walk: 'on the spot', fields: { to: at(0.04) }, afterMs: 0, x: 0, heading: 45 },
  ])('on a walk $walk', ({ fields, afterMs, x, heading }) => {
    const stance = stanceAt(planJourney(plan(fields), undefined, nowhere), 500 + afterMs);
    // In these rows 90 is the direction of the walk and 45 the final rotation, so the heading also
    // tells whether the agent walks.
    expect(stance).toEqual({ position: at(expect.closeTo(x)), heading, isWalking: heading === 90 });
  });

  test('follows the route to the free spot beside its seat, and then sits', () => {
    const seat = { position: at(2, 3), rotation: 180, seatHeight: 0.5 };
    const journey = planJourney(plan({}), seat, {
      // Compares by identity: only the seat's own position object is sent to the spot beside it.
      freeSpotNear: (point) => (point === seat.position ? at(2, 2) : point),
      path: (_from, to) => [at(2), to],
    });
    expect(journey.path).toEqual([at(0), at(2), at(2, 2), at(2, 3)]);
    // The route is 2 + 2 + 1 = 5 m long in 4000 ms. After 2000 ms the agent has gone 2.5 m: 2
    // along x, then 0.5 along z.
    expect(stanceAt(journey, 2500)).toEqual({ position: at(2, 0.5), heading: 0, isWalking: true });
    expect(stanceAt(journey, 9000)).toEqual({ position: at(2, 3), heading: 180, isWalking: false });
  });
});
