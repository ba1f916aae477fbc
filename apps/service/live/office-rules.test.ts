/*
 * Plays scripted clients against a live office and checks the rules for walking, seats, rooms,
 * doors, portals, agents and publications. Each test opens its own office, often with an edited
 * document, lets people enter along waypoints, and compares what they received, were refused and
 * see of each other. A waypoint is x, z and sometimes a floor. The wall at z = 0 parts the open
 * area from the meeting room, and its door is at x = 3. Answers arrive over a connection, so a
 * test has to wait for a client or the whole office before it looks.
 */
import { describe, expect, test } from 'vitest';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import { TEST_OFFICE } from '#rules/office/test-office.ts';
import { at, posed } from '#rules/office/testing/fixtures.ts';
import type { WorldDocument, WorldEntity, WorldRoom } from '#rules/office/world-document.ts';
import { KNOCK_AGAIN_AFTER_MS } from './rules/knocks.ts';
import type { LiveClient } from './testing/live-client.ts';
import { openLiveOffice, type Waypoint } from './testing/live-office.ts';

/**
 * Near enough to chair-1 to sit down on it, and also the spot where its sitter is expected to get
 * up again.
 */
const AT_CHAIR: Waypoint = [-1.8, -0.5];
/**
 * This point and the next lie on either side of the wall at x = 3, so a step from z = -0.6 to z =
 * 0.5 passes through the door opening.
 */
const BEFORE_DOOR: Waypoint = [3, -0.6];
const BEHIND_DOOR: Waypoint = [3, 0.5];
const INTO_MEETING: Waypoint[] = [BEFORE_DOOR, BEHIND_DOOR, [4.8, 1]];
/**
 * Keeps out the employee and sales roles in the tests below and lets finance in.
 */
const PRIVATE = { public: false, roles: ['finance'] };

/**
 * Gives an edit to hand to openLiveOffice. It touches every enclosed room, and replaces rooms by
 * copies, so the original room objects keep their fields.
 */
function withMeetingRoom(fields: Partial<WorldRoom>) {
  return (office: WorldDocument) => {
    office.rooms = office.rooms.map((room) => (room.enclosed ? { ...room, ...fields } : room));
  };
}

/**
 * An id that matches no entity changes nothing and raises no error, so a mistyped id shows up only
 * in what the test expects later.
 */
function withEntity(id: string, fields: Partial<WorldEntity>) {
  return (office: WorldDocument) => {
    office.entities = office.entities.map((one) => (one.id === id ? { ...one, ...fields } : one));
  };
}

/**
 * Answers the newest knock this client has heard, so the knock must have reached it before the
 * call. It resolves once the client has caught up, when a refusal of the answer can be checked.
 */
function decideKnock(client: LiveClient, accept: boolean): Promise<void> {
  const knockId = client.received('room.knock').at(-1)?.knockId ?? '';
  client.send('room.decide', { knockId, accept });
  return client.caughtUp();
}

