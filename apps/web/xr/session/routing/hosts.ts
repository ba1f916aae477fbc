// What the switchboard uses of the panels, the windows and the one who types.

import type { Vec3 } from '#world/model/world-document.ts';
import type { KeyboardRequest } from '#xr/panels/panel-context.ts';
import type { PanelPlacement } from '#xr/panels/panel-placement.ts';
import type { HeadPose } from '#xr/session/rig/rig-pose.ts';

export interface PanelHost {
  isOpen(id: string): boolean;
  open(id: string, head: HeadPose, placement?: Partial<PanelPlacement>, argument?: unknown): void;
  moveTo(id: string, position: Vec3, lookFrom: Vec3): void;
  close(id: string): void;
}

export interface WindowHost {
  readonly openIds: readonly string[];
  readonly focused: string | null;
  isOpen(id: string): boolean;
  open(id: string, head: HeadPose, argument?: unknown): void;
  close(id: string): void;
  closeAll(): void;
  regroup(head: HeadPose): void;
}

export interface Keyboard {
  begin(request: KeyboardRequest & { language: 'en' | 'ar' }): Promise<string | null>;
  finish(accept: boolean): void;
}

export interface BuildMode {
  readonly active: boolean;
  enter(): void;
  exit(): void;
}
