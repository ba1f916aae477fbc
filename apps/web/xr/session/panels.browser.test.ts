/*
 * Runs the headset session in a browser against a test engine and an emulated headset, and drives
 * it by changing the device's controllers and hands. The first test follows one panel through
 * laser, grip and pinch. The second goes from a notice to sitting down and standing up again, and
 * ends with the third-person view. Effects that take some frames are polled for, and each step
 * starts from the state the one before it left.
 */
import { expect, test, vi } from 'vitest';
import { startTestEngine } from '#world/engine/testing/test-engine.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { xrStore } from '#world/state/xr-store.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import { wearHeadset } from './testing/wear-headset.ts';

/**
 * The whole surface is one hit area, so the test needs to aim only at the panel and not at a spot
 * on it.
 */
class OneButton extends XrPanel {
  readonly id = 'one-button';
  readonly press = vi.fn();

  override draw(painter: PanelPainter): void {
    painter.hit('all', { x: 0, y: 0, w: this.width, h: this.height }, this.press);
  }
}

test('laser and pinch press a panel; a lost controller does not; the grip carries it', async () => {
  const office = await startTestEngine();
  const headset = await wearHeadset(office);
  const { experience, change } = headset;
  await headset.enter();
  await headset.seesOffice();
  const host = experience.uiHost ?? expect.unreachable();
  const panel = new OneButton();
  host.register(panel);
  experience.panelContext?.actions.openPanel(panel.id);
  await change(({ controllers }) => controllers.right?.position.set(0, 1.5, -0.3));
  // The hit area is registered in draw, so nothing can be pressed until the panel has been drawn.
  await expect.poll(() => panel.dirty).toBe(false);

  const trigger = (value: number) =>
    change(({ controllers }) => controllers.right?.updateButtonValue('trigger', value));
  await trigger(1);
  // The press counts when the trigger is let go, not when it goes down.
  expect(panel.press).not.toHaveBeenCalled();
  await trigger(0);
  expect(panel.press).toHaveBeenCalledTimes(1);

  await trigger(1);
  await change(({ controllers }) => {
    // The controller vanishes with the trigger still held. Letting go while it is away, and its
    // return, must not complete the press.
    if (controllers.right) controllers.right.connected = false;
  });
  await trigger(0);
  await change(({ controllers }) => {
    if (controllers.right) controllers.right.connected = true;
  });
  expect(panel.press).toHaveBeenCalledTimes(1);

  // Taken before the squeeze, as the point from which the carrying is measured.
  const before = host.positionOf(panel.id) ?? expect.unreachable();
  await change(({ controllers }) => controllers.right?.updateButtonValue('squeeze', 1));
  await change(({ controllers }) => controllers.right?.position.set(0.4, 1.5, -0.3));
  await office.frames(10);
  // The hand moved from x 0 to 0.4 with the grip held, and the panel must have moved as far, to
  // within 0.05.
  expect(host.positionOf(panel.id)?.x).toBeCloseTo(before.x + 0.4, 1);
  await change(({ controllers }) => controllers.right?.updateButtonValue('squeeze', 0));

  await change((device) => {
    device.primaryInputMode = 'hand';
    // The hand takes the controller's last place, from where the panel that was carried along is
    // still in front of it.
    device.hands.right?.position.set(0.4, 1.5, -0.3);
  });
  await change(({ hands }) => hands.right?.updatePinchValue(1));
  await change(({ hands }) => hands.right?.updatePinchValue(0));
  // One press by laser and one by pinch; the lost controller added none.
  expect(panel.press).toHaveBeenCalledTimes(2);
});

test('the wearer hears of what happens on the flat screen; bare hands press what A would do', async () => {
  const office = await startTestEngine();
  const headset = await wearHeadset(office);
  await headset.enter();
  await headset.seesOffice();
  const host = headset.experience.uiHost ?? expect.unreachable();
  worldUiStore.getState().notify('The office was saved');
  await expect.poll(() => host.isOpen('toast')).toBe(true);

  // Beside the desks, a chair is in reach.
  const chair = office.engine.getWorld()?.entities.find(({ interactions }) => interactions[0]);
  if (!chair) return expect.unreachable();
  office.engine.goTo(chair.transform.position, chair.floorId);
  await expect.poll(() => host.isOpen('hint')).toBe(true);
  // The controllers have a button A, so the hint only names it and offers nothing to press.
  expect(host.mesh('hint')?.hits).toEqual([]);
  await headset.change((device) => {
    device.primaryInputMode = 'hand';
  });
  // Bare hands have no button A, so the hint opens again as something to press, with the pill as
  // its single hit.
  await expect.poll(() => host.mesh('hint')?.hits).toHaveLength(1);
  // Calls the hit's function directly, without aiming a hand at the hint.
  host.mesh('hint')?.hits[0]?.onPress?.();
  const player = office.inside.player();
  await expect.poll(() => player?.seated).toBe(true);
  await headset.change((device) => {
    device.primaryInputMode = 'controller';
    device.controllers.left?.updateAxes('thumbstick', 0, -1);
  });
  // Pushing the stick forward is enough to leave the chair.
  await expect.poll(() => player?.seated).toBe(false);

  xrStore.getState().setComfort({ view: 'third' });
  // Read without polling: the change of view must have darkened the surroundings by the time
  // setComfort returns.
  expect(headset.experience.inspect()?.darkness).toBe(0.85);
  await expect.poll(() => headset.experience.showSelf).toBe(true);
});
