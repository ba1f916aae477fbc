// What the switchboard uses of those whom it connects.
import type { PanelManager } from '#xr/panels/manager/panel-manager.ts';
import type { KeyboardRequest } from '#xr/panels/panel-context.ts';
import type { WindowManager } from '#xr/panels/windows/window-manager.ts';
import type { XrBuildController } from '#xr/surroundings/build/xr-build-controller.ts';

export type PanelHost = Pick<PanelManager, 'isOpen' | 'open' | 'positionOf' | 'moveTo' | 'close'>;

export type WindowHost = Pick<
  WindowManager,
  'openIds' | 'focused' | 'isOpen' | 'open' | 'close' | 'closeAll' | 'regroup'
>;

export type BuildMode = Pick<XrBuildController, 'active' | 'enter' | 'exit'>;

export interface Keyboard {
  /** Left in mid-word, it opens with the same text again. */
  readonly keepsText: boolean;
  begin(request: KeyboardRequest & { language: 'en' | 'ar' }): Promise<string | null>;
  finish(accept: boolean): void;
}
