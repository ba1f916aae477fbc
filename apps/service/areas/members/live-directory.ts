import type { DirectoryEntry, DirectoryPage } from '#contracts/people/members.ts';
import { jobOf } from '#service/areas/hr/departments.ts';
import { idsInMeetings } from '#service/areas/meetings/meetings.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { activeMembers } from '#service/directory/members.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { may } from '#service/frame/route.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import type { LiveSession } from '#service/live/live-session.ts';

const PAGE_SIZE = '200';

/** Every member, where in the company's offices they are, and who is in a meeting. */
export function directoryPage(caller: MemberContext, query: Record<string, string>): DirectoryPage {
  const sessions = liveChannelOf(caller).sessions(caller.organizationId);
  const stays = new Map(sessions.map((session) => [session.state.actorId, session]));
  const seesPresence = may(caller, 'world.presence.read');
  const inMeetings = idsInMeetings(caller);
  const page = pageOf(activeMembers(caller), { limit: PAGE_SIZE, ...query });
  const items = page.items.map(({ accountId: id }): DirectoryEntry => {
    const person = { id, name: accountsIn(caller).get(id).name, ...jobOf(caller, id) };
    if (!seesPresence) return { ...person, status: 'private' };
    const presence = presenceOf(stays.get(id));
    return { ...person, ...presence, status: inMeetings.has(id) ? 'meeting' : presence.status };
  });
  return { ...page, items };
}

function presenceOf(session: LiveSession | undefined): Omit<DirectoryEntry, 'id' | 'name'> {
  if (!session) return { status: 'offline' };
  const { status, roomId } = session.state;
  const room = session.room.layout.document.rooms.find(({ id }) => id === roomId);
  return { status, location: room && { room: room.name, roomAr: room.nameAr } };
}
