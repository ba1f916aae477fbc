/*
 * Keeps one current stay in an event's media room and mirrors its state onto the event card in the
 * visitor store. An offer puts up the card, a join fetches a grant and connects, and room events
 * then pass through #follow to the sound, the sources and the card. Leaving keeps the card in
 * phase 'left', closing removes it. A newer join or a leave can overtake each wait, so the code
 * checks afterwards whether the stay still counts.
 */
import {
  preferredMicrophoneId,
  preferredSpeakerId,
} from '#communications/media/device-preferences.ts';
import {
  type MediaRoom,
  type RoomEvent,
  receivedTracks,
} from '#communications/media/media-room.ts';
import { followMeetings } from '#communications/media/meeting/meetings-in-tabs.ts';
import { createMediaRoom } from '#communications/media/room/create-media-room.ts';
import { RemoteAudio } from '#communications/media/room/remote-audio.ts';
import { RoomSources } from '#communications/media/room/room-sources.ts';
import { spatialVoice } from '#communications/media/spatial-voice.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { mayPublish } from '#contracts/communications/media.ts';
import type { EventOffer } from '#contracts/visitors/office-frames.ts';
import type { EventGrant } from '#contracts/visitors/public-office-calls.ts';
import { logger } from '#core/kit/logger.ts';
import { type OfficeEventState, visitorWorldStore } from '#entry/visits/visitor-world-store.ts';

const LOGGED_LENGTH = 160;

/** One stay in an event's media room. Once it is closed, nothing of it reaches the card. */
class EventStay {
  readonly eventId: string;
  /**
   * Goes from 'joining' to 'live' or 'failed'. 'closed' can follow any of them and is not shown on
   * the card.
   */
  state: OfficeEventState['phase'] | 'closed' = 'joining';
  sources: RoomSources | undefined;
  #room: MediaRoom | undefined;
  #terms: EventGrant['event'] = { screenEntityId: null };
  #needsGesture = false;
  /**
   * Aborted in #silence, which ends the watch on meetings that connect starts.
   */
  readonly #ending = new AbortController();
  readonly audio = new RemoteAudio({
    prepare: (element) => element.setAttribute('data-office-event', this.eventId),
    speakerId: preferredSpeakerId,
    onBlocked: (isBlocked) => {
      this.#needsGesture = isBlocked;
      this.show();
    },
  });

  constructor(eventId: string) {
    this.eventId = eventId;
  }

