import { randomUUID } from 'node:crypto';
import type { ClientPayloads } from '#contracts/office/live.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { LiveRefusal } from '#service/live/live-refusal.ts';
import type { LiveSession } from '#service/live/live-session.ts';

/** Leaning on a door knocks many times a second; those inside hear it once in this time. */
export const KNOCK_AGAIN_AFTER_MS = MINUTE_MS;

interface Knock {
  knockId: string;
  knocker: LiveSession;
  roomId: string;
  knockedAt: number;
  /** The actors who may answer; nobody, once one of them has. */
  asked: Set<string>;
}

/** The knocks at the private rooms of one office. */
export class Knocks {
  #knocks: Knock[] = [];

  knock(knocker: LiveSession, roomId: string, listeners: readonly LiveSession[]): void {
    const now = knocker.room.clock.now();
    const former = this.#knocks.find((one) => one.knocker === knocker && one.roomId === roomId);
    if (listeners.length === 0 || (former && now - former.knockedAt < KNOCK_AGAIN_AFTER_MS)) return;
    // Under the same id, a repeated knock takes the place of the unanswered one on screen.
    const knockId = former?.asked.size ? former.knockId : randomUUID();
    const asked = new Set(listeners.map(({ state }) => state.actorId));
    this.#knocks = this.#knocks.filter((one) => one !== former && isPresent(one.knocker));
    this.#knocks.push({ knockId, knocker, roomId, knockedAt: now, asked });
    const { name } = knocker.state;
    for (const listener of listeners) listener.send('room.knock', { knockId, name, roomId });
  }

  /** The first answer holds. */
  decide(decider: LiveSession, { knockId, accept }: ClientPayloads['room.decide']): void {
    const knock = this.#knocks.find((one) => one.knockId === knockId);
    if (!knock?.asked.has(decider.state.actorId) || !isPresent(knock.knocker)) {
      throw new LiveRefusal('KNOCK_ENDED');
    }
    knock.asked.clear();
    if (accept) {
      knock.knocker.admittedTo.add(knock.roomId);
      // Only somebody who was turned down has to wait before knocking again.
      this.#knocks = this.#knocks.filter((one) => one !== knock);
    }
    knock.knocker.send('room.decision', { accepted: accept });
  }
}

function isPresent(session: LiveSession): boolean {
  return session.room.find(session.id) !== undefined;
}
