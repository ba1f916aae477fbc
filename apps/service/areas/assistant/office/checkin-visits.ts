/*
 * Sends the assistant across the live office to a person whose check-in has been asked but not yet
 * visited. A visit that cannot start now tries again later, and the stored isVisited mark keeps it
 * from happening twice. The session being visited is remembered for each room, so that only that
 * session can end the visit.
 */
import { CHECKIN_DWELL_MS } from '#contracts/assistant/checkins.ts';
import { AILUNE } from '#service/areas/assistant/agents.ts';
import { checkinRulesOf } from '#service/areas/assistant/assistant-settings.ts';
import { checkinOn, checkinsOf, isFollowed } from '#service/areas/assistant/checkins.ts';
import { isQuietFor } from '#service/areas/chat/quiet-now.ts';
import { workingDaysOf } from '#service/areas/hr/personal-calendar.ts';
import { findEmployee } from '#service/areas/hr/staff.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import type { LiveSession } from '#service/live/live-session.ts';

const TRIES_AGAIN_AFTER_MS = 15 * SECOND_MS;

/** Whom she is with, in each office. */
const hosts = new WeakMap<LiveSession['room'], LiveSession>();

/** Once for each asking, to one person at a time, and never to who wants to be left in peace. */
export function visitForCheckin(company: CompanyContext, userId: string): void {
  const session = liveChannelOf(company)
    .sessions(company.organizationId)
    .find(({ participant, link }) => participant.actorId === userId && link);
  // Looked up again on every retry, so waiting stops by itself once the check-in is no longer
  // open, the visits are switched off or the person has left.
  const checkin = session && checkinToAskAbout(company, userId);
  if (!session || !checkin) return;
  const { room } = session;
  // Nothing has been marked yet, so the visit is only put off. The wait repeats every 15 seconds
  // while the person is quiet or the assistant is still out.
  if (isQuietFor(company, userId) || room.walkPlans.isOut(AILUNE.id)) {
    company.clock.after(TRIES_AGAIN_AFTER_MS, () => visitForCheckin(company, userId));
    return;
  }
  // Marked before she sets off, so another call that comes in later finds the check-in visited and
  // stops.
  checkinsOf(company).save({ ...checkin, isVisited: true });
  company.store.afterCommit(() => {
    const walkMs = room.walkPlans.visit(AILUNE.id, session.state, CHECKIN_DWELL_MS);
    // Without a walk time there is no host to remember and no message to send.
    if (walkMs === undefined) return;
    hosts.set(room, session);
    session.send('ai.checkin', { agentId: AILUNE.id, walkMs });
  });
}

/** Only the person whom she visits sends her back. */
export function endCheckinVisit(session: LiveSession): void {
  // Compares the session itself, so a close from anyone else in the room does nothing. Neither
  // does a second close, because the host is removed first.
  if (hosts.get(session.room) !== session) return;
  hosts.delete(session.room);
  session.room.walkPlans.sendHome(AILUNE.id);
}

function checkinToAskAbout(company: CompanyContext, userId: string) {
  const person = checkinRulesOf(company).walkInOffice && findEmployee(company, userId);
  if (!person || !isFollowed(company, person)) return undefined;
  // The day is today in the person's own working calendar.
  const checkin = checkinOn(company, userId, workingDaysOf(company, person).today);
  return checkin.status === 'asked' && !checkin.isVisited ? checkin : undefined;
}
