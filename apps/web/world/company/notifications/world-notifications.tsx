/*
 * Draws the dialog that gathers what waits for a member: visitors who ask to enter, people who
 * knock at a room, the meeting held by the communications panel and, below them, the company's
 * notices. The first three come from shared stores, so a row goes when its entry leaves the store,
 * not when a button is pressed. Visits are decided through the API in VisitorRow, knocks through
 * the world client.
 */
import { Video } from 'lucide-react';
import type { Knock } from '#contracts/office/live.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayEmptyState } from '#core/kit/overlay/states.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { WorldDialog } from '#world/dialog.tsx';
import { roomName } from '#world/page/labels.ts';
import { closeModal, openArea } from '#world/page/navigation/destinations.ts';
import { openWorldPath } from '#world/page/navigation/open-world-path.ts';
import { useRoom } from '#world/page/office-lookups.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { useMemberSession, useWorldClient } from '#world/state/world-contexts.ts';
import { NOTICE_TEXTS } from './notice-texts.ts';
import { RowHead } from './row-head.tsx';
import { VisitorRow } from './visitors-at-door.tsx';
import { WorldNotices } from './world-notices.tsx';
import '#world/company/dialog-rows.css';

/** What asks for a member's attention in the office. */
export function WorldNotifications() {
  const text = useTexts(NOTICE_TEXTS);
  const member = useMemberSession()?.member;
  const visitors = useLiveStore(({ guestRequests }) => guestRequests);
  const knocks = useLiveStore((live) => live.knocks);
  // A meeting that the panel holds while its connection is idle does not count. In any other
  // connection state, such as while still connecting, its row is shown. The stored meeting is
  // returned as it is, because a new object made here would look like a change on every check.
  const meeting = communicationsPanelStore((panel) =>
    panel.connection === 'idle' ? null : panel.meeting,
  );
  // Stands after all hooks, since React needs the same hooks in the same order on each render,
  // with or without a member.
  if (!member) return null;

  // The company's notices are left out of this test, so the empty state can stand above a filled
  // list of them.
  const isQuiet = visitors.length === 0 && knocks.length === 0 && !meeting;
  return (
    <WorldDialog title={text('spatialNotifications')} onClose={closeModal}>
      <div className="velkari-stack">
        {isQuiet ? (
          <OverlayEmptyState title={text('noNotifications')} lead={text('noNotificationsLead')} />
        ) : (
          <ul>
            {visitors.map((visitor) => (
              <VisitorRow
                key={visitor.visitId}
                organizationId={member.organizationId}
                {...visitor}
              />
            ))}
            {knocks.map((knock) => (
              <KnockRow key={knock.knockId} {...knock} />
            ))}
            {meeting && <MeetingRow title={meeting.title} />}
          </ul>
        )}
        <WorldNotices member={member} openDashboard={openWorldPath} />
      </div>
    </WorldDialog>
  );
}

/**
 * The row keeps no state of its own. An answer goes to the engine as the knock's id with true or
 * false, and the row stays until that knock is gone from the live store.
 */
function KnockRow({ knockId, name, roomId }: Knock) {
  const language = useLanguage();
  const text = useTexts(NOTICE_TEXTS);
  const engine = useWorldClient();
  // A room that is not found is shown by its id, so the row still says which door is meant.
  const room = useRoom(roomId);
  return (
    <li className="velkari-row">
      <RowHead name={name}>
        {text('knockRequest')} · <bdi>{room ? roomName(room, language) : roomId}</bdi>
      </RowHead>
      <SecondaryButton size="sm" onClick={() => engine.decideKnock(knockId, true)}>
        {text('accept')}
      </SecondaryButton>
      <SecondaryButton size="sm" onClick={() => engine.decideKnock(knockId, false)}>
        {text('deny')}
      </SecondaryButton>
    </li>
  );
}

/**
 * Drawn only while there is a meeting, and its button leads to the meetings area without touching
 * the connection.
 */
function MeetingRow({ title }: { title: string }) {
  const text = useTexts(NOTICE_TEXTS);
  return (
    <li className="velkari-row">
      <Video />
      <p>
        <b>
          <bdi>{title}</bdi>
        </b>{' '}
        · {text('meetingsAndCalls')}
      </p>
      <SecondaryButton size="sm" onClick={() => openArea('meetings')}>
        {text('open')}
      </SecondaryButton>
    </li>
  );
}