describe('movement', () => {
  test('an impossible move is corrected, and nobody else sees it', async () => {
    const office = await openLiveOffice();
    const layla = await office.enter('owner', [-5, -4]);
    const yusuf = await office.enter('employee', [1.5, -0.4]);
    const stillThere = { position: { x: 1.5, y: 0, z: -0.4 }, floorId: 'ground' };
    // All start from z = -0.4. The first ends beyond the wall, the second so close to it that a
    // body does not fit. 1e300 is a finite number, but its square overflows to Infinity, so the
    // distance check has to cope with that too.
    const moves: Record<string, Waypoint> = {
      'through the wall': [1.5, 0.4],
      'into the wall': [1.5, -0.05],
      'off the floor': [1.5, -5.5],
      'absurdly far': [1e300, 0],
      'to another floor': [1.5, -0.4, 'roof'],
    };

    for (const [what, waypoint] of Object.entries(moves)) {
      // Corrections add up over the loop. Slicing from this count leaves those of the current
      // move, and the one-element array demands exactly one.
      const before = yusuf.received('player.corrected').length;
      await office.walk(yusuf, waypoint);
      expect(yusuf.received('player.corrected').slice(before), what).toMatchObject([stillThere]);
      expect(layla.others, what).toMatchObject([stillThere]);
    }

    // The counterpart to the refused moves: the same wall is crossed at the door without a new
    // correction, from the place where the corrections left him.
    const before = yusuf.received('player.corrected');
    await office.walk(yusuf, BEFORE_DOOR, BEHIND_DOOR);
    expect(yusuf.received('player.corrected')).toEqual(before);
    expect(yusuf.self.roomId).toBe('meeting');
  });

  test('an older room without walls of its own is closed all the same', async () => {
    const office = await openLiveOffice((document) => {
      // Without walls in the document, the door list of the room itself decides where it opens.
      // The crossing at x = 3, good in the other tests, now stays outside, and the one at x = 4.5
      // gets in.
      document.walls = [];
      withMeetingRoom({ doors: [{ id: 'way-in', side: 'south', offset: 1.5, width: 1 }] })(
        document,
      );
    });
    const yusuf = await office.enter('employee', BEFORE_DOOR, BEHIND_DOOR);
    expect(yusuf.self.roomId).toBeNull();
    await office.walk(yusuf, [4.5, -0.6], [4.5, 0.6]);
    expect(yusuf.self.roomId).toBe('meeting');
  });

  test('running is never corrected, going faster is', async () => {
    const office = await openLiveOffice();
    const yusuf = await office.enter('employee', [-3.4, -3]);
    for (const x of [3.4, -3.4, 3.4, -3.4, 3.4]) await office.walk(yusuf, [x, -3]);
    expect(yusuf.received('player.corrected')).toEqual([]);
    // The legs before this were 6.8 long and passed as walks. The same 6.8 sent through report is
    // too fast, and he is put back at x = 3.4, where the last leg ended.
    await office.report(yusuf, [-3.4, -3]);
    expect(yusuf.received('player.corrected')).toMatchObject([{ position: { x: 3.4 } }]);
  });

  test('going to a person works through walls, and ends in their room', async () => {
    const office = await openLiveOffice();
    const layla = await office.enter('owner', BEFORE_DOOR, BEHIND_DOOR, [1.2, 0.5]);
    // From [-5, -4] this is no possible walk. It passes because it ends 0.6 from her on both axes,
    // about 0.85 in all, which counts as going to her.
    const yusuf = await office.enter('employee', [-5, -4], [1.8, 1.1]);
    expect(yusuf.self).toMatchObject({ roomId: 'meeting', position: { x: 1.8, z: 1.1 } });

    // Beside her now lies beyond the east wall.
    await office.walk(layla, [5.1, 0.5]);
    const nour = await office.enter('sales', [5.7, 1.1]);
    // The target has the same offset of 0.6 from her, but no one can stand there. The correction
    // puts the newcomer inside her room instead of sending her back.
    expect(nour.received('player.corrected')).toMatchObject([{ roomId: 'meeting' }]);
  });

  test('ten who go to the same colleague stand apart, and whoever stood there first stays', async () => {
    const office = await openLiveOffice();
    const layla = await office.enter('owner', [0, -3]);
    const guests = (await office.admitGuests(10)).map(({ client }) => client);
    // Everybody aims at one point, 0.6 from her on both axes, and each walk is awaited, so later
    // guests find the spot taken and must be moved aside.
    for (const guest of guests) await office.walk(guest, [0.6, -2.4]);
    // Who only turns round does not leave their place.
    await office.walk(layla, [0, -3]);

    const places = office.room.sessions.map(({ state }) => state.position);
    // She entered first, so her session is the first in the list. The exact position shows that
    // the crowd did not push her away.
    expect(places[0]).toMatchObject({ x: 0, z: -3 });
    // Each person is compared with those after them in the list, so every pair is measured once:
    // eleven people give 55 distances.
    const distances = places.flatMap((one, index) =>
      places.slice(index + 1).map((other) => planarDistance(one, other)),
    );
    expect(Math.min(...distances)).toBeGreaterThan(0.6);
  });
});

