/*
 * Checks that the walk button of the people panel uses the position at the time of the press, not
 * the one that was drawn.
 */
import { expect, test, vi } from 'vitest';
import { useLiveStore } from '#core/live/live-store.ts';
import { aPlayer } from '#world/engine/testing/a-player.ts';
import { onCanvas, testPanelContext } from '#xr/panels/testing/on-canvas.ts';
import { XrPeoplePanel } from './people-panel.ts';

test('the way to a colleague leads to where they are by now', () => {
  const walkTo = vi.fn(() => true);
  const yusufAt = (x: number, floorId: string) =>
    useLiveStore.setState({
      players: { yusuf: aPlayer({ sessionId: 'yusuf', floorId, position: { x, y: 0, z: 0 } }) },
    });
  yusufAt(0, 'ground');
  const drawn = onCanvas(new XrPeoplePanel(), testPanelContext({ actions: { walkTo } }));
  // The canvas still holds the first draw, so 7 + 0.9 and the new floor prove a fresh read.
  yusufAt(7, 'first');
  drawn.press('walk:yusuf');
  expect(walkTo).toHaveBeenCalledWith({ x: 7.9, y: 0, z: 0.9 }, 'first');
});
