/*
 * Shows who is in a meeting, who waits at the door and who is away, with the actions a moderator
 * has on each person. The people come from the meeting's details joined with the peers of the live
 * connection, and the peers decide who counts as present. Each action is sent through the panel's
 * act with the participant's id; removing someone asks first. Direct calls show the people alone,
 * without menus, links or host controls.
 */
import { MicOff } from 'lucide-react';
import { type PersonInMeeting, peopleIn } from '#communications/meetings/meeting-rules.ts';
import { type MeetingTextKey, useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { communicationsLabel } from '#communications/notices/labels.ts';
import type { MeetingAction } from '#contracts/communications/meeting-calls.ts';
import type { MeetingDetail } from '#contracts/communications/meetings.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useMarksOfNamesakes } from '#core/kit/forms/use-namesakes.ts';
import { OverflowMenu } from '#core/kit/menus/menu.tsx';
import { OverlayAvatar } from '#core/kit/overlay/avatar.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { InviteLinks } from './invite-links.tsx';
import { HostControls } from './lock-and-end-meeting.tsx';

/**
 * The meeting actions that name a participant. Taken from the contract, so the table of texts
 * below fails to compile if such an action is added there without a label.
 */
type PersonAction = Extract<MeetingAction, { participantId: string }>['action'];

const ACTION_TEXTS: Record<PersonAction, MeetingTextKey> = {
  admit: 'cmAdmit',
  deny: 'cmDeny',
  mute: 'cmMute',
  allow_microphone: 'cmAllowMicrophone',
  promote: 'cmPromote',
  demote: 'cmDemote',
  remove: 'cmRemove',
};

export function MeetingPeople({ meeting }: { meeting: MeetingDetail }) {
  const text = useMeetingText();
  const { org, may } = usePanel();
  const peers = communicationsPanelStore((state) => state.peers);
  const isCall = meeting.type === 'direct_call';
  const everybody = peopleIn(meeting, peers);
  // Gets all names at once, since a mark is needed where two people share one.
  const markOf = useMarksOfNamesakes(everybody.map(({ name }) => name));
  // Waiting is tested first, so someone at the door is not counted among the absent. After that
  // presence alone decides: a person who was denied or removed and has no peer falls under away.
  const groupOf = ({ id, admission }: PersonInMeeting) => {
    if (admission === 'waiting') return text('cmAdmWaiting');
    return text(peers.some(({ identity }) => identity === id) ? 'cmGroupHere' : 'cmGroupAway');
  };
  // The groups are told apart by their translated titles, which also serve as keys. The three
  // texts must therefore differ in each language, or a person would appear in two groups.
  return (
    <>
      {[text('cmAdmWaiting'), text('cmGroupHere'), text('cmGroupAway')].map((title) => {
        // Keeps the order of peopleIn within a group; a group without people gets no heading.
        const people = everybody.filter((person) => groupOf(person) === title);
        return (
          people.length > 0 && (
            <section key={title} className="meeting-group">
              <h3>{title}</h3>
              <ul>
                {people.map((person) => (
                  <Person
                    key={person.id}
                    person={person}
                    mark={markOf(person.id, person.name)}
                    isLed={may.moderate && !isCall}
                  />
                ))}
              </ul>
            </section>
          )
        );
      })}
      {org && !isCall && <InviteLinks org={org} meeting={meeting} />}
      {may.moderate && !isCall && <HostControls meeting={meeting} />}
    </>
  );
}

/**
 * Exported because the room's notices show the same two buttons when somebody knocks.
 */
export function DoorButtons({ participantId }: { participantId: string }) {
  const text = useMeetingText();
  const { act } = usePanel();
  return (
    <>
      <PrimaryButton size="sm" onClick={() => act({ action: 'admit', participantId })}>
        {text('cmAdmit')}
      </PrimaryButton>
      <SecondaryButton size="sm" onClick={() => act({ action: 'deny', participantId })}>
        {text('cmDeny')}
      </SecondaryButton>
    </>
  );
}

interface PersonProps {
  person: PersonInMeeting;
  /** Tells them from another of the same name. */
  mark: string | undefined;
  /**
   * True when the reader moderates and this is no direct call. It allows the menu but does not
   * decide on it alone.
   */
  isLed: boolean;
}

function Person({ person, mark, isLed }: PersonProps) {
  const language = useLanguage();
  const text = useMeetingText();
  // A person without an admission is treated as admitted.
  const { id, name, role, admission = 'admitted' } = person;
  // Undefined for someone who is not connected. The muted microphone sign then stays away, as
  // nothing is known about their microphone.
  const peer = communicationsPanelStore(({ peers }) => peers.find((one) => one.identity === id));
  const isWaiting = admission === 'waiting';
  // Being admitted is the normal case and waiting is told by the group's title, so neither is
  // written out. A co-host who is the reader gets the role and then the word for oneself, joined
  // by a dot.
  const facts = [
    mark && isolateText(mark),
    communicationsLabel('role', role, language),
    peer?.local && text('chatYou'),
    !isWaiting && admission !== 'admitted' && communicationsLabel('admission', admission, language),
  ];
  // The menu is left out for people at the door, who have their own buttons, for the host, and for
  // the reader's own row.
  return (
    <li className="meeting-row">
      <OverlayAvatar name={name} seed={id} />
      <span className="meeting-row-text">
        <bdi>{name}</bdi>
        <small>{facts.filter(Boolean).join(' · ')}</small>
      </span>
      {peer && !peer.microphone && <MicOff role="img" aria-label={text('cmMicOff')} />}
      {isWaiting && <DoorButtons participantId={id} />}
      {isLed && !isWaiting && role !== 'host' && !peer?.local && <PersonMenu person={person} />}
    </li>
  );
}

function PersonMenu({ person }: { person: PersonInMeeting }) {
  const text = useMeetingText();
  const { act } = usePanel();
  const { ask, dialog } = useConfirm();
  const { id: participantId, name } = person;
  // Wording of the question that stands between the menu and the removal.
  const removal = {
    title: text('cmRemoveQuestion', { name }),
    lead: text('cmRemoveLead'),
    confirm: text('remove'),
    danger: true,
  };
  // Each item sends its action as it is chosen. Removing keeps the same send but hands it to the
  // dialog, which runs it after a yes.
  const items = actionsFor(person).map((action) => {
    const send = () => act({ action, participantId });
    const item = { key: action, label: text(ACTION_TEXTS[action]), onSelect: send };
    if (action !== 'remove') return item;
    return { ...item, tone: 'danger' as const, onSelect: () => ask(removal, send) };
  });
  return (
    <>
      <OverflowMenu label={text('cmActionsFor', { name })} items={items} />
      {dialog}
    </>
  );
}

/**
 * The order of the result is the order in the menu.
 */
function actionsFor({ role, admission, muted }: PersonInMeeting): PersonAction[] {
  // Somebody turned away or removed can just be let in again; muting or promoting them would have
  // no effect on the meeting.
  if (admission === 'denied' || admission === 'removed') return ['admit'];
  // Guests hold no rank that could change. A co-host can be demoted, and others can be promoted.
  const rank: PersonAction[] = role === 'guest' ? [] : [role === 'co_host' ? 'demote' : 'promote'];
  // A muted co-host gets allow_microphone, demote, remove; a guest who is not muted gets mute,
  // remove.
  return [muted ? 'allow_microphone' : 'mute', ...rank, 'remove'];
}
