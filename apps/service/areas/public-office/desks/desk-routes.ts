/*
 * Serves what a visitor in the office can ask of its desks: a view of who and what is there, a
 * handoff to written support, and voice calls with an AI. Each route first finds the admitted
 * visitor, whose visit supplies the company and the world. Where someone stands is not taken from
 * the request but from `deskTalksOf`. Starting or ending a call asks for the room to be settled,
 * since desk statuses change only there.
 */
import type { OfficeInsideView } from '#contracts/visitors/office-inside.ts';
import { PUBLIC_OFFICE_CALLS } from '#contracts/visitors/public-office-calls.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import {
  answerVoiceCall,
  endVoiceCall,
  keepVoiceCall,
} from '#service/areas/assistant/voice-calls.ts';
import { publicPageUrl } from '#service/areas/bookings/booking-links.ts';
import { pageSettingsOf, typesOf } from '#service/areas/bookings/booking-records.ts';
import { admittedVisitorOf, type Visitor } from '#service/areas/guests/guest-tokens.ts';
import { showsAvailability, titleOf } from '#service/areas/guests/guest-views.ts';
import { logConversation } from '#service/areas/public-office/conversation-log.ts';
import { chatAddressOf, issueHandoff } from '#service/areas/support/office-chat.ts';
import { officeSettingsOf } from '#service/areas/visitors/office-settings.ts';
import {
  isMuted,
  isWalkIn,
  mayVisitorSpeak,
  officeConversationsOf,
} from '#service/areas/visitors/office-visitors.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { forAnybody } from '#service/frame/route.ts';
import { digest } from '#service/frame/secrets.ts';
import { serving } from '#service/frame/serving.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import type { LiveRoom } from '#service/live/live-room.ts';
import { deskTalksOf } from './desk-talks.ts';
import { agentDesksIn, type Desk, type MemberDesk, memberDesksIn } from './desks.ts';

const LABELS = defineTexts({
  member: ['For {name}', 'إلى {name}'],
  ai: ['Passed on by {name}', 'محوّلة من {name}'],
});

export function serveDesks({ api }: AreaHost, settleSoon: (room: LiveRoom) => void): void {
  const serve = serving(api, PUBLIC_OFFICE_CALLS);

  serve('GET live/guest/office', forAnybody, (c) => insideView(admittedVisitorOf(c, 'world.join')));

  serve('POST live/guest/office/handoff', forAnybody, (c, { input }) => {
    const visitor = admittedVisitorOf(c, 'world.join');
    const { company, visit } = visitor;
    // Members and AIs are listed apart, so an id is looked up only among desks of the kind that
    // was named.
    const desksIn = input.kind === 'ai' ? agentDesksIn : memberDesksIn;
    const room = roomOf(visitor);
    const desk = desksIn(company, room).find(({ id }) => id === input.targetId);
    // Tested before anything is written: a refused handoff leaves no entry in the log. A member's
    // desk must take text, and the company must have a chat to go on in.
    if (!desk || (desk.kind === 'member' && !desk.text) || !chatOf(visitor)) {
      throw conflict('HANDOFF_UNAVAILABLE', 'This desk takes no writing.');
    }
    const who = { id: visit.id, name: visit.displayName };
    const minutesTalked = minutesWith(visitor, desk);
    // Logged as ended at once, because the writing goes on in the support chat and nothing here
    // would close the entry. Its mode keeps it out of `minutesWith`.
    logConversation(company, who, desk, { mode: 'text', status: 'ended' });
    // May be nobody. The handoff then carries a queue without an assignee.
    const assignee = whoGoesOn(company, room, desk);
    const handoffId = issueHandoff(company, {
      visitorName: visit.displayName,
      from: { kind: desk.kind, name: desk.name },
      minutesTalked,
      queueId: desk.kind === 'ai' ? desk.setUp.escalationQueueId : desk.setUp.supportQueueId,
      assigneeId: assignee?.id ?? null,
      isAssigneeHere: assignee?.isOnDuty ?? false,
    });
    return { handoffId, label: LABELS.text(input.locale, desk.kind, { name: desk.name }) };
  });

  serve('POST live/guest/ai/voice', forAnybody, (c, { input: { agentId, sdpOffer, locale } }) => {
    const visitor = admittedVisitorOf(c, 'world.join');
    const { company, visit } = visitor;
    const desk = deskTalksOf(company).stateOf(visit.id);
    // The visitor must be standing at this very desk. `stateOf` gives null for someone at no desk
    // or whose talk has ended, and both are refused here.
    const isServed = desk?.kind === 'ai' && desk.id === agentId && desk.status !== 'unavailable';
    if (!isServed || !desk.voice || !mayVisitorSpeak(company, visit.id)) {
      throw conflict('AI_VOICE_DISABLED', 'This desk takes no call from you now.');
    }
    // The desk turns `active` only when a settling finds this visitor to be the agent's caller.
    settleSoon(roomOf(visitor));
    return answerVoiceCall(company, { callerId: visit.id, agent: desk }, { sdp: sdpOffer, locale });
  });

  serve('POST live/guest/ai/voice/:id/heartbeat', forAnybody, (c, { id }) => {
    const { company, visit } = admittedVisitorOf(c);
    keepVoiceCall(company, visit.id, id);
    return { ok: true as const };
  });

  serve('POST live/guest/ai/voice/:id/end', forAnybody, (c, { id }) => {
    const visitor = admittedVisitorOf(c, 'world.join');
    endVoiceCall(visitor.company, visitor.visit.id, id);
    // With the caller gone, the next settling makes the desk `ready` again, for this visitor and
    // for others who saw it busy.
    settleSoon(roomOf(visitor));
    return { ok: true as const };
  });
}

