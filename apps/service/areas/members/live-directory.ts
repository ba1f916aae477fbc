/*
 * Builds one page of the company's active members with job, presence and place. Live sessions and
 * meetings are read once for the whole page, then each person is matched against them by account
 * id. Somebody with a live session gets status and room from it; for others the chat's presence
 * decides.
 */
import type { PresenceStatus } from '#contracts/office/live.ts';
import type { DirectoryEntry, DirectoryPage } from '#contracts/people/members.ts';
import { chatPresenceOf, noteSeen } from '#service/areas/chat/chat-presence.ts';
import { jobOf } from '#service/areas/hr/departments.ts';
import { idsInMeetings } from '#service/areas/meetings/meetings.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { activeMembers } from '#service/directory/members.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { may } from '#service/frame/route.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import type { LiveSession } from '#service/live/live-session.ts';

/**
 * A string, because it stands in for a query value: a limit in the query is spread after it and
 * wins.
 */
const PAGE_SIZE = '200';

/** Every member, where in the company's offices they are, who is in a meeting, or at work elsewhere. */
export function directoryPage(caller: MemberContext, query: Record<string, string>): DirectoryPage {
  const sessions = liveChannelOf(caller).sessions(caller.organizationId);
  // Keyed by account id, so if one person has several sessions, the last in the list counts.
  const stays = new Map(sessions.map((session) => [session.state.actorId, session]));
  const seesPresence = may(caller, 'world.presence.read');
  const inMeetings = idsInMeetings(caller);
  const page = pageOf(activeMembers(caller), { limit: PAGE_SIZE, ...query });
  noteSeen(caller); // or a page that has just opened would call its own reader offline
  const items = page.items.map(({ accountId: id }): DirectoryEntry => {
    const person = { id, name: accountsIn(caller).get(id).name, ...jobOf(caller, id) };
    // Without the right to read presence, everybody appears as 'private' and no location is sent.
    if (!seesPresence) return { ...person, status: 'private' };
    const stay = stays.get(id);
    const presence = stay ? presenceIn(stay) : { status: presenceElsewhere(caller, id) };
    // A meeting overrides the status but not the location: somebody sitting in a room during a
    // meeting shows 'meeting' and still that room's name.
    return { ...person, ...presence, status: inMeetings.has(id) ? 'meeting' : presence.status };
  });
  return { ...page, items };
}

function presenceIn({ state, room }: LiveSession): Pick<DirectoryEntry, 'status' | 'location'> {
  // When no room in the layout has the session's roomId, the location stays undefined and only the
  // status is given.
  const place = room.layout.document.rooms.find(({ id }) => id === state.roomId);
  return { status: state.status, location: place && { room: place.name, roomAr: place.nameAr } };
}

/** As the chat tells it: nobody is offline here and online there. */
function presenceElsewhere(company: CompanyContext, id: string): PresenceStatus | 'offline' {
  const presence = chatPresenceOf(company, id);
  return presence === 'dnd' ? 'do_not_disturb' : presence;
}
