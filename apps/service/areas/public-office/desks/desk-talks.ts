/*
 * Follows visitors from desk to desk and runs the talks they have there. Each `settle` drops the
 * talks of those who left, finds the desk each visitor is at, works out a status and hands it to
 * `#move`, which logs the change and tells both sides. At a member's desk a talk goes from ready
 * to requested to active; at an AI's desk the status follows the voice call. `decide` and `end`
 * only leave a decision on the talk, so they take effect at the next `settle`.
 */
import { randomUUID } from 'node:crypto';
import type { OfficeDeskState } from '#contracts/visitors/office-frames.ts';
import { callerOf, endVoiceCalls } from '#service/areas/assistant/voice-calls.ts';
import { RINGS_FOR_MS } from '#service/areas/meetings/ringing-calls.ts';
import {
  closeConversation,
  logConversation,
} from '#service/areas/public-office/conversation-log.ts';
import { mayVisitorSpeak, officeConversationsOf } from '#service/areas/visitors/office-visitors.ts';
import { hearingOf } from '#service/areas/voice/hearing.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { LiveRoom } from '#service/live/live-room.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import { keptInMemory } from '#service/store/memory.ts';
import { agentDesksIn, type Desk, desksInReach, type MemberDesk, memberDesksIn } from './desks.ts';

type Status = OfficeDeskState['status'];

/** One visitor's stay at one desk, from walking up to walking away. */
interface Talk {
  readonly id: string;
  readonly visitor: LiveSession;
  desk: Desk;
  status: Status;
  /**
   * When the present status began. While a talk is requested, this is how long it has been
   * ringing.
   */
  sinceMs: number;
  /** What was decided holds until the visitor walks away. */
  decision?: 'active' | 'declined' | 'ended' | 'unavailable' | undefined;
  /** While it is asked for or runs. */
  conversationId?: string | undefined;
  /** As the visitor and the member last heard of it. */
  told?: string | undefined;
  toldMember?: Status | undefined;
}

const isEngaged = (status: Status | undefined) => status === 'requested' || status === 'active';

export const deskTalksOf = keptInMemory(() => new DeskTalks());

/** Who is at which desk. Frames only note what was said; `settle` draws the conclusions. */
class DeskTalks {
  readonly #talks = new Map<LiveSession, Talk>();

