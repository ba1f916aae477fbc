/*
 * Sends, checks and shows emoji reactions. One's own and those of others both end in `show`, which
 * puts a single reaction into the panel's store and takes it out again after a while.
 */
import type { MediaRoom } from '#communications/media/media-room.ts';
import { REACTION_TOPIC } from '#contracts/communications/media.ts';
import { REACTION_EMOJI } from '#contracts/office/live.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';

export const MEETING_REACTIONS: readonly string[] = Object.values(REACTION_EMOJI);

const SEND_GAP_MS = 800;
const SHOWN_MS = 3500;
const MAX_PAYLOAD_BYTES = 100;

export class MeetingReactions {
  #sentAt = 0;
  #timer: ReturnType<typeof setTimeout> | undefined;

  async send(room: MediaRoom, emoji: string): Promise<void> {
    // A reaction 500 ms after the last is dropped without an error; from 800 ms on it is sent. The
    // time is noted before sending, so a failed one counts too.
    if (Date.now() - this.#sentAt < SEND_GAP_MS) return;
    this.#sentAt = Date.now();
    const sent = room.sendData(REACTION_TOPIC, new TextEncoder().encode(emoji), 'lossy');
    this.show(room.self.identity, emoji);
    await sent;
  }

  receive(identity: string, payload: Uint8Array): void {
    if (payload.length > MAX_PAYLOAD_BYTES) return;
    const emoji = new TextDecoder().decode(payload);
    // Others can send any bytes, so only a listed emoji reaches the store.
    if (MEETING_REACTIONS.includes(emoji)) this.show(identity, emoji);
  }

  show(identity: string, emoji: string): void {
    // Otherwise the timer of an earlier reaction would remove this one too soon.
    clearTimeout(this.#timer);
    communicationsPanelStore.setState({ reaction: { identity, emoji, at: Date.now() } });
    this.#timer = setTimeout(() => this.clear(), SHOWN_MS);
  }

  clear(): void {
    clearTimeout(this.#timer);
    communicationsPanelStore.setState({ reaction: null });
  }
}
