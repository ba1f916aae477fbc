/*
 * Checks the plates end to end, from people and stores down to painted text and mesh transforms. A
 * helper sets up a wearer at the origin with players and agents, and reports the texts painted by
 * each refresh. Since unchanged plates are not repainted, an empty list means that nothing new had
 * to be drawn. The stores are shared by the whole module, so they are reset after each test.
 */
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { afterEach, expect, test, vi } from 'vitest';
import { voiceStore } from '#communications/media/spatial-voice.ts';
import type { PlayerState } from '#contracts/office/live.ts';
import { resetLiveStore, useLiveStore } from '#core/live/live-store.ts';
import { at } from '#rules/office/testing/fixtures.ts';
import { aPlayer } from '#world/engine/testing/a-player.ts';
import { createTestScene } from '#world/scene/testing/test-scene.ts';
import { NamePlates } from './name-plates.ts';
import type { PeopleAccess } from './people-in-sight.ts';

type Agent = ReturnType<PeopleAccess['aiPeople']>[number];

/** A wearer at the origin among these people. */
function among(people: Partial<PlayerState>[], agents: Partial<Agent>[] = []) {
  const players = people.map((fields, index) =>
    aPlayer({ sessionId: `s${index}`, actorId: `a${index}`, name: `Person ${index}`, ...fields }),
  );
  useLiveStore.setState({
    players: Object.fromEntries(players.map((one) => [one.sessionId, one])),
  });
  const scene = createTestScene();
  const access = {
    player: () => ({ position: at(0, 0), floorId: 'ground' }),
    remotePeople: () => players,
    // Spreads the agent on each call, so a test can move one later by changing its object.
    aiPeople: () => agents.map((agent) => ({ agentId: 'nour', name: 'Nour', ...agent })),
  } as unknown as PeopleAccess;
  const plates = new NamePlates(scene, access, { guest: () => 'Guest', talk: () => 'A · Talk' });
  const written = vi.spyOn(CanvasRenderingContext2D.prototype, 'fillText');
  return {
    /** The texts that had to be painted. */
    refresh() {
      written.mockClear();
      // 0.2 seconds is exactly the refresh interval, so each call looks for people anew.
      plates.update(0.2, new Vector3(0, 1.6, 0));
      return written.mock.calls.map(([text]) => text);
    },
    plates,
    scene,
  };
}

afterEach(() => {
  vi.restoreAllMocks();
  resetLiveStore();
  voiceStore.setState(voiceStore.getInitialState());
});

test('the fourteen nearest people within fourteen metres have a plate', () => {
  // Fifteen people stand from 13.5 m down to 6.5 m, so all are in range and only the farthest,
  // Person 0, is cut.
  const crowd = Array.from({ length: 15 }, (_, index) => ({ position: at(13.5 - index / 2, 0) }));
  const { refresh, plates } = among(crowd);
  expect(refresh()).not.toContain('Person 0');
  expect(plates.count).toBe(14);

  // Exactly at 14 m a person is out while an agent is still in; the one in the attic is on another
  // floor.
  const atLimit = among([{ position: at(14, 0) }, { floorId: 'attic' }], [{ position: at(14, 0) }]);
  expect(atLimit.refresh()).toEqual(['Nour']);
});

test('a plate is painted again only when something new stands on it', () => {
  const agent = { position: at(4, 0) };
  const { refresh, plates, scene } = among([{ actorType: 'guest', name: 'Ana' }], [agent]);
  expect(refresh()).toEqual(['Ana · Guest', 'Nour']);
  expect(refresh()).toEqual([]);
  voiceStore.setState({ speaking: { a0: true } });
  expect(refresh()).toEqual(['Ana · Guest']);
  // 2.9 m is within the 3 m for talking, so the label appears and forces a repaint.
  agent.position = at(2.9, 0);
  expect(refresh()).toEqual(['Nour · A · Talk']);
  // The access object still lists Ana, but without her live entry the plate goes and only the
  // agent's remains.
  useLiveStore.setState({ players: {} });
  refresh();
  expect(plates.count).toBe(1);
  plates.dispose();
  expect(scene.textures.filter(({ name }) => name.startsWith('xr:'))).toEqual([]);
});

test('a plate hangs above the head, faces the wearer and grows with the distance', () => {
  const { refresh, scene } = among([
    { position: at(10, 0) },
    { position: at(0, -2), animation: 'sit' },
  ]);
  refresh();
  // The far plate would scale to about 3.3 and is held at 2.4; the near one would shrink to 0.67
  // and is held at 1.
  const [far, near] = ['s0', 's1'].map((key) => scene.getMeshByName(`xr:nameplate:${key}`));
  expect(far).toMatchObject({ position: { y: 2.08 }, scaling: { x: 2.4 } });
  expect(far?.rotation.y).toBeCloseTo(Math.PI / 2);
  expect(near).toMatchObject({ position: { y: 1.62 }, scaling: { x: 1 } });
  // Half a turn either way faces the same direction, so the sign does not matter.
  expect(Math.abs(near?.rotation.y ?? 0)).toBeCloseTo(Math.PI);
});
