/*
 * Offers the link for colleagues and, to those who may invite, links for guests. A guest link is
 * made on request from the token in the answer and lives in the state of this component alone.
 * Withdrawing acts on the meeting's links as a whole and clears the one on screen.
 */
import { UserPlus } from 'lucide-react';
import { useState } from 'react';
import { meetingApi } from '#communications/meetings/meeting-api.ts';
import { guestLinkFor } from '#communications/meetings/meeting-links.ts';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { meetingLinkFor } from '#communications/messenger/messenger-links.ts';
import type { MeetingDetail } from '#contracts/communications/meetings.ts';
import { CopyLinkBox } from '#core/kit/copying/copy-link-box.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';

export function InviteLinks({ org, meeting }: { org: string; meeting: MeetingDetail }) {
  const text = useMeetingText();
  const { api, action, may } = usePanel();
  // An empty string means that there is no link to show. Unmounting loses the link, and inviting
  // again replaces it with a new one.
  const [guestLink, setGuestLink] = useState('');
  const invite = () =>
    action.run(() => meetingApi(org).inviteGuest(meeting.id), {
      // Runs when the request is done, so a failed invitation leaves an earlier link in place.
      onDone: ({ token }) => setGuestLink(guestLinkFor(token)),
    });
  const withdraw = () =>
    action.run(() => api.act(meeting.id, { action: 'withdraw_links' }), {
      // Without this the box would go on offering a link that was just withdrawn.
      onDone: () => setGuestLink(''),
    });
  // A missing count is taken as 0, which hides the button for withdrawing.
  const { unusedLinks = 0 } = meeting;
  return (
    <section className="meeting-group meeting-stack" data-tight>
      <h3>{text('cmColleagueLink')}</h3>
      <CopyLinkBox link={meetingLinkFor(org, meeting.id)} />
      {may.inviteGuests && (
        <SecondaryButton icon={<UserPlus />} disabled={action.busy} onClick={invite}>
          {text('cmInviteGuest')}
        </SecondaryButton>
      )}
      {guestLink && <CopyLinkBox link={guestLink} note={text('cmGuestLinkNote')} />}
      {unusedLinks > 0 && (
        <Button variant="tertiary" disabled={action.busy} onClick={withdraw}>
          {text('cmWithdrawLinks', { count: unusedLinks })}
        </Button>
      )}
    </section>
  );
}
