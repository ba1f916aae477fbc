/*
 * Lists who is in the office, first the viewer and then each player in the live store. The
 * viewer's row is built from the session, the others from player records and the marks worked out
 * for all of them together. A row can offer to walk over to the person and, for a guest, to write
 * a message. Either action closes the dialog.
 */
import { Footprints, MessageCircle } from 'lucide-react';
import type { PlayerState } from '#contracts/office/live.ts';
import { OverlayAvatar } from '#core/kit/overlay/avatar.tsx';
import { Badge } from '#core/kit/overlay/badge.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { personActions } from '#world/company/person-actions.ts';
import { WorldDialog } from '#world/dialog.tsx';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { closeModal } from '#world/page/navigation/destinations.ts';
import { Overlay } from '#world/page/overlays/overlays.tsx';
import { useMarksOfPlayers } from '#world/page/use-marks-of-players.ts';
import { useWorldClient, useWorldSession } from '#world/state/world-contexts.ts';
import { PEOPLE_TEXTS } from './people-texts.ts';

export function PeopleList() {
  const text = useTexts(PEOPLE_TEXTS);
  const isDemo = useWorldSession().mode === 'demo';
  // Object.values stands outside the selector because it makes a new array each time, which as a
  // selected value would look like a change on every check.
  const players = Object.values(useLiveStore((live) => live.players));
  const markOf = useMarksOfPlayers(players);
  return (
    <WorldDialog
      title={text('people')}
      subtitle={text(isDemo ? 'demoPeopleLead' : 'guestPeopleLead')}
      onClose={closeModal}
    >
      <ul>
        <OwnRow />
        {players.map((player) => (
          <PersonRow key={player.sessionId} player={player} mark={markOf(player)} />
        ))}
      </ul>
      {isDemo && <p className="vk-note">{text('demoPeopleNote')}</p>}
    </WorldDialog>
  );
}

function OwnRow() {
  const text = useTexts(PEOPLE_TEXTS);
  const { mode, displayName } = useWorldSession();
  // Undefined while there is no live session. The row is drawn all the same, with the name from
  // the session.
  const actorId = useLiveStore(({ session }) => session?.actorId);
  // The session's mode picks one of these labels, so each mode needs an entry here.
  const role = { guest: text('guestLabel'), member: text('memberLabel'), demo: text('demoLabel') }[
    mode
  ];
  return (
    <li className="velkari-row">
      <OverlayAvatar name={displayName} seed={actorId} />
      <p>
        <b>
          <bdi>{displayName}</bdi>
        </b>
        <Badge accent>{text('you')}</Badge>
        <small className="vk-note">{role}</small>
      </p>
    </li>
  );
}

/**
 * A mark takes the place of the role. With mark undefined, actorType guest gives the guest label
 * and every other type the member label. The message button is for guest sessions only, and only
 * where personActions allows it.
 */
function PersonRow({ player, mark }: { player: PlayerState; mark: string | undefined }) {
  const { t } = useHudText();
  const engine = useWorldClient();
  const session = useWorldSession();
  // Reduced to a boolean inside the selector, so this hook redraws the row when a session starts
  // or ends, not when something within it changes. Without a session there is no button to walk
  // over.
  const isLive = useLiveStore((live) => live.session !== null);
  const { actorId, actorType, name, status, position, floorId } = player;

  // Heads for the position and floor this row was last drawn with. The dialog has to close as
  // well, because nobody can walk while a modal is set.
  function goTo() {
    engine.goTo(position, floorId);
    closeModal();
  }

  return (
    <li className="velkari-row">
      <OverlayAvatar name={name} status={status} seed={actorId} />
      <p>
        <b>
          <bdi>{name}</bdi>
        </b>
        <small className="vk-note">
          {mark ?? t(actorType === 'guest' ? 'guestLabel' : 'memberLabel')}
        </small>
      </p>
      {session.mode === 'guest' && personActions(session, player).message && (
        <Overlay
          name="visitChatButton"
          props={{
            actorId,
            className: 'vk-btn vk-btn-secondary vk-btn-sm',
            onOpen: closeModal,
            children: (
              <>
                <MessageCircle />
                {t('messagePerson')}
              </>
            ),
          }}
        />
      )}
      {isLive && (
        <SecondaryButton size="sm" icon={<Footprints />} onClick={goTo}>
          {t('goToPerson')}
        </SecondaryButton>
      )}
    </li>
  );
}