/** Rounded up, the running talk included. */
function minutesWith({ company, visit }: Visitor, desk: Desk): number {
  // Covers earlier talks of the same visit at this desk, not just the latest.
  const talks = officeConversationsOf(company).where({ visitId: visit.id });
  const lengths = talks
    .filter(({ mode, targetId }) => mode === 'voice' && targetId === desk.id)
    .map(({ startedAt, endedAt }) => {
      const end = endedAt ? Date.parse(endedAt) : company.clock.now();
      return end - Date.parse(startedAt);
    });
  // The sum is rounded, not each talk: one of 90 seconds and a running one of 40 make 130 seconds,
  // so 3 minutes. Without any talk it is 0.
  return Math.ceil(lengths.reduce((sum, length) => sum + length, 0) / MINUTE_MS);
}

/** An AI sends visitors to somebody who is there and takes what goes to its queue. */
function whoGoesOn(company: CompanyContext, room: LiveRoom, desk: Desk): MemberDesk | undefined {
  // A member who takes support is kept even when off duty; `isAssigneeHere` then tells the
  // difference.
  if (desk.kind === 'member') return desk.setUp.takesSupport ? desk : undefined;
  // The first match in the order of the desks wins. The member's queue must be the one the AI
  // escalates to, or the assignee would not belong to the queue named in the handoff.
  return memberDesksIn(company, room).find(
    ({ isOnDuty, text, setUp }) =>
      isOnDuty &&
      text &&
      setUp.takesSupport &&
      setUp.aiHandoff &&
      setUp.supportQueueId === desk.setUp.escalationQueueId,
  );
}

function roomOf({ company, visit }: Visitor): LiveRoom {
  return liveChannelOf(company).room(company.organizationId, visit.policy.scope.worldId);
}

/**
 * Both the view and the handoff use this, so a visitor is offered writing under the same condition
 * that the handoff checks.
 */
function chatOf({ company, visit }: Visitor) {
  // Not the visit's id, which everybody in the office is told.
  const handle = digest(`chat ${visit.tokenDigest}`);
  return chatAddressOf(company, officeSettingsOf(company).supportWidgetId, handle);
}

function insideView(visitor: Visitor): OfficeInsideView {
  const { company, visit } = visitor;
  const room = roomOf(visitor);
  const { worldId, visitorVoicePausedAt } = officeSettingsOf(company);
  // In `staff`, an undefined `inWorld` means that this visitor is not shown the member's
  // availability, which is different from false, "not here". The actions belong to the world named
  // in the office's settings, so visitors to another world get none.
  return {
    walkIn: isWalkIn(company, visit.id),
    staff: memberDesksIn(company, room).map(({ id: userId, name, setUp, session }) => ({
      userId,
      name,
      deskEntityId: setUp.deskEntityId,
      title: titleOf(company, userId),
      inWorld: showsAvailability(company, visit, userId) ? session !== undefined : undefined,
    })),
    ai: agentDesksIn(company, room).map(({ agent, isOnDuty }) => ({
      ...agent,
      status: isOnDuty ? 'online' : 'offline',
    })),
    actions: worldId === visit.policy.scope.worldId ? nextSteps(company) : [],
    desk: deskTalksOf(company).stateOf(visit.id),
    chat: chatOf(visitor),
    muted: isMuted(company, visit.id),
    voicePaused: visitorVoicePausedAt !== null,
  };
}

function nextSteps(company: CompanyContext): OfficeInsideView['actions'] {
  const { bookingTypeId, links } = officeSettingsOf(company);
  const pages = links.map((link) => ({ kind: 'link', ...link }));
  const type = typesOf(company).find(bookingTypeId ?? '');
  const isOpen = pageSettingsOf(company).pageEnabled;
  // Booking needs the page switched on and a type that is published and not archived. Failing any
  // of these, the plain links remain; otherwise booking comes before them.
  if (!isOpen || type?.status !== 'published' || type.isArchived) return pages;
  const url = publicPageUrl(company, companiesIn(company).get(company.organizationId));
  return [{ kind: 'booking', label: type.name, url: `${url}/${type.slug}` }, ...pages];
}
