import { isOver } from '#contracts/communications/meetings.ts';
import { notify, tellNews, withdrawNews } from '#service/areas/notifications/notifications.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { findMember } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { mediaRoomOf, meetingsOf, type Seat, type StoredMeeting } from './meetings.ts';
import { isHostIn } from './who-may-moderate.ts';

const KNOCK = 'visit_requested';

/** Pages load it again, and whoever is no longer present is shown out of its room. */
export function saveAndTell(company: CompanyContext, meeting: StoredMeeting): StoredMeeting {
  meetingsOf(company).save(meeting);
  withdrawNews(company, linkTo(meeting), ({ kind, actor_user_id }) => {
    if (kind === 'call_incoming') return meeting.callStatus !== 'ringing';
    const isAtDoor = ({ id, admission }: Seat) => id === actor_user_id && admission === 'waiting';
    return kind === KNOCK && (isOver(meeting) || !meeting.seats.some(isAtDoor));
  });
  // Those present hear of it in the room, but an answered call still rings on their other devices.
  const told = meeting.seats
    .filter(({ id, present }) => !present || id === meeting.recipientId)
    .map(({ id }) => id);
  tellNews(company, told);
  company.store.afterCommit(() => {
    const room = mediaRoomOf(company, meeting.id);
    room?.invalidate();
    room?.review();
  });
  return meeting;
}

/** In the host's name, also when a time-out is the cause. */
export function tellInvitees(company: CompanyContext, meeting: StoredMeeting, kind: string): void {
  const account = accountsIn(company).get(meeting.hostId);
  const members = meeting.invitees.filter((id) => findMember(company, id));
  // The caller stands beside it already.
  const call = kind === 'call_missed' ? ({ says: 'missedCall' } as const) : account.name;
  const title = meeting.type === 'direct_call' ? call : meeting.title;
  notify({ ...company, account }, members, { ...news(meeting, kind), title });
}

/** For hosts who are elsewhere. Those in the room see who asks. */
export function tellHostsOfKnock(
  company: CompanyContext,
  meeting: StoredMeeting,
  { id, name }: Seat,
): void {
  const hosts = meeting.seats.filter((seat) => isHostIn(meeting, seat.id) && !seat.present);
  const ids = hosts.map((host) => host.id);
  notify({ ...company, account: { id, name } }, ids, news(meeting, KNOCK));
}

export function news(meeting: StoredMeeting, kind: string) {
  const { title, startsAt, endsAt, status, callStatus } = meeting;
  // What begins at once was planned for no time.
  const isPlanned = !callStatus && status !== 'waiting';
  const period = startsAt && isPlanned ? { startsAt, endsAt: endsAt ?? startsAt } : undefined;
  return { kind, title, link: linkTo(meeting), period };
}

export function linkTo({ id }: StoredMeeting): string {
  return `meetings?meeting=${id}`;
}
