/*
 * Shows a meeting to someone who is not in its room. The loaded detail comes from the panel
 * context, and closedBecause decides the upper part: a reason gives the closed notice, no reason
 * gives the form to join. Below it stand the subject and the people. The last part depends on
 * whether the meeting is over: before that come invitations and cancelling, afterwards files and
 * recordings, both only for members of the organization who take part.
 */
import { Phone } from 'lucide-react';
import { useEffect } from 'react';
import {
  bookingsIn,
  type ClosedReason,
  closedBecause,
  isTakingPart,
  otherInCall,
  peopleIn,
} from '#communications/meetings/meeting-rules.ts';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { MeetingCaptures } from '#communications/meetings/recordings/recording-controls.tsx';
import { InviteLinks } from '#communications/meetings/room/invite-links.tsx';
import { MeetingFiles } from '#communications/meetings/room/meeting-files.tsx';
import { showMeeting } from '#communications/meetings/session/meeting-session.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { isOver, type MeetingDetail } from '#contracts/communications/meetings.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { OverlayLoading } from '#core/kit/overlay/states.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import {
  requestCallInPanel,
  communicationsPanelStore as store,
} from '#world/state/communications-panel-store.ts';
import { JoinForm } from './join-form.tsx';
import { useClosedText } from './use-closed-text.ts';

/** One meeting from outside: before it, in its waiting room, and after it. */
export function MeetingLobby({ id }: { id: string }) {
  const text = useMeetingText();
  const { data: meeting, failure } = usePanel().detail;
  // A loaded meeting is shown even if a later refresh failed. With neither data nor a failure it
  // is still loading; with a failure alone nothing is drawn here.
  if (!meeting) return failure ? null : <OverlayLoading label={text('cmLoading')} />;
  // Being closed and being over are asked separately. A meeting can be closed to this person for
  // some other reason than its end, and the part for a meeting still to come is then considered
  // below the notice.
  const reason = closedBecause(meeting);
  return (
    <div className="communications-body">
      <Heading meeting={meeting} />
      {reason ? (
        <Closed meeting={meeting} reason={reason} />
      ) : (
        <JoinForm id={id} meeting={meeting} />
      )}
      <Subject meeting={meeting} />
      {isOver(meeting) ? <Aftermath meeting={meeting} /> : <Preparation meeting={meeting} />}
    </div>
  );
}

function Heading({ meeting: { title, type, startsAt, hostName } }: { meeting: MeetingDetail }) {
  const language = useLanguage();
  const text = useMeetingText();
  return (
    <div className="meeting-heading">
      <h3>
        <bdi>{title}</bdi>
      </h3>
      <p className="vk-lead">
        {formatDateTime(startsAt, language)}
        {hostName && type !== 'direct_call' && ` · ${text('cmHostedBy', { name: hostName })}`}
      </p>
    </div>
  );
}

/**
 * The effect has only a cleanup, which runs when this notice goes away. It reads the store at that
 * moment and not the value from the first render: if the panel has been closed, the chosen meeting
 * is forgotten; if it is still open, the choice is left alone, as the user may just have picked
 * another meeting.
 */
function Closed(props: { meeting: MeetingDetail; reason: ClosedReason }) {
  const { meeting, reason } = props;
  const closedText = useClosedText();
  const text = useMeetingText();
  const { org } = usePanel();
  // Whoever opens the panel again looks for what is on now.
  useEffect(() => () => void (store.getState().open || showMeeting(null)), []);
  return (
    <>
      <div role="status">
        <Callout>
          {closedText(reason)}
          {!org && reason !== 'ended' && ` ${text('cmHintGuest')}`}
        </Callout>
      </div>
      <CallAgain meeting={meeting} />
    </>
  );
}

function CallAgain({ meeting }: { meeting: MeetingDetail }) {
  const text = useMeetingText();
  const { userId, holds, statusNotice } = usePanel();
  // Without another person in the call there is nobody to ring, so the button is left out, as it
  // is when the right is missing or calls are unavailable.
  const other = otherInCall(meeting, userId);
  const canCall = holds('communications.call.create') && !statusNotice?.callsUnavailable;
  if (!other || !canCall) return null;
  return (
    <PrimaryButton size="lg" icon={<Phone />} onClick={() => requestCallInPanel(other)}>
      {text('cmCallAgain')}
    </PrimaryButton>
  );
}

/**
 * Each part appears only if it has content. Direct calls list no people. The note that someone is
 * waiting is dropped once the meeting is over, since nobody can be let in any more.
 */
function Subject({ meeting }: { meeting: MeetingDetail }) {
  const text = useMeetingText();
  const { description, agenda, type } = meeting;
  const people = peopleIn(meeting, []);
  return (
    <>
      {description && (
        <p className="meeting-prose" dir="auto">
          {description}
        </p>
      )}
      {agenda && (
        <section className="meeting-group">
          <h3>{text('cmAgenda')}</h3>
          <p className="meeting-prose" dir="auto">
            {agenda}
          </p>
        </section>
      )}
      {type !== 'direct_call' && people.length > 0 && (
        <section className="meeting-group">
          <h3>{text('cmTabPeople')}</h3>
          <ul className="meeting-names">
            {people.map(({ id, name, present, admission }) => (
              <li key={id}>
                <Chip tone={present ? 'success' : 'muted'} dot={present}>
                  <bdi>{name}</bdi>
                  {admission === 'waiting' && !isOver(meeting) && ` · ${text('cmAdmWaiting')}`}
                </Chip>
              </li>
            ))}
          </ul>
        </section>
      )}
    </>
  );
}

/**
 * The check for who may see this comes after the hooks, which must run on each render. Cancelling
 * is offered only to moderators and only while the meeting is scheduled. It sends the action 'end'
 * after the question has been confirmed. The dialog has to be rendered here, or the question would
 * never appear.
 */
function Preparation({ meeting }: { meeting: MeetingDetail }) {
  const text = useMeetingText();
  const { org, act, may } = usePanel();
  const { ask, dialog } = useConfirm();
  if (!org || meeting.type === 'direct_call' || !isTakingPart(meeting)) return null;
  // The count picks the wording of the question: with 3 bookings the lead names them, with 0 the
  // plain lead is used.
  const bookings = bookingsIn(meeting);
  const question = {
    title: text('cmCancelQuestion'),
    lead: bookings ? text('cmCancelBookedLead', { bookings }) : text('cmCancelLead'),
    confirm: text('cmCancelMeeting'),
    cancel: text('cmKeep'),
    danger: true,
  };
  return (
    <>
      <InviteLinks org={org} meeting={meeting} />
      {may.moderate && meeting.status === 'scheduled' && (
        <Button variant="danger" onClick={() => ask(question, () => act({ action: 'end' }))}>
          {text('cmCancelMeeting')}
        </Button>
      )}
      {dialog}
    </>
  );
}

function Aftermath({ meeting }: { meeting: MeetingDetail }) {
  const text = useMeetingText();
  const { org } = usePanel();
  // A meeting without a call status counts as having ended normally, so its status alone decides.
  // A cancelled meeting, or a call with any call status other than 'ended', never took place and
  // so shows neither files nor recordings.
  const tookPlace = meeting.status === 'ended' && (meeting.callStatus ?? 'ended') === 'ended';
  if (!org || !tookPlace || !isTakingPart(meeting)) return null;
  return (
    <>
      <section className="meeting-group">
        <h3>{text('files')}</h3>
        <MeetingFiles meeting={meeting} />
      </section>
      <MeetingCaptures org={org} meeting={meeting} />
    </>
  );
}
