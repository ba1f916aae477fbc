/*
 * Works out which desks of a public office can serve a visitor, and in what order. `memberDesksIn`
 * and `agentDesksIn` join stored settings with the live room into desks of one shape, and
 * `desksInReach` keeps those that serve the visitor where they stand. Desks hidden from visitors
 * are left out at the start, while a desk off duty stays in the list and is merely marked so.
 * Nothing is kept between calls: a result is a snapshot.
 */
import type { OfficeAgent } from '#contracts/assistant/ai-employees.ts';
import type { OfficeDeskState } from '#contracts/visitors/office-frames.ts';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import { agentsIn } from '#service/areas/assistant/agent-places.ts';
import { answersCustomers } from '#service/areas/assistant/ai-employees.ts';
import { chatPresenceOf } from '#service/areas/chat/chat-presence.ts';
import { isInArea, voiceRuleAt } from '#service/areas/public-office/area-voice.ts';
import { isOpenAt } from '#service/areas/public-office/opening-hours.ts';
import {
  type AiDesk,
  aiDeskOf,
  type StaffDesk,
  staffDeskOf,
} from '#service/areas/visitors/desk-settings.ts';
import { officeSettingsOf } from '#service/areas/visitors/office-settings.ts';
import { officeConversationsOf } from '#service/areas/visitors/office-visitors.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { companyPeriods } from '#service/directory/company-day.ts';
import { activeMembers } from '#service/directory/members.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { LiveRoom } from '#service/live/live-room.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import type { Place } from '#service/live/rules/office-layout.ts';

/** So that somebody who stands at the edge does not come and go with every shuffle. */
const PARTING_MARGIN_M = 0.5;

/**
 * Looked up with the voice mode that holds where the visitor stands. An AI desk with an area of
 * its own does not consult it.
 */
const SERVING_MODES = {
  member: ['staff_support', 'mixed_service'],
  ai: ['ai_interaction', 'mixed_service'],
};

type Served = Pick<OfficeDeskState, 'id' | 'name' | 'voice' | 'text'> & {
  /** Absent for a member without a desk in this office. */
  place: Place | undefined;
  /**
   * `desksInReach` does not look at this, so its caller must.
   */
  isOnDuty: boolean;
};

export type MemberDesk = Served & { kind: 'member'; setUp: StaffDesk; session?: LiveSession };
export type AgentDesk = Served & { kind: 'ai'; setUp: AiDesk; agent: OfficeAgent };
export type Desk = MemberDesk | AgentDesk;

export function memberDesksIn(company: CompanyContext, room: LiveRoom): MemberDesk[] {
  const { visitorStaffVoice } = officeSettingsOf(company);
  return activeMembers(company).flatMap(({ accountId: id }) => {
    const setUp = staffDeskOf(company, id);
    // A desk set up without a world counts in whichever world the room shows.
    const isHere = setUp.worldId === null || setUp.worldId === room.layout.document.worldId;
    if (!setUp.visibleToVisitors || !isHere) return [];
    // Without a seat `place` stays undefined, and `desksInReach` then drops the desk, though the
    // member is still listed here.
    const seat = room.layout.findEntity(setUp.deskEntityId ?? undefined);
    // A session without a `link` does not count, so its member is off duty.
    const session = room.sessions.find(({ state, link }) => state.actorId === id && link);
    const isReachable = session !== undefined && chatPresenceOf(company, id) !== 'dnd';
    // Busy still takes visitors. Do-not-disturb in the chats is what rules a member out, through
    // `isReachable`.
    const isWilling = setUp.availability === 'available' || setUp.availability === 'busy';
    return {
      kind: 'member' as const,
      id,
      name: setUp.displayName || accountsIn(company).get(id).name,
      voice: setUp.voice && visitorStaffVoice,
      text: setUp.text,
      place: seat && { position: seat.transform.position, floorId: seat.floorId },
      isOnDuty: isReachable && isWilling && isOpenAt(setUp.hours, company.clock.now()),
      setUp,
      session,
    };
  });
}

