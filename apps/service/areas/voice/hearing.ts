import type { ClientPayloads } from '#contracts/live.ts';
import { GUEST_PREFIX } from '#contracts/media.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import type { Participant } from '#service/live/tickets.ts';
import { keptInMemory } from '#service/store/memory.ts';
import { areInEarshot } from './earshot.ts';

type VoiceUpdate = ClientPayloads['voice.update'];

interface Voice {
  session: LiveSession;
  update: VoiceUpdate;
  heard: Set<Voice>;
  /** The hearing frame that was last sent. */
  told?: string;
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

  /** Always answered: a page forgets whom it hears whenever it pauses its voice. */
  announce(session: LiveSession, update: VoiceUpdate): void {
    const voice = this.#voices.get(session) ?? { session, update, heard: new Set() };
    this.#voices.set(session, Object.assign(voice, { update, told: undefined }));
    this.#pairAnew(voice);
  }

  /** Whether it has changed whom they hear. */
  follow(session: LiveSession): boolean {
    const voice = this.#voices.get(session);
    return voice !== undefined && this.#pairAnew(voice);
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

  #pairAnew(voice: Voice): boolean {
    const before = voice.heard;
    const others = voice.session.room.othersThan(voice.session);
    const voices = others.flatMap((session) => this.#voices.get(session) ?? []);
    voice.heard = new Set(voices.filter((other) => hearEachOther(voice, other)));
    const concerned = new Set([...before, ...voice.heard]);
    for (const other of concerned) {
      if (voice.heard.has(other)) other.heard.add(voice);
      else other.heard.delete(voice);
      tell(other);
    }
    tell(voice);
    return concerned.size !== before.size || concerned.size !== voice.heard.size;
  }
}

function hearEachOther(one: Voice, other: Voice): boolean {
  const isOpen = ({ update }: Voice) => update.enabled && !update.private;
  const { room, state } = one.session;
  const hearAlready = one.heard.has(other);
  return (
    isOpen(one) &&
    isOpen(other) &&
    areInEarshot(room.layout, [state, other.session.state], { hearAlready })
  );
}

function tell(voice: Voice): void {
  const heard = [...voice.heard];
  const people = heard.map(({ session: { id, participant } }) => ({
    identity: voiceIdentity(participant),
    actorId: participant.actorId,
    sessionId: id,
  }));
  // Where nobody sends, nobody needs a connection. A page that does not say is taken to send.
  const media = heard.length > 0 && [voice, ...heard].some(({ update }) => update.sending ?? true);
  const frame = JSON.stringify({ people, media });
  if (frame !== voice.told) voice.session.send('voice.hearing', { people, media });
  voice.told = frame;
}
