/*
 * Checks what the interaction system focuses and what using it does, in a test office whose
 * entities are swapped for a handful of things around one standing place. Results are read from
 * the shared UI store, the player, the doors and two mocks. The last test instead sends real mouse
 * events through a canvas stage.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { TEST_OFFICE } from '#rules/office/test-office.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import { openTestOffice, testEntity } from '#world/scene/testing/test-scene.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { InteractionSystem } from './interaction-system.ts';
import { LocalPlayer } from './player/local-player.ts';
import { SECONDARY_BUTTON } from './pointer.ts';
import { openCanvasStage } from './testing/canvas-stage.ts';

const { floorId, doorId } = TEST_OFFICE;
const BEFORE_THE_DOOR = { x: 3, y: 0, z: -2 };

// The store is global, so a focus or modal left by one test would leak into the next.
beforeEach(() => worldUiStore.setState(worldUiStore.getInitialState()));

/** So many metres east of the player; a seat's footprint begins 0.3 m nearer. */
function thing(id: string, away: number, ...interactions: WorldEntity['interactions']) {
  return testEntity(id, { x: 3 + away, z: -2, floorId, interactions });
}

/**
 * With isLive the shared mock accepts each action, as a live world would; without it the system
 * has to act itself. Entities and portals are replaced before the system is made, because its
 * constructor indexes them.
 */
function standAmong(entities: WorldEntity[], isLive = false) {
  const { scene, world, materials, collision, doors, geometry } = openTestOffice();
  geometry.build(world);
  world.entities = entities;
  world.portals = [{ id: 'way', entityId: 'lift', targetSpawnId: 'upstairs' }];
  const player = new LocalPlayer(scene, materials, collision);
  player.teleport(BEFORE_THE_DOOR, floorId);
  const teleport = vi.fn();
  const shared = vi.fn(() => isLive);
  // Only the entity with this id counts as occupied.
  const hasSitter = ({ id }: WorldEntity) => id === 'taken';
  const system = new InteractionSystem(scene, player, doors, world, teleport, shared, hasSitter);
  // Lists what was carried out locally; whatever did not happen is falsy and filtered out, so an
  // empty list means nothing was done.
  const effects = () =>
    [
      player.seated && 'seated',
      worldUiStore.getState().modal,
      teleport.mock.lastCall?.[0],
      doors.doors.some(({ manualUntil }) => manualUntil > 0) && 'door held',
    ].filter(Boolean);
  return { system, player, shared, effects };
}

test.each([
  { near: 'a seat in reach', things: [thing('chair', 1.3, 'sit')], focus: 'chair' },
  { near: 'a seat 1.2 m away', things: [thing('chair', 1.5, 'sit')], focus: `door:${doorId}` },
  {
    near: 'a seat that somebody sits on',
    things: [thing('taken', 1, 'sit'), thing('chair', 1.2, 'sit')],
    focus: 'chair',
  },
  {
    near: 'two equally near',
    things: [thing('a', 2, 'profile'), thing('b', -2, 'profile')],
    focus: 'a',
  },
  { near: 'a nearer one', things: [thing('a', 2, 'profile'), thing('b', 1, 'screen')], focus: 'b' },
  {
    near: 'only what is hidden, upstairs, far or of no use',
    things: [
      { ...thing('hidden', 1, 'screen'), visible: false },
      { ...thing('upstairs', 1, 'screen'), floorId: 'upper' },
      thing('far', 2.9, 'screen'),
      thing('plant', 1),
    ],
    focus: `door:${doorId}`,
  },
])('with $near the focus is $focus', ({ things, focus }) => {
  standAmong(things).system.update();
  expect(worldUiStore.getState().interactionId).toBe(focus);
});

// Both standing places are 1 m from the chair's centre, on opposite sides, so the distance does
// not explain the difference.
test('a seat behind a wall is not offered', () => {
  const chair = testEntity('chair', { x: 4.5, z: -0.5, floorId, interactions: ['sit'] });
  const { system, player } = standAmong([chair]);
  const focusAt = (z: number) => {
    player.teleport({ x: 4.5, y: 0, z }, floorId);
    system.update();
    return worldUiStore.getState().interactionId;
  };
  expect(focusAt(-1.5)).toBe('chair');
  // Something else, such as a door, may rightly have the focus here.
  expect(focusAt(0.5)).not.toBe('chair');
});

// The chair lists its screen first and is still sat on: the system's order of preference decides,
// not the entity's. The door is offered under its bare id, without the focus prefix.
test.each([
  {
    things: [thing('chair', 1, 'screen', 'sit')],
    effect: 'seated',
    offer: ['chair', 'player.sit'],
  },
  { things: [thing('tv', 1, 'screen')], effect: 'screen', offer: ['tv', 'screen.activate'] },
  { things: [thing('lift', 1, 'portal')], effect: 'upstairs', offer: ['lift', 'portal.use'] },
  { things: [], effect: 'door held', offer: [doorId, 'door.open'] },
])('$offer is left to a live world, and done here without one', ({ things, effect, offer }) => {
  const live = standAmong(things, true);
  live.system.interact();
  expect(live.shared.mock.calls).toEqual([offer]);
  // Once the live world has accepted, doing it here as well would carry it out twice.
  expect(live.effects()).toEqual([]);

  const alone = standAmong(things);
  alone.system.interact();
  expect(alone.effects()).toEqual([effect]);
});

// Opening a profile only changes this user's interface, so it is not offered to the live world at
// all.
test('a profile opens here even in a live world', () => {
  standAmong([thing('host', 1, 'profile')], true).system.interact();
  expect(worldUiStore.getState()).toMatchObject({ modal: 'profile', detailId: 'host' });
});

test('seated, the focus stays and the next use stands up', () => {
  const { system, player } = standAmong([thing('chair', 1, 'sit'), thing('tv', 1.2, 'screen')]);
  system.interact();
  // Moved out of reach of both things, which would change the focus of anyone standing.
  player.position = { x: 0, y: 0, z: -4 };
  system.update();
  expect(system.focused).toBe('chair');

  system.interact();
  // Standing up returns the player to where they stood before sitting, not to the position set
  // meanwhile.
  expect(player).toMatchObject({ seated: false, position: BEFORE_THE_DOOR });
});

test('a tap uses the focused object only, not with the right button nor in build mode', async () => {
  const stage = openCanvasStage();
  const { scene, world, mouse, pixelOf } = stage;
  await stage.entities.reconcile(world.entities.filter(({ id }) => id.startsWith('chair')));
  stage.settle();
  const player = new LocalPlayer(scene, stage.materials, stage.collision);
  player.teleport({ x: -1.8, y: 0, z: -0.75 }, floorId);
  // A tap compares against the current focus, so one update has to set it before the first click.
  new InteractionSystem(scene, player, stage.doors, world, () => {}).update();

  // Three taps that must do nothing: on another chair, on the focused one in build mode, and on it
  // with the right button.
  mouse.click(pixelOf(-3.5, 0.25, 0.48));
  worldUiStore.setState({ builder: true });
  mouse.click(pixelOf(-1.8, 0.25, 0.48));
  worldUiStore.setState({ builder: false });
  mouse.press(pixelOf(-1.8, 0.25, 0.48), SECONDARY_BUTTON);
  mouse.release(SECONDARY_BUTTON);
  expect(player.seated).toBe(false);

  // The same pixel as the two refusals before it, which shows that the mode and the button made
  // the difference.
  mouse.click(pixelOf(-1.8, 0.25, 0.48));
  expect(player.seated).toBe(true);
});
