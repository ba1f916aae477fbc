/*
 * Shows what an office screen displays, from top to bottom: a meeting presentation or its hint,
 * the project board of the room, and a panel about the company. The board is drawn only for a
 * member session that holds projects.read and for a screen that has a room. The company panel
 * needs nothing but the world document and the screen's own properties, so it is there in every
 * case.
 */
import { useLanguage } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import type { WorldDocument, WorldEntity } from '#rules/office/world-document.ts';
import { MemberWorkspaceScope } from '#world/company/member-scope.tsx';
import { WorldDialog } from '#world/dialog.tsx';
import { entityLabel } from '#world/page/labels.ts';
import { closeModal, holds } from '#world/page/navigation/destinations.ts';
import { Overlay } from '#world/page/overlays/overlays.tsx';
import { useMemberSession } from '#world/state/world-contexts.ts';
import { MeetingPresentationView } from './meeting-presentation.tsx';
import { PEOPLE_TEXTS } from './people-texts.ts';

interface ScreenProps {
  world: WorldDocument;
  screen: WorldEntity;
}

export function ScreenDialog({ world, screen }: ScreenProps) {
  const language = useLanguage();
  const text = useTexts(PEOPLE_TEXTS);
  const session = useMemberSession();
  // May be missing. The board is then left out, while the presentation still gets the missing
  // value and decides for itself.
  const { roomId } = screen;
  return (
    <WorldDialog
      wide
      title={<bdi>{entityLabel(screen, language)}</bdi>}
      subtitle={text('screenNote')}
      onClose={closeModal}
    >
      <div className="velkari-stack">
        <MeetingPresentationView worldId={world.worldId} roomId={roomId} />
        {session && roomId && holds(session, 'projects.read') && (
          <MemberWorkspaceScope session={session}>
            <Overlay name="projectBoard" props={{ worldId: session.worldId, roomId }} />
          </MemberWorkspaceScope>
        )}
        <CompanyDisplay world={world} screen={screen} />
      </div>
    </WorldDialog>
  );
}

function CompanyDisplay({ world, screen }: ScreenProps) {
  const text = useTexts(PEOPLE_TEXTS);
  const { companyName } = world.companyTheme;
  // The values are not known to be text, so each is checked before use. A title that is missing or
  // a number such as 42 gives way to the company's name. A subtitle of that sort becomes false,
  // which leaves its paragraph empty.
  const { title, subtitle } = screen.properties;
  return (
    <div className="velkari-display">
      <p className="vk-eyebrow">
        <bdi>{companyName.toUpperCase()}</bdi>
      </p>
      <h3>
        <bdi>{(typeof title === 'string' && title) || companyName}</bdi>
      </h3>
      <p className="vk-lead">
        <bdi>{typeof subtitle === 'string' && subtitle}</bdi>
      </p>
      <dl>
        <div>
          <dt>{text('roomsLabel')}</dt>
          <dd>{world.rooms.length}</dd>
        </div>
        <div>
          <dt>{text('floorsLabel')}</dt>
          <dd>{world.floors.length}</dd>
        </div>
      </dl>
    </div>
  );
}