export function agentDesksIn(company: CompanyContext, room: LiveRoom): AgentDesk[] {
  if (!officeSettingsOf(company).aiInteraction) return [];
  return agentsIn(company, room).flatMap((agent) => {
    const { id, name, position, floorId } = agent;
    const setUp = aiDeskOf(company, id);
    if (!setUp.visible) return [];
    // Voice needs four conditions, and the day's minutes are summed last, when the cheaper ones
    // hold. Running out of minutes takes away voice but leaves text and duty as they are.
    return {
      kind: 'ai' as const,
      id,
      name,
      voice:
        setUp.voice &&
        agent.voice &&
        answersCustomers(company, id) &&
        hasMinutesLeft(company, setUp),
      text: setUp.text,
      place: floorId ? { position, floorId } : undefined,
      isOnDuty: agent.status === 'online' && isOpenAt(setUp.hours, company.clock.now()),
      setUp,
      agent,
    };
  });
}

/** The desks that serve a visitor where they stand, nearest first. `current` holds a little longer. */
export function desksInReach(
  company: CompanyContext,
  visitor: LiveSession,
  desks: readonly Desk[],
  currentId: string | undefined,
): Desk[] {
  const { state, room } = visitor;
  const { layout } = room;
  const { voiceMode, trigger, interactionMeters, area } = voiceRuleAt(company, visitor);
  // The ids are joined into one text because two arrays would not compare as equal. Two places
  // outside enclosed rooms count as within the same walls.
  const wallsAround = (place: Place) =>
    String(layout.roomsAt(place).flatMap(({ id, enclosed }) => (enclosed ? id : [])));
  // With a reach of 2 m, a desk 2.4 m away is out of reach, but the current one counts as 1.9 m
  // and stays. Another floor is infinitely far.
  const distanceTo = ({ id, place }: Desk) =>
    place?.floorId === state.floorId
      ? planarDistance(place.position, state.position) - (id === currentId ? PARTING_MARGIN_M : 0)
      : Infinity;

  function serves(desk: Desk): boolean {
    // An AI desk with an area is judged by that area alone: place, voice mode and distance do not
    // matter. The id does not tell its type, so both are tried.
    const areaId = desk.kind === 'ai' && desk.setUp.areaId;
    if (areaId) {
      const types = ['room', 'zone'] as const;
      return types.some((areaType) => isInArea(layout.document, { areaType, areaId }, state));
    }
    if (!desk.place || !SERVING_MODES[desk.kind].includes(voiceMode)) return false;
    // Here the desk's own place is tested against the area, and neither distance nor walls count.
    if (trigger === 'zone' && area) return isInArea(layout.document, area, desk.place);
    return distanceTo(desk) <= interactionMeters && wallsAround(desk.place) === wallsAround(state);
  }
  // `filter` makes a new array, so sorting leaves the caller's list alone.
  return desks.filter(serves).sort((one, other) => distanceTo(one) - distanceTo(other));
}

/** A call that runs is not cut short: it counts once it is over. The day is the company's. */
function hasMinutesLeft(company: CompanyContext, { agentId, dailyVoiceMinutes }: AiDesk): boolean {
  // Null means no limit, whereas 0 leaves no voice, since 0 < 0 is false.
  if (dailyVoiceMinutes === null) return true;
  // With 10 minutes allowed, calls of 4 and 5 minutes leave the desk open, and one more minute
  // closes it. A call begun before today does not count.
  const usedMs = officeConversationsOf(company)
    .where({ targetId: agentId, mode: 'voice', startedAt: { from: companyPeriods(company).today } })
    .map(({ startedAt, endedAt = startedAt }) => Date.parse(endedAt) - Date.parse(startedAt))
    .reduce((sum, ms) => sum + ms, 0);
  return usedMs < dailyVoiceMinutes * MINUTE_MS;
}
