/*
 * Turns the open modal in the UI store into an overlay, and draws the one it was opened from
 * underneath. ModalSwitch builds the layers, and Modal picks for each the overlay, its props and
 * the session it needs. Nothing is stored here: closing goes through the navigation functions,
 * which change what the store names.
 */
import { useShallow } from 'zustand/shallow';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { MemberWorkspaceScope } from '#world/company/member-scope.tsx';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { roomName } from '#world/page/labels.ts';
import { closeModal, leaveAllModals, openArea } from '#world/page/navigation/destinations.ts';
import { openWorldPath } from '#world/page/navigation/open-world-path.ts';
import { useRoom } from '#world/page/office-lookups.ts';
import { Overlay, type OverlayName } from '#world/page/overlays/overlays.tsx';
import { openMeetingsOfRoom } from '#world/state/communications-panel-store.ts';
import { type MemberSession, useMemberSession } from '#world/state/world-contexts.ts';
import { type OpenModal, type WorldModal, worldUiStore } from '#world/state/world-ui-store.ts';

/**
 * Dialogs that need neither a session nor a detail. Modal looks up here whatever its switch does
 * not name, so a new WorldModal without a case or an entry fails to compile.
 */
const DIALOGS = {
  character: 'character',
  'create-office': 'createOffice',
  worlds: 'worldLibrary',
  search: 'search',
  settings: 'settings',
  scratchpad: 'scratchpad',
  notifications: 'notifications',
} as const satisfies Partial<Record<WorldModal, OverlayName>>;

/** The modal that the office's store names, over the one that it was opened from. */
export function ModalSwitch() {
  // The selector builds a new object on each call. useShallow compares its fields, without which
  // every result would count as a change.
  const { modal, detailId, beneath } = worldUiStore(
    useShallow((ui) => ({ modal: ui.modal, detailId: ui.detailId, beneath: ui.beneath })),
  );
  // The lower layer comes first, so the upper one follows it in the document. With no modal the
  // second entry is null and is filtered out.
  const layers = [beneath, modal && { modal, detailId }].filter((layer) => layer !== null);
  // Keyed by name and not by position, so a modal that slips beneath another stays mounted and
  // keeps its state.
  return layers.map((layer) => <Modal key={layer.modal} {...layer} />);
}

function Modal({ modal, detailId: detail }: OpenModal) {
  const session = useMemberSession();
  switch (modal) {
    case 'os':
      return session && <WorkspaceSheet session={session} detail={detail} />;
    case 'work-task':
      // The detail is the task's id; without it, or without a member, there is nothing to load.
      if (!session || !detail) return null;
      return (
        <MemberWorkspaceScope session={session}>
          <Overlay
            onClose={closeModal}
            name="workTask"
            props={{ taskId: detail, onClose: closeModal }}
          />
        </MemberWorkspaceScope>
      );
    case 'project-room': {
      if (!session || !detail) return null;
      const props = { worldId: session.worldId, roomId: detail, onClose: closeModal };
      return (
        <MemberWorkspaceScope session={session}>
          <Overlay onClose={closeModal} name="projectRoom" props={props} />
        </MemberWorkspaceScope>
      );
    }
    case 'people':
    case 'profile':
    case 'screen':
      return <Overlay onClose={closeModal} name="people" props={{ modal, detailId: detail }} />;
    default:
      return <Overlay onClose={closeModal} name={DIALOGS[modal]} props={{}} />;
  }
}

function WorkspaceSheet({ session, detail }: { session: MemberSession; detail: string | null }) {
  const { t, language } = useHudText();
  const area = worldUiStore((ui) => ui.area);
  // Only in the meetings area is the detail taken as a room's id. Null keeps the hook call in
  // place for the other areas.
  const room = useRoom(area === 'meetings' ? detail : null);
  const extra = room && (
    <div className="velkari-room-offer">
      <strong>{roomName(room, language)}</strong>
      <p className="vk-lead">{t('roomJoinHereLead')}</p>
      <PrimaryButton onClick={() => openMeetingsOfRoom(room.id)}>{t('meetHere')}</PrimaryButton>
    </div>
  );
  // Unlike the other overlays, closing the sheet leaves all modals.
  return (
    <Overlay
      onClose={leaveAllModals}
      name="workspaceSheet"
      props={{
        member: session.member,
        worldId: session.worldId,
        area,
        detail,
        extra,
        onArea: openArea,
        onClose: leaveAllModals,
        onOpenWorld: session.openWorld,
        onOpenDashboard: openWorldPath,
      }}
    />
  );
}