  stateOf(visitId: string): OfficeDeskState | null {
    // Talks are keyed by session, but the routes know only the visit, so this searches by actor
    // id.
    const talk = [...this.#talks.values()].find(({ visitor }) => visitor.state.actorId === visitId);
    return talk && talk.status !== 'ended' ? deskState(talk) : null;
  }

  /** The visitors and members who hear each other at a desk. */
  callsIn(room: LiveRoom): [LiveSession, LiveSession][] {
    // AI desks have no member session and drop out here.
    return this.#talksIn(room).flatMap((talk) => {
      const member = memberAt(talk.desk);
      return member && talk.status === 'active' ? [[talk.visitor, member]] : [];
    });
  }

  decide(member: LiveSession, interactionId: string, accept: boolean): void {
    const talk = this.#talksIn(member.room).find(({ id }) => id === interactionId);
    if (talk?.status === 'requested' && memberAt(talk.desk) === member) {
      // An earlier decision stands: if the visitor hung up since the last `settle`, a yes arriving
      // now does not revive the call.
      talk.decision ??= accept ? 'active' : 'declined';
    } else if (!talk || !isEngaged(talk.status)) {
      // An answer that came too late has put a call on their screen.
      member.send('office.call_ended', { interactionId });
    }
  }

  end(session: LiveSession, interactionId: string): void {
    const talk = this.#talksIn(session.room).find(({ id }) => id === interactionId);
    if (talk && (talk.visitor === session || memberAt(talk.desk) === session)) {
      // Overwrites a yes, unlike `decide`, since either side may hang up at any time. Anybody
      // else's request is ignored.
      talk.decision = 'ended';
    }
  }

  /** A new connection knows nothing yet. */
  retell(session: LiveSession): void {
    for (const talk of this.#talksIn(session.room)) {
      if (talk.visitor === session) talk.told = undefined;
      // Compared by actor id, because the desk may still hold the member's former session.
      if (talk.desk.id === session.state.actorId) talk.toldMember = undefined;
    }
  }

  settle(company: CompanyContext, room: LiveRoom): void {
    // Has to come before the early return below, or the talk of the last visitor to leave would
    // stay open in the log.
    for (const talk of this.#talksIn(room)) {
      if (!room.find(talk.visitor.id)) this.#walkAway(company, talk);
    }
    const visitors = room.sessions.filter(({ state }) => state.actorType === 'guest');
    if (visitors.length === 0) return;
    const desks = [...memberDesksIn(company, room), ...agentDesksIn(company, room)];
    for (const visitor of visitors) {
      const talk = this.#talkOf(company, visitor, desks);
      if (talk) this.#move(company, talk, this.#statusOf(company, talk));
    }
  }

  #talkOf(company: CompanyContext, visitor: LiveSession, desks: readonly Desk[]) {
    const current = this.#talks.get(visitor);
    const inReach = desksInReach(company, visitor, desks, current?.desk.id);
    const same = inReach.find(({ id }) => id === current?.desk.id);
    const [nearest] = inReach;
    // A talk that rings or runs stays at its desk while that is in reach, even if another is
    // nearer. Otherwise two desks side by side could cut a call at a small step.
    if (current && same && (same === nearest || isEngaged(current.status))) {
      // Desks are built anew for each `settle`, so the talk takes the fresh one with its present
      // duty and session.
      current.desk = same;
      return current;
    }
    if (current) this.#walkAway(company, current);
    // Who only passes by rings at no desk.
    if (!nearest || ['walk', 'run'].includes(visitor.state.animation)) return undefined;
    const sinceMs = company.clock.now();
    const talk: Talk = { id: randomUUID(), visitor, desk: nearest, status: 'ready', sinceMs };
    this.#talks.set(visitor, talk);
    return talk;
  }

  #statusOf(company: CompanyContext, talk: Talk): Status {
    const { desk, decision, visitor } = talk;
    // A no, an end or a missed call holds here, so a visitor who stays at the desk does not make
    // it ring again.
    if (decision && decision !== 'active') return decision;
    // Neither closing time nor "Do not disturb" ends what two people are saying.
    const areTalking = talk.status === 'active' && memberAt(desk) !== undefined;
    if (!desk.isOnDuty && !areTalking) return 'unavailable';
    if (!desk.voice || !mayVisitorSpeak(company, visitor.state.actorId)) return 'ready';
    if (desk.kind === 'member') {
      const hearing = hearingOf(company);
      // Leaves no decision behind, so the desk opens again once the member's private talk is over.
      if (hearing.voiceOf(desk.session)?.isPrivate) return 'unavailable';
      // A cut connection alone ends no talk.
      const canTalk = hearing.voiceOf(visitor)?.isOpen ?? talk.status === 'active';
      return canTalk ? (decision ?? this.#statusAtMember(company, talk, desk)) : 'ready';
    }
    const callerId = callerOf(company, desk.id);
    if (!callerId) return 'ready';
    // The AI's call decides, not the talk: its caller sees `active`, everybody else at the desk
    // `busy`.
    return callerId === visitor.state.actorId ? 'active' : 'busy';
  }

  #statusAtMember(company: CompanyContext, talk: Talk, { id, setUp, session }: MemberDesk): Status {
    if (talk.status === 'active') return 'active';
    if (talk.status === 'requested') {
      // Kept as a decision: returned as a mere status, it would give way to a new ring at the next
      // `settle`.
      if (company.clock.now() - talk.sinceMs >= RINGS_FOR_MS) talk.decision = 'unavailable';
      return talk.decision ?? 'requested';
    }
    const engaged = this.#talksIn(talk.visitor.room).filter(
      (other) => other.desk.id === id && isEngaged(other.status),
    );
    // Ringing counts as well as talking. With a maximum of 2, one talk and one ring make the third
    // visitor find the desk busy. Visitors settled earlier in the same round are already counted.
    if (setUp.availability === 'busy' || engaged.length >= setUp.maxConcurrent) return 'busy';
    // Whose voice is off would answer without being heard: "Talk" turns it on.
    return setUp.autoAccept && hearingOf(company).voiceOf(session)?.isOpen ? 'active' : 'requested';
  }

  #walkAway(company: CompanyContext, talk: Talk): void {
    this.#talks.delete(talk.visitor);
    // Goes through `#move` so that the log is closed and both sides hear of the end, although the
    // talk is no longer in the map.
    this.#move(company, talk, 'ended');
  }

  #move(company: CompanyContext, talk: Talk, status: Status): void {
    if (status !== talk.status) {
      // Must run before the status is overwritten: `record` reads the old one to tell a talk that
      // ended from a ring nobody answered.
      record(company, talk, status);
      Object.assign(talk, { status, sinceMs: company.clock.now() });
    }
    if (!isEngaged(status)) {
      // A yes is for one conversation: after a mute or an absence the member is asked again.
      if (talk.decision === 'active') talk.decision = undefined;
      const visitId = talk.visitor.state.actorId;
      endVoiceCalls(company, (call) => call.callerId === visitId && call.agentId === talk.desk.id);
    }
    // Called even when the status is unchanged, because the desk's name, voice or text may have
    // changed.
    tellVisitor(talk);
    tellMember(talk);
  }

  /**
   * Gives a new array, so `settle` can delete talks from the map while it goes through them.
   */
  #talksIn(room: LiveRoom): Talk[] {
    return [...this.#talks.values()].filter(({ visitor }) => visitor.room === room);
  }
}

