import { GUEST_PREFIX } from '#contracts/communications/media.ts';
import type { ClientPayloads } from '#contracts/office/live.ts';
import type { LiveRoom } from '#service/live/live-room.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import type { Participant } from '#service/live/tickets.ts';
import { keptInMemory } from '#service/store/memory.ts';
import { type Listener, pairUp } from './earshot.ts';

type VoiceUpdate = ClientPayloads['voice.update'];

interface Voice extends Listener {
  session: LiveSession;
  isOpen: boolean;
  heard: Set<Voice>;
  /** What they were last told about needing a connection. Unset while an answer is owed. */
  toldMedia?: boolean;
}

export const hearingOf = keptInMemory(() => new Hearing());

export function voiceIdentity({
  actorId,
  actorType,
}: Pick<Participant, 'actorId' | 'actorType'>): string {
  return actorType === 'guest' ? GUEST_PREFIX + actorId : actorId;
}

/** Who hears whom in the live offices. It is always mutual. */
export class Hearing {
  readonly #voices = new Map<LiveSession, Voice>();

  has(session: LiveSession): boolean {
    return this.#voices.has(session);
  }

  /** The next `settle` always answers: a page forgets whom it hears whenever it pauses its voice. */
  announce(session: LiveSession, update: VoiceUpdate): void {
    const isOpen = update.enabled && !update.private;
    // A page that does not say is taken to send.
    const said = { isOpen, isSending: update.sending ?? true, toldMedia: undefined };
    const voice = this.#voices.get(session) ?? { session, place: session.state, heard: new Set() };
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
    );
    let hasNews = false;
    for (const voice of voices) {
      const before = voice.heard;
      voice.heard = paired.get(voice) ?? new Set();
      if (haveSameMembers(before, voice.heard) && voice.toldMedia === needsMedia(voice)) continue;
      tell(voice);
      hasNews = true;
    }
    return hasNews;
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
  const people = [...voice.heard].map(({ session: { id, participant } }) => ({
    identity: voiceIdentity(participant),
    actorId: participant.actorId,
    sessionId: id,
  }));
  voice.toldMedia = needsMedia(voice);
  voice.session.send('voice.hearing', { people, media: voice.toldMedia });
}
