/*
 * Serves support sessions to agents: listing, opening, accepting and ending them. A session stores
 * only its meeting and its agent; name and status are worked out from the meeting each time by
 * `viewOf`, so there is no second status to keep in step. Accepting writes the agent into the
 * session and a co-host's seat into the meeting, while ending touches the meeting alone.
 */
import { COMMUNICATIONS_CALLS } from '#contracts/communications/communications-calls.ts';
import { isOver, type SupportSession } from '#contracts/communications/meetings.ts';
import { endMeeting } from '#service/areas/meetings/ending-meetings.ts';
import { accessDenied, demandRunning } from '#service/areas/meetings/joining.ts';
import { saveAndTell } from '#service/areas/meetings/meeting-news.ts';
import {
  meetingsOf,
  newSeat,
  type StoredMeeting,
  seatOf,
  withSeat,
} from '#service/areas/meetings/meetings.ts';
import {
  type StoredSession,
  sessionsOf,
  startSupportSession,
} from '#service/areas/meetings/support-sessions.ts';
import { isHostIn } from '#service/areas/meetings/who-may-moderate.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';

export function serveSupport({ company }: AreaHost): void {
  const serve = serving(company, COMMUNICATIONS_CALLS);
  const isAgent = requires('communications.support.manage');

  serve('GET communications/support', isAgent, (c) =>
    sessionsOf(c.var)
      .all()
      .toReversed()
      .map((session) => viewOf(c.var, session)),
  );

  serve('POST communications/support', isAgent, (c, { input }) => {
    return viewOf(c.var, startSupportSession(c.var, input).session);
  });

  serve('POST communications/support/:id/accept', isAgent, (c, { id }) => {
    // The last agent to accept is the one recorded. An earlier agent keeps the seat in the
    // meeting, since nothing here takes it away.
    const session = sessionsOf(c.var).update(id, { agentId: c.var.account.id });
    seatAsHost(c.var, meetingsOf(c.var).get(session.meetingId));
    return viewOf(c.var, session);
  });

  serve('POST communications/support/:id/end', isAgent, (c, { id }) => {
    const session = sessionsOf(c.var).get(id);
    endMeeting(c.var, meetingsOf(c.var).get(session.meetingId));
    // `session` was read before the meeting ended, but that does no harm: `viewOf` fetches the
    // meeting again and finds its new status.
    return viewOf(c.var, session);
  });
}

/** So that the agent can let the customer in. */
function seatAsHost(agent: MemberContext, meeting: StoredMeeting): void {
  const { id, name } = agent.account;
  demandRunning(meeting);
  // Accepting twice changes nothing in the meeting, and a host is not turned into a co-host.
  if (isHostIn(meeting, id)) return;
  const seat = seatOf(meeting, id) ?? newSeat({ id, name });
  // Checked before the save, which would otherwise overwrite `removed` with `admitted` and bring
  // back somebody who was put out.
  if (seat.admission === 'removed') throw accessDenied();
  saveAndTell(agent, withSeat(meeting, { ...seat, role: 'co_host', admission: 'admitted' }));
}

function viewOf(
  company: CompanyContext,
  { id, meetingId, agentId, ticketId }: StoredSession,
): SupportSession {
  const meeting = meetingsOf(company).get(meetingId);
  return {
    id,
    meetingId,
    name: meeting.title,
    status: statusOf(meeting, agentId),
    ticketId: ticketId ?? null,
  };
}

/**
 * The order decides. An ended meeting stays `ended` even with an agent, and a running one is
 * `active` even without. Only before that does the agent count: none gives `waiting`, one gives
 * `assigned`.
 */
function statusOf(meeting: StoredMeeting, agentId: string | null): SupportSession['status'] {
  if (isOver(meeting)) return 'ended';
  if (meeting.status === 'active') return 'active';
  return agentId ? 'assigned' : 'waiting';
}
