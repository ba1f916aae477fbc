/*
 * Checks how corrections from the service move the player, and how a seat is kept until the
 * service answers. The player, camera and connection are fakes, while the fade and the stores are
 * real, so fake timers drive the fading.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { PlayerState } from '#contracts/office/live.ts';
import { resetLiveStore, useLiveStore } from '#core/live/live-store.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { Lifetime } from '#world/engine/lifetime.ts';
import { Fade } from '#world/engine/movement/fade.ts';
import { aPlayer } from '#world/engine/testing/a-player.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { OwnPlace } from './own-place.ts';

beforeEach(() => {
  vi.useFakeTimers();
  worldUiStore.setState({ fading: false });
  resetLiveStore();
});

/**
 * Teleporting always clears `seated` here, so a player who sits after a correction was seated by a
 * separate call.
 */
function standAtOrigin() {
  const player = {
    position: { x: 0, y: 0, z: 0 },
    floorId: 'ground',
    seated: false,
    teleport(position: Vec3, floorId: string) {
      Object.assign(player, { position, floorId, seated: false });
    },
    sit(position: Vec3) {
      Object.assign(player, { position, seated: true });
    },
  };
  // Returns true for a message that went out; on false, `OwnPlace` would ask again at the next
  // call.
  const send = vi.fn(() => true);
  const ownPlace = new OwnPlace({
    player,
    camera: { snap() {} },
    live: { send },
    fade: new Fade(new Lifetime()),
    whereabouts: { publish() {} },
  });
  // The store gets the same session that is handed over, because `keepSeat` reads it from there.
  function correct(x: number, fields: Partial<PlayerState> = {}, isCovered = false) {
    const session = aPlayer({ position: { x, y: 0, z: 0 }, ...fields });
    useLiveStore.setState({ session });
    ownPlace.correct(session, { isCovered });
  }
  return { player, send, ownPlace, correct };
}

const isFading = () => worldUiStore.getState().fading;

// The rows at 2.9 and 3.1 enclose the distance from which a jump is faded; a change of floor fades
// even at 1.
test.each([
  { to: 'a near place', x: 2.9, fades: false },
  { to: 'a far place', x: 3.1, fades: true },
  { to: 'another floor', x: 1, floorId: 'first', fades: true },
  { to: 'a far place while loading', x: 9, isCovered: true, fades: false },
])('a correction to $to fades: $fades', ({ x, floorId = 'ground', isCovered, fades }) => {
  const { player, correct } = standAtOrigin();
  correct(x, { floorId }, isCovered);
  // Where it fades, the player is still at 0 right after the call. After 140 ms they stand at the
  // new place with the fade still running, and 160 ms later it is over.
  expect([isFading(), player.position.x]).toEqual([fades, fades ? 0 : x]);
  vi.advanceTimersByTime(140);
  expect([isFading(), player.position.x]).toEqual([fades, x]);
  vi.advanceTimersByTime(160);
  expect(isFading()).toBe(false);
});

// The jump to 10 waits behind its fade, while the one to 1 is near and applies at once. It also
// aborts the first, so running the timers does not bring the player to 10.
test('a correction that waits behind a fade does not undo a newer one', () => {
  const { player, correct } = standAtOrigin();
  correct(10);
  correct(1);
  vi.runAllTimers();
  expect(player.position.x).toBe(1);
});

test('whoever gets up asks once, and stays seated until the service answers', () => {
  const { player, send, ownPlace, correct } = standAtOrigin();
  correct(1, { animation: 'sit' });
  for (let frame = 0; frame < 3; frame++) {
    // Stands for a player who tries to get up again in every frame.
    player.seated = false;
    ownPlace.keepSeat();
    expect(player.seated).toBe(true);
  }
  expect(send.mock.calls).toEqual([['interaction.request', { action: 'player.stand' }]]);

  // This answer no longer says 'sit', so `keepSeat` has nothing to restore.
  correct(1.5);
  ownPlace.keepSeat();
  expect(player.seated).toBe(false);
});
