// For pages made from `tests/pages/headset-app.ts` to which a headset is connected.
import type { Page } from 'playwright';
import type { Vec3 } from '#rules/office/world-document.ts';
import type {} from '#tests/pages/headset-app.ts';
import { button } from '#tests/support/in-office.ts';
import { connectHeadset } from './headset.ts';

/** Opens an office's page with a headset connected, and is in there when it shows the office. */
export async function wearInOffice(page: Page, address: string): Promise<void> {
  await connectHeadset(page);
  await page.addInitScript(() => {
    // The guide to the controls has been read before.
    if (location.protocol !== 'http:') return;
    localStorage.setItem('velkari:xr-preferences', JSON.stringify({ onboarded: true }));
  });
  await page.goto(address);
  await button(page, 'Enter VR').click();
  await page.waitForFunction(() => globalThis.headsetMode?.inspect()?.revealed);
}

/** A short press of a controller's button, such as "a-button". */
export async function pressButtonInVr(page: Page, hand: 'left' | 'right', id: string) {
  for (const value of [1, 0]) {
    await page.evaluate(
      async ([hand, id, value]) => {
        headset.controllers[hand]?.updateButtonValue(id, value);
        for (let frame = 0; frame < 3; frame++) {
          await new Promise((resolve) => headset.activeSession?.requestAnimationFrame(resolve));
        }
      },
      [hand, id, value] as const,
    );
  }
}

/** Points the right hand at a part of a panel, as soon as it can be pressed, and presses. */
export async function pressInVr(page: Page, panel: string, part: string): Promise<void> {
  await press(page, await placeOf(page, panel, part), 'ahead');
}

/** Presses there too, and lets go so many metres further to the wearer's right. */
export async function dragInVr(page: Page, panel: string, part: string, metres: number) {
  await press(page, await placeOf(page, panel, part), 'ahead', metres);
}

/** Points the right hand down at a spot of the floor, and presses. */
export function pressFloorInVr(page: Page, x: number, z: number): Promise<void> {
  return press(page, { x, y: 1, z }, 'down');
}

async function placeOf(page: Page, panel: string, part: string): Promise<Partial<Vec3>> {
  await page.waitForFunction(
    ([panelId, partId]) => {
      const { uiHost } = globalThis.headsetMode ?? {};
      // Until it is drawn again, its parts may stand elsewhere.
      return uiHost?.view(panelId)?.dirty === false && uiHost.hitCenter(panelId, partId);
    },
    [panel, part] as const,
  );
  return page.evaluate(
    ([panelId, partId]) => {
      const { uiHost } = globalThis.headsetMode ?? {};
      const spot = uiHost?.hitCenter(panelId, partId);
      const { x, y, z } = (spot && uiHost?.surfacePoint(panelId, spot.u, spot.v)) ?? {};
      return { x, y, z };
    },
    [panel, part] as const,
  );
}

/** By the trigger or, with bare hands, by a pinch. */
async function press(page: Page, target: Partial<Vec3>, way: 'ahead' | 'down', drag = 0) {
  await page.evaluate(
    async ([target, way, drag]) => {
      const frames = async (count: number) => {
        for (let frame = 0; frame < count; frame++) {
          await new Promise((resolve) => headset.activeSession?.requestAnimationFrame(resolve));
        }
      };
      const { head } = globalThis.headsetMode ?? {};
      const { controllers, hands, primaryInputMode } = headset;
      const right = primaryInputMode === 'hand' ? hands.right : controllers.right;
      const { x: goalX, y: goalY, z: goalZ } = target;
      if (goalX === undefined || goalY === undefined || goalZ === undefined || !head || !right) {
        throw new Error('Nobody can reach that.');
      }
      const hold = (value: 0 | 1) =>
        'updatePinchValue' in right
          ? right.updatePinchValue(value)
          : right.updateButtonValue('trigger', value);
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
      hold(1);
      await frames(3);
      if (drag !== 0) {
        right.position.x += drag;
        // What is dragged goes half of the way with each frame.
        await frames(12);
      }
      hold(0);
      await frames(3);
    },
    [target, way, drag] as const,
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
