import { GUEST_PREFIX } from '#contracts/communications/media.ts';
import type { ClientPayloads } from '#contracts/office/live.ts';
import type { Participant } from '#service/live/connection-tickets.ts';
import type { LiveRoom } from '#service/live/live-room.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import { keptInMemory } from '#service/store/memory.ts';
import { type Listener, pairUp } from './who-is-in-earshot.ts';

type VoiceUpdate = ClientPayloads['voice.update'];

interface Voice extends Listener {
  session: LiveSession;
  isOpen: boolean;
  /** In a meeting or another call. */
  isPrivate: boolean;
  heard: Set<Voice>;
  /** Those among them who are heard at any distance. */
  called: Set<Voice>;
  /** What they were last told about needing a connection. Unset while an answer is owed. */
  toldMedia?: boolean;
}

interface VisitorRules {
  /** Asked of two in earshot, when one of them is a visitor. */
  mayTalkNearby(one: LiveSession, other: LiveSession): boolean;
  /** Who talk with each other, wherever they stand. */
  callsIn(room: LiveRoom): [LiveSession, LiveSession][];
}

export const hearingOf = keptInMemory(() => new Hearing());

export function voiceIdentity({
  actorId,
  actorType,
}: Pick<Participant, 'actorId' | 'actorType'>): string {
  return actorType === 'guest' ? GUEST_PREFIX + actorId : actorId;
}

/** Who hears whom in the live offices. It is always mutual. */
class Hearing {
  readonly #voices = new Map<LiveSession, Voice>();

  #visitorRules: VisitorRules | undefined;

  setVisitorRules(rules: VisitorRules): void {
    this.#visitorRules = rules;
  }

  has(session: LiveSession): boolean {
    return this.#voices.has(session);
  }

  /** Nothing while their page has not announced any, such as after a cut connection. */
  voiceOf(session: LiveSession | undefined): Pick<Voice, 'isOpen' | 'isPrivate'> | undefined {
    return session && this.#voices.get(session);
  }

  /** The next `settle` always answers: a page forgets whom it hears whenever it pauses its voice. */
  announce(session: LiveSession, update: VoiceUpdate): void {
    const isOpen = update.enabled && !update.private;
    // A page that does not say is taken to send.
    const isSending = update.sending ?? true;
    const said = { isOpen, isPrivate: update.private, isSending, toldMedia: undefined };
    const voice = this.#voices.get(session) ?? {
      session,
      place: session.state,
      heard: new Set(),
      called: new Set(),
    };
    this.#voices.set(session, Object.assign(voice, said));
  }

  /** Until their page announces its voice again. */
  forget(session: LiveSession): void {
    const voice = this.#voices.get(session);
    if (!voice) return;
    this.#voices.delete(session);
    for (const other of voice.heard) {
      other.heard.delete(voice);
      tell(other);
    }
  }

  heardBy(session: LiveSession): LiveSession[] {
    return [...(this.#voices.get(session)?.heard ?? [])].map((other) => other.session);
  }

  /** Pairs an office's people anew and tells those for whom that is news. False if nobody is. */
  settle(room: LiveRoom): boolean {
    const voices = room.sessions.flatMap((session) => this.#voices.get(session) ?? []);
    for (const voice of voices) voice.place = voice.session.state;
    const paired = pairUp(
      room.layout,
      voices.filter(({ isOpen }) => isOpen),
      (one, other) => this.#mayPair(one.session, other.session),
    );
    const calls = this.#callsIn(room);
    let hasNews = false;
    for (const voice of voices) {
      const { heard, called } = voice;
      voice.called = new Set(calls.flatMap(([one, other]) => (one === voice ? other : [])));
      voice.heard = paired.get(voice) ?? new Set();
      for (const other of voice.called) voice.heard.add(other);
      const isSame = haveSameMembers(heard, voice.heard) && haveSameMembers(called, voice.called);
      if (isSame && voice.toldMedia === needsMedia(voice)) continue;
      tell(voice);
      hasNews = true;
    }
    return hasNews;
  }

  #mayPair(one: LiveSession, other: LiveSession): boolean {
    const areMembers = one.state.actorType === 'human' && other.state.actorType === 'human';
    return areMembers || (this.#visitorRules?.mayTalkNearby(one, other) ?? true);
  }

  /** Each call once for either side. */
  #callsIn(room: LiveRoom): [Voice, Voice][] {
    return (this.#visitorRules?.callsIn(room) ?? []).flatMap((sessions): [Voice, Voice][] => {
      const [one, other] = sessions.map((session) => this.#voices.get(session));
      return one?.isOpen && other?.isOpen
        ? [
            [one, other],
            [other, one],
          ]
        : [];
    });
  }
}

function haveSameMembers(one: ReadonlySet<Voice>, other: ReadonlySet<Voice>): boolean {
  return one.size === other.size && [...one].every((voice) => other.has(voice));
}

/** Where nobody sends, nobody needs a connection. */
function needsMedia(voice: Voice): boolean {
  return voice.heard.size > 0 && [voice, ...voice.heard].some(({ isSending }) => isSending);
}

function tell(voice: Voice): void {
  const people = [...voice.heard].map((other) => ({
    identity: voiceIdentity(other.session.participant),
    actorId: other.session.participant.actorId,
    sessionId: other.session.id,
    ...(voice.called.has(other) && { call: true }),
  }));
  voice.toldMedia = needsMedia(voice);
  voice.session.send('voice.hearing', { people, media: voice.toldMedia });
}
