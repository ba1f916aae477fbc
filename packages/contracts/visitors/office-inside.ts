import type { PlayerState } from '#contracts/office/live.ts';

/** The conversation at the desk where a visitor stands. */
export interface OfficeDeskState {
  /** Of the AI employee or the member. */
  id: string;
  kind: 'ai' | 'member';
  status: 'ready' | 'requested' | 'active' | 'busy' | 'unavailable' | 'declined' | 'ended';
  name: string;
  voice: boolean;
  text: boolean;
  /** Each approach to a desk is a new one. */
  interactionId: string;
}

export interface OfficeCallRequest {
  interactionId: string;
  visitorName: string;
}

export interface OfficeChat {
  chatOrigin: string;
  widgetPublicId: string;
}

interface AtDesk {
  name: string;
  deskEntityId: string | null;
}

export interface OfficeReceptionist extends AtDesk {
  id: string;
  worldId: string | null;
  status: string;
  floorId: string | null;
  position: PlayerState['position'] | null;
}

/** The office as it is described to a visitor inside. */
export interface OfficeInsideView {
  /** The visit came through the public door. */
  walkIn: boolean;
  staff: (AtDesk & { userId: string; inWorld: boolean })[];
  ai: OfficeReceptionist[];
  actions: { kind: string; url: string; label: string }[];
  desk: OfficeDeskState | null;
  chat: OfficeChat | null;
  muted: boolean;
  voicePaused: boolean;
}
