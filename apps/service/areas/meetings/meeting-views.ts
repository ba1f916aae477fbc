/*
 * Turns stored meetings into what a given reader may see, and works out what a member may do in
 * them. meetingFor is the base: it drops the seats and withholds texts according to the reader's
 * standing, and the functions for lists, titles and details build on it. detailFor takes the
 * rights as an argument, in the form that allowedTo returns, and uses them to choose which
 * participants to show.
 */
import { GUEST_PREFIX, isGuestIdentity } from '#contracts/communications/media.ts';
import type { MeetingFilter } from '#contracts/communications/meeting-calls.ts';
import type {
  Meeting,
  MeetingDetail,
  MeetingParticipant,
  MeetingRights,
} from '#contracts/communications/meetings.ts';
import { WITHHELD_TITLE } from '#rules/communications/withheld-title.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { meetingPolicyOf } from './meeting-policy.ts';
import {
  isUnusedLink,
  isWelcome,
  mayFollow,
  meetingsOf,
  type Seat,
  type StoredMeeting,
  seatOf,
} from './meetings.ts';
import { mayModerate } from './who-may-moderate.ts';

const CURRENT_STATUSES = ['active', 'waiting', 'scheduled', 'draft'] as const;

/** Colleagues at the door learn whom to ask, and guests also what they were asked to. */
export function meetingFor(
  company: CompanyContext,
  stored: StoredMeeting,
  readerId: string,
): Meeting {
  const { hostId, seats, locked: _, ...meeting } = stored;
  const seat = seatOf(stored, readerId);
  // A guest who was asked reads the title even before being let in, while a colleague who may not
  // follow the meeting gets a neutral text in the company's language.
  const isAskedGuest = isGuestIdentity(readerId) && !seat?.isUnasked;
  const isNamed = mayFollow(stored, readerId) || isAskedGuest;
  const { locale } = companiesIn(company).get(company.organizationId);
  const title = isNamed ? meeting.title : WITHHELD_TITLE.text(locale, 'privateMeeting');
  // A call is titled with the other side's name, so the caller and the person called each read a
  // different title for the same record.
  const other = meeting.type === 'direct_call' && seats.find(({ id }) => id !== readerId);
  // Order matters, as later entries override the stored ones. A guest who may follow the meeting
  // keeps its description and agenda but loses invitees and links; a reader who may not follow it
  // loses all four.
  return {
    ...meeting,
    ...(!mayFollow(stored, readerId) && { description: '', agenda: '', invitees: [], links: [] }),
    ...(isGuestIdentity(readerId) && { invitees: [], links: [] }),
    title: other ? other.name : title,
    ...(!isNamed && !other && { titleWithheld: true as const }),
    hostName: seatOf(stored, hostId)?.name ?? '',
    self: seat ? { role: seat.role, admission: seat.admission, name: seat.name } : null,
  };
}

export function meetingTitleFor(caller: MemberContext, id: string): string | undefined {
  const meeting = meetingsOf(caller).find(id);
  // A meeting that does not exist and one the caller may not follow both give undefined.
  const isShown = meeting && mayFollow(meeting, caller.account.id);
  return isShown ? meetingFor(caller, meeting, caller.account.id).title : undefined;
}

export function meetingsFor(
  caller: MemberContext,
  { callStatus, current }: MeetingFilter = {},
): Meeting[] {
  // Each current status gets a query of its own; without the current filter, a single query runs
  // with the status left open.
  const statuses = current ? CURRENT_STATUSES : [undefined];
  return statuses
    .flatMap((status) => meetingsOf(caller).where({ status, callStatus }))
    .filter((meeting) => isListedFor(caller, meeting))
    .map((meeting) => meetingFor(caller, meeting, caller.account.id));
}

export function detailFor(
  company: CompanyContext,
  meeting: StoredMeeting,
  readerId: string,
  allowed: MeetingRights,
): MeetingDetail {
  // Whoever may not follow the meeting gets an empty list of participants and, as a result, a
  // count of 0 unused links.
  const seats = mayFollow(meeting, readerId) ? meeting.seats : [];
  // Who else was asked to come is none of a guest's business.
  const isShown = (seat: Seat) =>
    isGuestIdentity(readerId) ? seat.present : allowed.admit || isWelcome(seat);
  // A link that nobody has used holds a seat as well. Such seats are kept out of the participants
  // and only counted, for moderators.
  const shown = seats.filter((seat) => !isUnusedLink(seat) && isShown(seat));
  return {
    ...meetingFor(company, meeting, readerId),
    locked: meeting.locked,
    participants: shown.map(participantOf),
    unusedLinks: allowed.moderate ? seats.filter(isUnusedLink).length : 0,
    may: allowed,
  };
}

export function allowedTo(caller: MemberContext, meeting: StoredMeeting): MeetingRights {
  const moderate = mayModerate(caller, meeting);
  const seat = seatOf(meeting, caller.account.id);
  // A seat in a direct call gives nobody the right to admit or invite others.
  const isInside = isWelcome(seat) && meeting.type !== 'direct_call';
  const takesGuests = meetingPolicyOf(caller).externalGuests;
  // A moderator may admit without a further right, but inviting guests takes a welcome seat, the
  // policy and the permission, for moderators too. Upload follows the same presence that shareFile
  // demands.
  return {
    moderate,
    admit: moderate || (isInside && may(caller, 'communications.guest.admit')),
    inviteGuests: isInside && takesGuests && may(caller, 'communications.guest.invite'),
    upload: seat?.present ?? false,
  };
}

function isListedFor(caller: MemberContext, meeting: StoredMeeting): boolean {
  // Following is enough for any meeting; the rule below adds only active ones held in an office
  // room, and never a direct call.
  if (mayFollow(meeting, caller.account.id)) return true;
  // Whoever walks into its room can ask to be let in.
  const isHeldInOffice = meeting.status === 'active' && Boolean(meeting.roomId);
  return isHeldInOffice && meeting.type !== 'direct_call';
}

export function participantOf(seat: Seat): MeetingParticipant {
  const { id, name, role, admission, present, muted } = seat;
  // Guest ids carry a prefix. actorId goes without it, while id keeps it and so still matches the
  // seat.
  const actorId = isGuestIdentity(id) ? id.slice(GUEST_PREFIX.length) : id;
  return { id, actorId, name, role, admission, present, muted };
}