describe('seats', () => {
  test('of two who ask at once, one sits; the seat is free again when they stand or leave', async () => {
    const office = await openLiveOffice();
    const layla = await office.enter('owner', AT_CHAIR);
    const yusuf = await office.enter('employee', [-1.2, -0.5]);
    // Neither request waits for the other, so the test cannot know who wins and finds the sitter
    // by the animation afterwards.
    await Promise.all([layla.use('player.sit', 'chair-1'), yusuf.use('player.sit', 'chair-1')]);
    await office.settle();
    const [sitter, other] = layla.self.animation === 'sit' ? [layla, yusuf] : [yusuf, layla];
    expect(other.others).toMatchObject([{ animation: 'sit', seatHeight: expect.any(Number) }]);
    expect(other.refusals).toEqual(['DESK_OCCUPIED']);
    expect(other.self.animation).toBe('idle');

    // Walking does not end sitting. This step is ignored, which is why he gets up at z = -0.5
    // below and not at z = -2.
    await office.walk(sitter, [-1, -2]);
    expect(other.others).toMatchObject([{ animation: 'sit' }]);
    await sitter.use('player.stand');
    expect(sitter.self).toMatchObject({ animation: 'idle', position: { z: -0.5 } });
    await other.use('player.sit', 'chair-1');
    expect(other.self.animation).toBe('sit');

    other.leave();
    // Leaving is sent without waiting for an answer, so the test polls until the other client has
    // heard of it, and the seat is asked for after that.
    await expect.poll(() => sitter.others).toEqual([]);
    await sitter.use('player.sit', 'chair-1');
    expect(sitter.self.animation).toBe('sit');
  });

  test('whoever gets up stands beside those who have come there since', async () => {
    const office = await openLiveOffice();
    const layla = await office.enter('owner', AT_CHAIR);
    await layla.use('player.sit', 'chair-1');
    // He takes the very spot from which she sat down. Getting up there would put two people in one
    // place, so she has to be given another spot close by.
    const yusuf = await office.enter('employee', AT_CHAIR);
    await layla.use('player.stand');
    const distance = planarDistance(layla.self.position, yusuf.self.position);
    expect(distance).toBeGreaterThan(0.6);
  });

  test('a seat must be a seat, near, on this side of the wall, and not reserved', async () => {
    const office = await openLiveOffice(withEntity('chair-1', { permissions: PRIVATE }));
    // Close to meeting-chair-1 but on the other side of the wall, and more than five away from
    // chair-2.
    const yusuf = await office.enter('employee', [1.8, -0.35]);
    await yusuf.use('player.sit', 'meeting-chair-1');
    await yusuf.use('player.sit', 'chair-2');
    await office.walk(yusuf, AT_CHAIR);
    await yusuf.use('player.sit', 'desk-1');
    await yusuf.use('player.sit', 'chair-1');
    // In order: behind the wall, too far away, and not a seat at all. These three share one
    // refusal, while the reserved chair, which is within reach, gets a refusal of its own.
    expect(yusuf.refusals).toEqual([...Array(3).fill('OUT_OF_REACH'), 'DESK_ACCESS_DENIED']);

    const daniel = await office.enter('finance', AT_CHAIR);
    await daniel.use('player.sit', 'chair-1');
    expect(daniel.self.animation).toBe('sit');
  });
});

