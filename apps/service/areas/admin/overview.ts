/*
 * Gathers the administration's front page for one caller out of what many other areas count or
 * list. Presence comes first, from meetings, live sessions and chat, and is then looked up for
 * each active member. What needs attention depends on the caller's rights, and the day's meetings
 * on the company's time zone. Everything is worked out anew on each call, so nothing here has to
 * be kept up to date.
 */
import type { AdminOverview, AttentionPoint } from '#contracts/company/admin.ts';
import type { InvitationStatus } from '#contracts/people/members.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { countStoppedDestinations } from '#service/areas/channels/destinations.ts';
import { chatPresenceOf, noteSeen } from '#service/areas/chat/chat-presence.ts';
import { domainsOf } from '#service/areas/companies/domains.ts';
import { visitsWaiting } from '#service/areas/guests/visit-list.ts';
import { countWaitingApprovals } from '#service/areas/hr/approvals-inbox.ts';
import { meetingsFor } from '#service/areas/meetings/meeting-views.ts';
import { idsInMeetings } from '#service/areas/meetings/meetings.ts';
import { invitationsOf, statusOf } from '#service/areas/members/invitations.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import { activeMembers } from '#service/directory/members.ts';
import { hasPassed, timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { worldSummariesOf } from './office-views.ts';

export function overviewFor(caller: MemberContext): AdminOverview {
  const memberIds = activeMembers(caller).map(({ accountId }) => accountId);
  const inMeetings = idsInMeetings(caller);
  const sessions = liveChannelOf(caller).sessions(caller.organizationId);
  // A set, so that two sessions of the same person count once. The numbers below are taken by
  // filtering memberIds, so a session of somebody who is no active member adds nothing to them.
  const inOffice = new Set(sessions.map(({ participant }) => participant.actorId));
  noteSeen(caller); // or a page that has just opened would not count its own reader
  // As People shows it: also those at work elsewhere.
  const isOnline = (id: string) =>
    inMeetings.has(id) || inOffice.has(id) || chatPresenceOf(caller, id) !== 'offline';
  return {
    team: { members: memberIds.length, invited: countInvitations(caller, 'pending') },
    now: {
      guestsWaiting: visitsWaiting(caller).length,
      online: memberIds.filter(isOnline).length,
      inMeetings: memberIds.filter((id) => inMeetings.has(id)).length,
      presenceSource: 'live',
    },
    attention: attentionFor(caller),
    today: { pendingApprovals: countWaitingApprovals(caller), upcomingMeetings: restOfDay(caller) },
    workspace: { worlds: worldSummariesOf(caller) },
  };
}

/**
 * Removed invitations count under no status, so neither the team's pending number nor the expired
 * one among the attention points includes them.
 */
function countInvitations(caller: MemberContext, status: InvitationStatus): number {
  const invitations = invitationsOf(caller).all();
  return invitations.filter((one) => !one.isRemoved && statusOf(caller, one) === status).length;
}

/** Only what leads to a page that the caller may open. */
function attentionFor(caller: MemberContext): AttentionPoint[] {
  const points: AttentionPoint[] = [];
  // Has no count and needs no right, so every caller of a company without an office is told.
  if (worldsOf(caller).count() === 0) {
    points.push({ code: 'noOffice', severity: 'critical', link: 'workspace/worlds' });
  }
  if (may(caller, 'integrations.admin')) {
    // May well be 0. The point is added all the same, since the filter at the end drops it.
    const count = countStoppedDestinations(caller);
    points.push({ code: 'channelsStopped', severity: 'critical', count, link: 'integrations' });
  }
  if (may(caller, 'people.admin')) {
    const expired = countInvitations(caller, 'expired');
    const unverified = domainsOf(caller).filter(({ status }) => status !== 'active').length;
    points.push(
      {
        code: 'invitationsExpired',
        severity: 'warning',
        count: expired,
        // Outside the administration, whose own list cannot renew them.
        link: '../people?tab=invitations',
      },
      {
        code: 'domainsUnverified',
        severity: 'warning',
        count: unverified,
        link: 'company/domains',
      },
    );
  }
  // Only a count of exactly 0 drops a point. With 2 expired invitations and 0 unverified domains,
  // the first stays and the second goes; noOffice has an undefined count and stays.
  return points.filter(({ count }) => count !== 0);
}

/** Of the meetings that the caller may know of, those under way or still to come today. */
function restOfDay(caller: MemberContext): AdminOverview['today']['upcomingMeetings'] {
  // Days are compared in the company's zone, not in UTC: in a zone three hours ahead, a meeting at
  // 22:30 UTC starts at 01:30 and belongs to the next day.
  const dayOf = (time: string) => dayInZone(time, caller.company.timezone);
  const today = dayOf(timestamp(caller.clock));
  return meetingsFor(caller)
    .filter(({ status, startsAt, endsAt }) => {
      // These pass whatever their day, so a meeting that began yesterday evening and is still
      // running is listed.
      if (status === 'active' || status === 'waiting') return true;
      if (status !== 'scheduled' || !startsAt) return false;
      // A meeting from 09:00 to 10:00 stays listed until 10:00 has passed. Without an end its
      // start decides, and it goes once 09:00 has passed.
      return dayOf(startsAt) === today && !hasPassed(caller.clock, endsAt ?? startsAt);
    })
    .map(({ id, title, titleWithheld, type, startsAt, status }) => ({
      id,
      title,
      titleWithheld,
      type,
      startsAt,
      status,
    }))
    .sort((one, other) => (one.startsAt ?? '').localeCompare(other.startsAt ?? ''));
}