function memberAt(desk: Desk): LiveSession | undefined {
  return desk.kind === 'member' ? desk.session : undefined;
}

function deskState({ id: interactionId, desk, status }: Talk): OfficeDeskState {
  const { id, kind, name, voice, text } = desk;
  // Only an AI on duty greets. The closing `|| undefined` keeps a false out of the state.
  const greeting = (desk.kind === 'ai' && desk.isOnDuty && desk.setUp.greeting) || undefined;
  return { id, kind, name, voice, text, greeting, status, interactionId };
}

/**
 * One entry covers a conversation from ring to end: requested opens it, active updates it, any
 * other status closes it. A ring that is declined closes as `declined`, one that times out as
 * `missed`, and a talk that ran as `ended`. Going from ready to busy touches nothing, as no entry
 * is open.
 */
function record(company: CompanyContext, talk: Talk, status: Status): void {
  const { conversationId, visitor, desk } = talk;
  if (status !== 'requested' && status !== 'active') {
    const unanswered = status === 'declined' ? 'declined' : 'missed';
    const outcome = talk.status === 'active' ? 'ended' : unanswered;
    if (conversationId) closeConversation(company, conversationId, outcome);
    talk.conversationId = undefined;
  } else if (conversationId) officeConversationsOf(company).update(conversationId, { status });
  else {
    // The actor id is stored as the visit's id, by which the handoff later adds up the minutes.
    const who = { id: visitor.state.actorId, name: visitor.state.name };
    talk.conversationId = logConversation(company, who, desk, { mode: 'voice', status });
  }
}

function tellVisitor(talk: Talk): void {
  const state = deskState(talk);
  // Compared as text, so a `settle` that changes nothing sends nothing.
  if (talk.told !== JSON.stringify(state)) talk.visitor.send('office.desk', state);
  talk.told = JSON.stringify(state);
}

function tellMember(talk: Talk): void {
  const { id: interactionId, status, toldMember, visitor } = talk;
  const member = memberAt(talk.desk);
  talk.toldMember = status;
  // The old value was read before the update above. It also decides about the end: a member hears
  // of one only if they had been told of a ring or a talk.
  if (!member || status === toldMember) return;
  const call = { interactionId, visitorName: visitor.state.name };
  if (status === 'requested') member.send('office.call_request', call);
  else if (status === 'active') member.send('office.call_started', call);
  else if (isEngaged(toldMember)) member.send('office.call_ended', { interactionId });
}