describe('rooms', () => {
  test('a full room is entered by no way, until somebody leaves', async () => {
    const office = await openLiveOffice(withMeetingRoom({ capacity: 1 }));
    const yusuf = await office.enter('employee', BEFORE_DOOR, BEHIND_DOOR, [4, 0.5]);
    const layla = await office.enter('owner', [3, -0.1], BEHIND_DOOR);
    // This spot is 0.6 from him on both axes, so it counts as going to a colleague and would pass
    // the wall if the room had a place left.
    await office.walk(layla, [4.6, 1.1]);
    await layla.use('player.sit', 'meeting-chair-1');
    // One refusal for each way in: through the door, to a colleague, and onto a chair. None of
    // them moved her from z = -0.1.
    expect(layla.refusals).toEqual(['ROOM_FULL', 'ROOM_FULL', 'ROOM_FULL']);
    expect(yusuf.others).toMatchObject([{ roomId: null, position: { z: -0.1 } }]);

    await office.walk(yusuf, BEHIND_DOOR, BEFORE_DOOR, [0, -3]);
    await office.walk(layla, BEHIND_DOOR);
    expect(layla.self.roomId).toBe('meeting');
  });

  test('a place in a room is kept for whoever sat down outside it and will stand up into it', async () => {
    const office = await openLiveOffice((document) => {
      withMeetingRoom({ capacity: 1 })(document);
      // Puts the chair outside, right before the door, yet within reach of somebody who stands
      // just inside.
      withEntity('chair-1', { transform: posed(at(3, -0.6)) })(document);
    });
    const yusuf = await office.enter('employee', BEFORE_DOOR, BEHIND_DOOR);
    await yusuf.use('player.sit', 'chair-1');
    const layla = await office.enter('owner', BEFORE_DOOR, BEHIND_DOOR);
    await yusuf.use('player.stand');
    // He sits outside but will get up where he stood before, inside. That keeps the single place
    // in use, so she is held back although the room looks empty.
    expect([yusuf.self.roomId, layla.self.roomId]).toEqual(['meeting', null]);
  });

  test('walking into a private room knocks once, and a yes from inside is good for one visit', async () => {
    const office = await openLiveOffice(withMeetingRoom({ permissions: PRIVATE }));
    const daniel = await office.enter('finance', ...INTO_MEETING);
    const nour = await office.enter('sales', [-4, -4]);
    // The last waypoint is repeated, so he tries the door twice. Both tries are refused, and they
    // make one knock between them.
    const yusuf = await office.enter('employee', BEFORE_DOOR, BEHIND_DOOR, BEHIND_DOOR);
    expect(yusuf.refusals.at(-1)).toBe('ROOM_ACCESS_DENIED');
    expect(yusuf.self.roomId).toBeNull();
    expect(daniel.received('room.knock')).toMatchObject([
      { name: yusuf.self.name, roomId: 'meeting' },
    ]);
    // She is connected but not in the room, and somebody inside can answer, so she is not asked.
    expect(nour.received('room.knock')).toEqual([]);

    const knockId = daniel.received('room.knock')[0]?.knockId ?? '';
    // She sends the real id of a knock that was not put to her. Her yes must have no effect, or
    // anybody who learned an id could open the room.
    nour.send('room.decide', { knockId, accept: true });
    await office.settle();
    expect(yusuf.received('room.decision')).toEqual([]);

    await decideKnock(daniel, true);
    await office.walk(yusuf, BEHIND_DOOR);
    expect(yusuf.received('room.decision')).toEqual([{ accepted: true }]);
    expect(yusuf.self.roomId).toBe('meeting');

    // Stepping out uses up the yes. The next step in is refused like the first one and makes the
    // second knock.
    await office.walk(yusuf, BEFORE_DOOR, BEHIND_DOOR);
    expect(yusuf.self.roomId).toBeNull();
    expect(daniel.received('room.knock')).toHaveLength(2);
  });

  test('at an empty room managers are asked; the first answer holds, and a no holds a while', async () => {
    const office = await openLiveOffice(withMeetingRoom({ permissions: PRIVATE }));
    const layla = await office.enter('owner', [-4, -4]);
    const sarah = await office.enter('manager', [-2, -4]);
    const yusuf = await office.enter('employee', BEFORE_DOOR);
    // A knock can also be sent outright, without walking against the door. With nobody inside,
    // both the owner and the manager hear it.
    yusuf.send('room.knock', { roomId: 'meeting' });
    await office.settle();

    // The order matters: the no arrives first and ends the knock, so the yes that follows is
    // refused with KNOCK_ENDED and does not open the door.
    await decideKnock(sarah, false);
    await decideKnock(layla, true);
    await office.walk(yusuf, BEHIND_DOOR);
    expect(yusuf.received('room.decision')).toEqual([{ accepted: false }]);
    expect(yusuf.self.roomId).toBeNull();
    expect(layla.refusals).toEqual(['KNOCK_ENDED']);
    // He has just walked against the door again, but within the waiting time after a no this makes
    // no new knock.
    expect(sarah.received('room.knock')).toHaveLength(1);

    // Once the full waiting time has passed, the same step knocks again, and the manager hears a
    // second one.
    await office.clock.advance(KNOCK_AGAIN_AFTER_MS);
    await office.walk(yusuf, BEHIND_DOOR);
    expect(sarah.received('room.knock')).toHaveLength(2);
  });

  test('a guest without the rights neither enters closed rooms nor uses things', async () => {
    const office = await openLiveOffice();
    const guest = await office.enter('guest', BEFORE_DOOR, BEHIND_DOOR);
    await guest.use('door.open', TEST_OFFICE.doorId);
    // The room is not private and the door is within reach, so both refusals come from what the
    // guest may do, not from where the guest stands.
    expect(guest.refusals).toEqual(['ROOM_ACCESS_DENIED', 'WORLD_ACCESS_DENIED']);
  });
});

