import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { MemberWorkspaceScope } from '#world/company/member-scope.tsx';
import { closeModal, openArea } from '#world/page/destinations.ts';
import { roomName } from '#world/page/labels.ts';
import { useRoom } from '#world/page/office-lookups.ts';
import { openWorldPath } from '#world/page/open-world-path.ts';
import { Overlay, type OverlayName } from '#world/page/overlays.tsx';
import { openCommunicationsPanel } from '#world/state/communications-panel-store.ts';
import { type MemberSession, useMemberSession } from '#world/state/world-contexts.ts';
import { modalInPlace, type WorldModal, worldUiStore } from '#world/state/world-ui-store.ts';

const MODAL_OVERLAYS = {
  character: 'character',
  'create-office': 'createOffice',
  worlds: 'worldLibrary',
  search: 'search',
  settings: 'settings',
  scratchpad: 'scratchpad',
  notifications: 'notifications',
  'work-task': 'workTask',
  'project-room': 'projectRoom',
  people: 'people',
  profile: 'people',
  screen: 'people',
  os: 'workspaceSheet',
} as const satisfies Record<WorldModal, OverlayName>;

/** The one modal that the office's store names, and the search over it. */
export function ModalSwitch() {
  const isSearchedOver = worldUiStore(({ underSearch }) => underSearch !== null);
  return (
    <>
      <ModalInPlace />
      {isSearchedOver && <Overlay onClose={closeModal} name="search" props={{}} />}
    </>
  );
}

function ModalInPlace() {
  const session = useMemberSession();
  const modal = worldUiStore(modalInPlace);
  const detail = worldUiStore(({ detailId }) => detailId);

  switch (modal) {
    case null:
      return null;
    case 'os':
      return session && <WorkspaceSheet session={session} detail={detail} />;
    case 'work-task':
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
    default:
      return (
        <Overlay
          onClose={closeModal}
          key={MODAL_OVERLAYS[modal]}
          name={MODAL_OVERLAYS[modal]}
          props={{}}
        />
      );
  }
}

function WorkspaceSheet({ session, detail }: { session: MemberSession; detail: string | null }) {
  const { t, language } = useText();
  const area = worldUiStore((ui) => ui.area);
  const room = useRoom(area === 'meetings' ? detail : null);
  const extra = room && (
    <div className="velkari-room-offer">
      <strong>{roomName(room, language)}</strong>
      <p className="vk-lead">{t('roomJoinHereLead')}</p>
      <PrimaryButton onClick={openCommunicationsPanel}>{t('roomJoinHere')}</PrimaryButton>
    </div>
  );
  return (
    <Overlay
      onClose={closeModal}
      name="workspaceSheet"
      props={{
        member: session.member,
        worldId: session.worldId,
        area,
        extra,
        onArea: openArea,
        onClose: closeModal,
        onOpenWorld: session.openWorld,
        onOpenDashboard: openWorldPath,
      }}
    />
  );
}
