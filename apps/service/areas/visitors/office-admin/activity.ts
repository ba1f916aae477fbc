/*
 * Gathers what the public office shows its staff about the present day: who is inside, how many
 * came and talked, and the latest conversations. officeActivity counts and lists from the stored
 * records, and visitorInside adds where a visitor stands by looking into the live channel. Nothing
 * is written here.
 */
import type { OfficeActivity, VisitorInside } from '#contracts/visitors/office-admin.ts';
import { visitsInside } from '#service/areas/guests/visit-list.ts';
import type { StoredVisit } from '#service/areas/guests/visits.ts';
import {
  isMuted,
  isWalkIn,
  officeConversationsOf,
  type StoredConversation,
  walkInsOf,
} from '#service/areas/visitors/office-visitors.ts';
import { companyPeriods } from '#service/directory/company-day.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';

/**
 * Shared by the list of recent conversations and the look at a single visitor: the newest thirty,
 * latest first.
 */
const LATEST = { orderBy: 'startedAt', descending: true, limit: 30 } as const;

/** Today is the company's. */
export function officeActivity(caller: MemberContext): OfficeActivity {
  // There is no upper bound: whatever began since the start of the company's day counts.
  const today = { from: companyPeriods(caller).today };
  const conversations = officeConversationsOf(caller);
  const countWith = (party: StoredConversation['with']) =>
    conversations.count({ with: party, startedAt: today });
  // Guests of meetings are left out of both the number and the list, which come from this one
  // array and so agree.
  const inside = visitsInside(caller).filter(({ kind }) => kind !== 'meeting');
  return {
    insideNow: inside.length,
    today: {
      walk_ins: walkInsOf(caller).count({ arrivedAt: today }),
      desk: countWith('member'),
      ai: countWith('ai'),
      events: countWith('event'),
    },
    visitors: inside.map((visit) => visitorInside(caller, visit)),
    recent: conversations
      .where({}, LATEST)
      .map(({ id, visitorName, targetName, mode, status }) => ({
        id,
        visitorName,
        targetName,
        mode,
        status,
      })),
  };
}

/** The live office knows rooms and floors, not zones. Somebody whose page is closed is nowhere. */
function visitorInside(caller: MemberContext, { id, displayName }: StoredVisit): VisitorInside {
  // A visit is matched to a live session by its credential. Without a session, room and floor
  // become null below.
  const place = liveChannelOf(caller)
    .sessions(caller.organizationId)
    .find(({ participant }) => participant.credentialId === id)?.state;
  const ongoing = officeConversationsOf(caller)
    .where({ visitId: id }, LATEST)
    .filter(({ status }) => status === 'active' || status === 'requested');
  // Talks with a member or with an AI both count as being at a desk. The newest one wins.
  const desk = ongoing.find((conversation) => conversation.with !== 'event');
  return {
    visitId: id,
    name: displayName,
    walkIn: isWalkIn(caller, id),
    muted: isMuted(caller, id),
    roomId: place?.roomId ?? null,
    floorId: place?.floorId ?? null,
    zoneId: null,
    desk: desk ? { name: desk.targetName } : null,
    attending: ongoing.some((conversation) => conversation.with === 'event'),
  };
}
