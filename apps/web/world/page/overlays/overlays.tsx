import type { ComponentType, ReactNode } from 'react';
import { FailureBoundary } from '#core/routes/failure-boundary.tsx';
import type { XrEnterButtonProps } from '#world/page/frame/enter-vr-button.tsx';
import type { WorldMember } from '#world/state/world-contexts.ts';
import type { OpenModal } from '#world/state/world-ui-store.ts';
import { FailedModal, FailedPart } from './overlay-failure.tsx';

type NoProps = Record<never, never>;

interface InOffice {
  organizationId: string;
  worldId: string;
}

/** Everything that the office page shows but does not draw itself, and what each is given. */
export interface OverlayProps {
  // Dialogs. Those without `onClose` end themselves with the store's `setModal(null)`.
  character: NoProps;
  createOffice: NoProps;
  worldLibrary: NoProps;
  search: NoProps;
  settings: NoProps;
  scratchpad: NoProps;
  notifications: NoProps;
  people: OpenModal;
  workTask: { taskId: string; onClose(): void };
  projectRoom: { worldId: string; roomId: string; onClose(): void };
  workspaceSheet: {
    member: WorldMember;
    worldId: string;
    area: string;
    detail: string | null;
    extra?: ReactNode;
    onArea(area: string, detail?: string): void;
    onClose(): void;
    onOpenWorld(worldId: string): void;
    onOpenDashboard(path?: string): void;
  };

  // Parts of dialogs. Like `workTask` and `projectRoom`, they are given the member's workspace.
  /** In the dialog of a screen. Shows nothing for a room without a project. */
  projectBoard: { worldId: string; roomId: string };
  /** In the settings, which have no section for notifications without it. */
  notificationForm: { isUntitled?: boolean };

  // Parts of the heads-up display
  huddleVideos: NoProps;
  aiAgents: NoProps;
  aiAgentPlates: NoProps;
  messengerDock: { member: WorldMember };
  builder: NoProps;
  devices: { kind: 'audio' | 'video'; onOpenSettings(): void };
  /** Looks up the room's project and, if it has one, offers it as a `HudPrompt`. */
  projectRoomPrompt: InOffice & { roomId: string; onOpen(): void };
  /** Opens the visit's chat, with that person if one is named, and shows its unread count. */
  visitChatButton: { actorId?: string; className: string; onOpen(): void; children: ReactNode };

  // Beside the heads-up display, in a live office
  enterVr: XrEnterButtonProps;
  visitChat: { visitToken: string; visitId: string };
  officeHostRequests: InOffice;
  officeVisitor: InOffice & { visitToken: string };
}

export type OverlayName = keyof OverlayProps;

export type OverlayTable = { [Name in OverlayName]: ComponentType<OverlayProps[Name]> };

let installed: Partial<OverlayTable> = {};

/** Handed in, not imported: some overlays show others, which would be a circle. */
export function installOverlays(table: Partial<OverlayTable>): void {
  installed = table;
}

interface OverlayUse<Name extends OverlayName> {
  name: Name;
  props: OverlayProps[Name];
  /** For a modal: closes what stands in its place when it fails. */
  onClose?(): void;
}

export function Overlay<Name extends OverlayName>({ name, props, onClose }: OverlayUse<Name>) {
  const Shown: ComponentType<OverlayProps[Name]> | undefined = installed[name];
  return Shown ? (
    <FailureBoundary
      subject={name}
      fallback={(failed) =>
        onClose ? <FailedModal {...failed} onClose={onClose} /> : <FailedPart {...failed} />
      }
    >
      <Shown {...props} />
    </FailureBoundary>
  ) : null;
}