test('doors are shared, also with those who come later; doors and screens need reach', async () => {
  const { doorId, screenId } = TEST_OFFICE;
  const office = await openLiveOffice();
  const yusuf = await office.enter('employee', [-4, -4]);
  await yusuf.use('door.open', doorId);
  await yusuf.use('screen.activate', screenId);
  expect(yusuf.refusals).toEqual(['OUT_OF_REACH', 'OUT_OF_REACH']);

  await office.walk(yusuf, BEFORE_DOOR);
  await yusuf.use('door.open', doorId);
  const layla = await office.enter('owner');
  const [joined] = layla.received('session.joined');
  // The door was opened before she came, so she learns of it from the snapshot. The closing
  // happens after that and reaches her as an action, the one action she receives.
  expect(joined?.snapshot.objects).toEqual([{ entityId: doorId, state: 'open' }]);
  await yusuf.use('door.close', doorId);
  // The door was closed just before this, and he still walks through the opening. Its state is
  // something people see, not something that stops them.
  await office.walk(yusuf, BEHIND_DOOR, [3, 1.7]);
  expect(layla.received('player.action')).toEqual([{ entityId: doorId, state: 'closed' }]);

  await yusuf.use('screen.activate', screenId);
  const used = { action: 'screen.activate', entityId: screenId };
  expect(yusuf.received('interaction.accepted').at(-1)).toMatchObject(used);
});

test('a portal leads to its spawn point, under the rules of the room there', async () => {
  const office = await openLiveOffice((document) => {
    // The plant has to offer the interaction, and the entry in portals below says where it leads.
    withEntity('plant-2', { interactions: ['portal'] })(document);
    withMeetingRoom({ capacity: 1 })(document);
    document.portals = [{ id: 'up', entityId: 'plant-2', targetSpawnId: 'spawn-meeting' }];
  });
  const layla = await office.enter('owner', [3, -4]);
  const yusuf = await office.enter('employee', [4, -3]);
  await layla.use('portal.use', 'plant-2');
  // Sent before she heard of her arrival, from where the way back is clear.
  await office.report(layla, [3, -3.9]);
  await yusuf.use('portal.use', 'plant-2');
  await office.settle();

  // She is at the spawn point in the meeting room, so the step she sent from the old place did not
  // carry her back.
  expect(yusuf.others).toMatchObject([{ roomId: 'meeting', position: { x: 3, z: 1 } }]);
  // A portal does not get round the capacity of 1: she holds the place, so he stays where he was.
  expect(yusuf.refusals).toEqual(['ROOM_FULL']);
});

