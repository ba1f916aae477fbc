// A headset with controllers and hands that a test moves by program. Wait two frames after each
// change: the runtime takes it up with its next one.
import type { XRDevice } from 'iwer';
import type { BrowserContext, Page } from 'playwright';

declare global {
  /** In pages to which one is connected. */
  var headset: XRDevice;
}

/** For journeys, before the page is opened. There, `page.evaluate` moves the global `headset`. */
export async function connectHeadset(page: Page | BrowserContext): Promise<void> {
  await page.addInitScript({ path: 'node_modules/iwer/build/iwer.min.js' });
  await page.addInitScript(`globalThis.headset = (${installHeadset})(IWER);`);
}

/** For browser tests. Unplug it in the end with its `uninstallRuntime`. */
export async function plugInHeadset(): Promise<XRDevice> {
  return installHeadset(await import('iwer'));
}

/** It stands alone, so that it can be sent into a page. */
function installHeadset(iwer: typeof import('iwer')): XRDevice {
  const device = new iwer.XRDevice(iwer.metaQuest3, { stereoEnabled: true });
  // Browsers bring a runtime of their own, without a device.
  device.installRuntime({ forceInstall: true });
  // The emulator wants the matrix of a transform here, and silently ignores the transform itself.
  const { prototype } = iwer.XRReferenceSpace;
  const moved = prototype.getOffsetReferenceSpace;
  prototype.getOffsetReferenceSpace = function (offset) {
    return moved.call(this, 'matrix' in offset ? (offset.matrix as typeof offset) : offset);
  };
  return device;
}