  get #isClosed(): boolean {
    return this.state === 'closed';
  }

  /**
   * Failures are caught here and end as a log line and a failed card, which is why
   * joinOfficeEventMedia can promise not to reject.
   */
  async connect(fetchGrant: () => Promise<EventGrant>): Promise<void> {
    try {
      const grant = await fetchGrant();
      const onEvent = (event: RoomEvent) => this.#follow(event);
      const room = await createMediaRoom(grant, { audience: 'open', onEvent });
      // The stay may have been closed during either wait. The room is then dropped before connect
      // is called on it.
      if (this.#isClosed) return;
      // From here on close() has a room to disconnect.
      this.#room = room;
      this.#terms = grant.event;
      this.sources = new RoomSources(room, {
        deviceId: preferredMicrophoneId,
        lost: () => this.show(),
      });
      // Whoever answers a call on the stage talks with the caller alone.
      void followMeetings(this.#ending.signal, (isInMeeting) => {
        if (isInMeeting) void tolerate('Leaving the stage', setOfficeEventSpeaking(false));
      });
      // Done before the room connects; leaveOfficeEventMedia takes it back under the same 'event'
      // tag.
      await spatialVoice.setPrivate(true, 'event');
      if (!this.#isClosed) await room.connect(grant);
      // A disconnect during the connecting has already set 'failed', and a leave 'closed'. Neither
      // may turn into 'live'.
      if (this.state === 'joining') this.state = 'live';
      // Plays the tracks that are already there and shows the card; on a closed or failed stay it
      // does nothing.
      this.#follow({ type: 'changed' });
    } catch (failure) {
      if (this.#isClosed) return;
      const { name, message } = failure instanceof Error ? failure : new Error(String(failure));
      logger.warn(
        '[office-event] media connect failed',
        `${name}: ${message.slice(0, LOGGED_LENGTH)}`,
      );
      this.#fail();
    }
  }

  show(): void {
    if (this.state === 'closed') return;
    // The room counts only while live. In any other phase the card gets no screen, no permissions
    // and nothing switched on.
    const room = this.state === 'live' ? this.#room : undefined;
    const shared = room && receivedTracks(room).find(({ source }) => source === 'screen');
    patchOfficeEvent(this.eventId, {
      phase: this.state,
      needsGesture: this.state === 'live' && this.#needsGesture,
      canSpeak: room?.permissions?.audio ?? false,
      speaking: room !== undefined && this.sources?.isOn('microphone') === true,
      screen: shared?.media ?? null,
      canShare: room?.permissions ? mayPublish(room.permissions, 'screen') : false,
      sharing: room !== undefined && this.sources?.isOn('screen') === true,
      canRaiseHand: this.#terms.audienceSpeech !== 'off',
      screenEntityId: this.#terms.screenEntityId,
    });
  }

  async close(): Promise<void> {
    // Set before disconnecting, or #follow would take the resulting 'disconnected' for a failure.
    this.state = 'closed';
    this.#silence();
    await tolerate('Leaving an event', this.#room?.disconnect());
  }

  #follow({ type }: RoomEvent): void {
    if (this.#isClosed || this.state === 'failed' || !this.#room) return;
    if (type === 'disconnected') {
      logger.warn('[office-event] media disconnected');
      this.#fail();
      return;
    }
    if (type === 'withdrawn') void this.sources?.release('microphone');
    this.sources?.releaseForbidden();
    this.audio.play(receivedTracks(this.#room));
    this.show();
  }

  #fail(): void {
    // The stay remains current, so a new join to the same event finds 'failed', closes it and
    // starts over.
    this.state = 'failed';
    this.#silence();
    this.show();
  }

  #silence(): void {
    this.#ending.abort();
    this.sources?.dispose();
    this.audio.clear();
  }
}

/**
 * Comparing a stay with this after a wait tells whether a newer join or a leave came in between.
 */
let current: EventStay | null = null;

/**
 * Spread over the card on an offer and on leaving, so that nothing of an earlier connection
 * lingers, such as a raised hand.
 */
const NOTHING_YET = {
  needsGesture: false,
  canSpeak: false,
  speaking: false,
  canShare: false,
  sharing: false,
  canRaiseHand: false,
  handRaised: false,
  screen: null,
  screenEntityId: null,
};

/**
 * Puts the event on the card, in place of any other. Its sound is joined apart, unless the person
 * has left it: every new connection offers it again.
 */
export function offerOfficeEvent({ eventId, name, role }: EventOffer): { isWanted: boolean } {
  // A repeated offer of the same event leaves the running stay alone.
  if (current && current.eventId !== eventId) void leaveOfficeEventMedia();
  const { event } = visitorWorldStore.getState();
  // With event A on the card in phase 'left', an offer of A gives false and an offer of B gives
  // true.
  const isWanted = event?.eventId !== eventId || event.phase !== 'left';
  const phase = isWanted ? 'joining' : 'left';
  visitorWorldStore.setState({ event: { eventId, name, role, phase, ...NOTHING_YET } });
  // The card has just been reset to 'joining', so a running stay writes its real state back.
  if (current?.state === 'live') current.show();
  return { isWanted };
}

/**
 * Does nothing once the card shows another event or none, so a late answer cannot alter the wrong
 * card.
 */
export function patchOfficeEvent(eventId: string, patch: Partial<OfficeEventState>): void {
  visitorWorldStore.setState(({ event }) => ({
    event: event?.eventId === eventId ? { ...event, ...patch } : event,
  }));
}

/** Never rejects: the card tells how it went. The newest join wins. */
export async function joinOfficeEventMedia(
  eventId: string,
  fetchGrant: (eventId: string) => Promise<EventGrant>,
): Promise<void> {
  // A stay that is joining or live is kept and only shown again.
  if (current?.eventId === eventId && current.state !== 'failed') return current.show();
  const left = leaveOfficeEventMedia();
  const stay = new EventStay(eventId);
  // Set before the wait: if B is joined while A still waits here, A finds B current and fetches no
  // grant.
  current = stay;
  await left;
  if (current === stay) await stay.connect(() => fetchGrant(eventId));
}

async function leaveOfficeEventMedia(): Promise<void> {
  const stay = current;
  // Emptied before the wait, so a join that follows at once is not undone by this leave.
  current = null;
  if (stay) await Promise.all([stay.close(), spatialVoice.setPrivate(false, 'event')]);
}

/** The person's own choice. The card stays, as their way back. */
export function leaveOfficeEvent({ eventId }: Pick<OfficeEventState, 'eventId'>): void {
  void leaveOfficeEventMedia();
  // The stay has been marked closed by now, before its first wait, so it cannot write over 'left'.
  patchOfficeEvent(eventId, { phase: 'left', ...NOTHING_YET });
}

export function closeOfficeEvent(): void {
  void leaveOfficeEventMedia();
  visitorWorldStore.setState({ event: null });
}

/** To be called in a gesture. While the browser still refuses, the button stays. */
export function playOfficeEventAudio(): Promise<void> {
  return tolerate('Playing an event', current?.audio.resume());
}

/** Rejects when the microphone cannot be opened. */
export function setOfficeEventSpeaking(on: boolean): Promise<void> {
  return turn('microphone', on);
}

/** Rejects when there is nothing to show, also because the choice was cancelled. */
export function shareOfficeEventScreen(on: boolean): Promise<void> {
  return turn('screen', on);
}

async function turn(source: 'microphone' | 'screen', on: boolean): Promise<void> {
  // Held on to, so that the card update below concerns the stay that was asked, even if another
  // becomes current meanwhile.
  const stay = current;
  try {
    await stay?.sources?.turn(source, on);
  } finally {
    // Runs after a failure too, so the buttons match what is really on; the rejection still
    // reaches the caller.
    stay?.show();
  }
}
