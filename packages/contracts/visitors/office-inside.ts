import type { LivePosition } from '#contracts/office/live.ts';
import type { OfficeDeskState } from './office-frames.ts';

export interface OfficeChat {
  chatOrigin: string;
  widgetPublicId: string;
}

interface AtDesk {
  name: string;
  deskEntityId: string | null;
}

interface OfficeReceptionist extends AtDesk {
  id: string;
  worldId: string | null;
  status: string;
  floorId: string | null;
  position: LivePosition;
  /** In degrees. */
  rotation: number;
  avatar: string;
  posture: string;
}

interface OfficeStaff extends AtDesk {
  userId: string;
  inWorld?: boolean | undefined;
  /** @ours Job title and department, as far as the company tells visitors. */
  title?: string | undefined;
}

/** The office as it is described to a visitor inside. */
export interface OfficeInsideView {
  /** The visit came through the public door. */
  walkIn: boolean;
  /** Whether somebody is there is not told of who keeps it from visitors. */
  staff: OfficeStaff[];
  ai: OfficeReceptionist[];
  actions: { kind: string; url: string; label: string }[];
  desk: OfficeDeskState | null;
  chat: OfficeChat | null;
  muted: boolean;
  voicePaused: boolean;
}
