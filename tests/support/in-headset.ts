// For pages made from `tests/pages/headset-app.ts` to which a headset is connected.
import type { Page } from 'playwright';
import type {} from '#tests/pages/headset-app.ts';
import type { Vec3 } from '#world/model/world-document.ts';

/** Points the right controller at a part of a panel, as soon as it can be pressed, and presses. */
export async function pressInVr(page: Page, panel: string, part: string): Promise<void> {
  await page.waitForFunction(
    ([panelId, partId]) => {
      const { uiHost } = globalThis.headsetMode ?? {};
      // Until it is drawn again, its parts may stand elsewhere.
      return uiHost?.view(panelId)?.dirty === false && uiHost.hitCenter(panelId, partId);
    },
    [panel, part] as const,
  );
  const target = await page.evaluate(
    ([panelId, partId]) => {
      const { uiHost } = globalThis.headsetMode ?? {};
      const spot = uiHost?.hitCenter(panelId, partId);
      const { x, y, z } = (spot && uiHost?.surfacePoint(panelId, spot.u, spot.v)) ?? {};
      return { x, y, z };
    },
    [panel, part] as const,
  );
  await pullTrigger(page, target, 'ahead');
}

/** Points the right controller down at a spot of the floor, and presses. */
export function pressFloorInVr(page: Page, x: number, z: number): Promise<void> {
  return pullTrigger(page, { x, y: 1, z }, 'down');
}

async function pullTrigger(page: Page, target: Partial<Vec3>, way: 'ahead' | 'down') {
  await page.evaluate(
    async ([target, way]) => {
      const frames = async (count: number) => {
        for (let frame = 0; frame < count; frame++) {
          await new Promise((resolve) => headset.activeSession?.requestAnimationFrame(resolve));
        }
      };
      const { head } = globalThis.headsetMode ?? {};
      const { right } = headset.controllers;
      const { x: goalX, y: goalY, z: goalZ } = target;
      if (goalX === undefined || goalY === undefined || goalZ === undefined || !head || !right) {
        throw new Error('Nobody can reach that.');
      }
      // The office is left-handed and may be turned; the wearer's own room is neither.
      const { x: sine, z: cosine } = head.forward;
      const [east, north] = [goalX - head.position.x, goalZ - head.position.z];
      const ahead = east * sine + north * cosine;
      const aside = east * cosine - north * sine;
      const { x, y, z } = headset.position;
      const height = y + goalY - head.position.y;
      if (way === 'down') {
        right.position.set(x + aside, height, z - ahead);
        right.quaternion.set(-Math.SQRT1_2, 0, 0, Math.SQRT1_2);
      } else {
        // From a little before it, as seen by the wearer, who is surrounded by windows.
        const reach = 1 - 0.25 / Math.hypot(aside, ahead);
        right.position.set(x + aside * reach, height, z - ahead * reach);
        const halfTurn = -Math.atan2(aside, ahead) / 2;
        right.quaternion.set(0, Math.sin(halfTurn), 0, Math.cos(halfTurn));
      }
      await frames(4);
      right.updateButtonValue('trigger', 1);
      await frames(3);
      right.updateButtonValue('trigger', 0);
      await frames(3);
    },
    [target, way] as const,
  );
}

/** On the keyboard that is open, in small Latin letters, digits and signs. */
export async function typeInVr(page: Page, text: string): Promise<void> {
  for (const character of text) {
    const isSign = '-_+'.includes(character);
    if (isSign) await pressInVr(page, 'keyboard', 'symbols');
    await pressInVr(page, 'keyboard', `key:${character}`);
    if (isSign) await pressInVr(page, 'keyboard', 'symbols');
  }
  await pressInVr(page, 'keyboard', 'done');
}
