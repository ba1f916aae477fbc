import { app, dialog } from 'electron';
import type { BuildTarget } from '#desktop/main/build-target.ts';
import { PRODUCT_NAME } from '#desktop/main/platform.ts';
import { startDesktop } from '#desktop/main/start.ts';
import { createElectronRuntime } from '#desktop/runtime/electron.ts';

declare const __VELKARI_TARGET__: BuildTarget;

// Not awaited: Electron becomes ready only after this script has run to its end.
startDesktop(createElectronRuntime(), __VELKARI_TARGET__).catch((failure) => {
  dialog.showErrorBox(PRODUCT_NAME, String(failure));
  app.exit(1);
});