test('a step from before a portal does not fetch somebody back to whoever waits there', async () => {
  const office = await openLiveOffice((document) => {
    withEntity('plant-2', { interactions: ['portal'] })(document);
    document.portals = [{ id: 'up', entityId: 'plant-2', targetSpawnId: 'spawn-meeting' }];
  });
  const layla = await office.enter('owner', [3.6, -3.5]);
  await office.enter('employee', [3, -4]);
  // Lies 0.6 from him on both axes, so it would count as going to a colleague and pass walls. That
  // makes a late step more dangerous here than one into empty space.
  const besideHim: Waypoint = [3.6, -3.4];
  await layla.use('portal.use', 'plant-2');
  await office.report(layla, besideHim);
  expect(layla.self.roomId).toBe('meeting');

  // The same waypoint as before, now walked after her arrival, does take her back. It was the
  // moment of the first step that made it void, not its target.
  await office.walk(layla, besideHim);
  expect(layla.self.roomId).toBeNull();
});

test('an agent holds its seat, comes when called, and is seen mid-walk by a newcomer', async () => {
  const office = await openLiveOffice();
  const agentId = crypto.randomUUID();
  const desk = { position: { x: -1.8, y: 0, z: 0.25 }, floorId: 'ground' };
  // The seat counts as taken from the plan alone, though no client sits there, so the person who
  // asks for chair-1 is refused.
  office.room.walkPlans.sendTo(agentId, { ...desk, rotation: 0, seatId: 'chair-1' });
  const yusuf = await office.enter('employee', AT_CHAIR);
  await yusuf.use('player.sit', 'chair-1');
  await office.walk(yusuf, [4, -3]);
  // The first id belongs to no agent and is refused. The second is the agent above, which sets
  // off.
  yusuf.send('ai.summon', { agentId: crypto.randomUUID() });
  yusuf.send('ai.summon', { agentId });
  await yusuf.caughtUp();
  expect(yusuf.refusals).toEqual(['DESK_OCCUPIED', 'AGENT_UNAVAILABLE']);

  await office.clock.advance(1000);
  const [plan] = (await office.enter('owner')).received('ai.presence');
  // The newcomer gets the start of the walk and the time already spent on it, enough to show the
  // agent on its way instead of at the desk.
  expect(plan).toMatchObject({ agentId, from: desk.position, elapsedMs: 1000 });
  // The agent stops at a distance of 1 from the person who called, not on top of them.
  expect(plan && planarDistance(plan.to, { x: 4, z: -3 })).toBeCloseTo(1);
});

test('a stale publication is refused; a new one is announced and people stay where they can', async () => {
  const office = await openLiveOffice();
  const layla = await office.enter('owner', AT_CHAIR);
  const yusuf = await office.enter('employee', [-3.5, -0.5]);
  await layla.use('player.sit', 'chair-1');
  await yusuf.use('player.sit', 'chair-2');

  await office.publish((document) => {
    document.entities = document.entities.filter(({ id }) => id !== 'chair-2');
    // Takes away the walls that have a door in them and leaves the others standing.
    document.walls = document.walls.filter(({ doors }) => doors.length === 0);
  });
  // This names version 1 as its base, but the office is already at version 2, so it is refused and
  // nobody hears of it.
  await expect(office.publish(() => {}, 1)).rejects.toMatchObject({ code: 'VERSION_CONFLICT' });
  await office.settle();
  expect(yusuf.received('world.published')).toMatchObject([{ version: 2 }]);

  for (const client of [layla, yusuf]) {
    await client.join();
    await client.until('connected');
  }
  await office.settle();
  expect(yusuf.others).toMatchObject([{ animation: 'sit' }]);
  // His chair no longer exists, so he stands where he was before he sat down and does not go back
  // to the entrance. Her chair is still there, and she stays seated.
  expect(layla.others).toMatchObject([{ animation: 'idle', position: { x: -3.5, z: -0.5 } }]);

  // The wall with the door is gone in the new version.
  await office.walk(yusuf, [1.5, -0.5], [1.5, 0.5]);
  expect(yusuf.self.roomId).toBe('meeting');
  expect([...layla.refusals, ...yusuf.refusals]).toEqual([]);
});
