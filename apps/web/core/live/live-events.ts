/*
 * Turns frames from the live connection into DOM events on the target it is given. A frame can go
 * out twice: under its own event name if the map has one, and wrapped as `velkari:office` if its
 * type is in `OFFICE_FRAME_TYPES`. Office frames also go into a shared buffer before that event is
 * sent, so a listener already finds the frame there.
 */
import {
  OFFICE_FRAME_TYPES,
  type OfficeFrameType,
  type ServerFrame,
  type ServerPayloads,
} from '#contracts/office/live.ts';

const MAX_OFFICE_EVENTS = 100;

export interface OfficeEvent {
  type: OfficeFrameType;
  payload: object;
}

declare global {
  interface WindowEventMap {
    'velkari:live-joined': CustomEvent<null>;
    'velkari:reaction': CustomEvent<ServerPayloads['player.reacted']>;
    'velkari:communications': CustomEvent<ServerPayloads['communication.changed']>;
    'velkari:communications-typing': CustomEvent<ServerPayloads['communication.typing']>;
    'velkari:voice-hearing': CustomEvent<ServerPayloads['voice.hearing']>;
    'velkari:office': CustomEvent<OfficeEvent>;
  }
}

const EVENT_NAMES = new Map<ServerFrame['type'], keyof WindowEventMap>([
  ['player.reacted', 'velkari:reaction'],
  ['communication.changed', 'velkari:communications'],
  ['communication.typing', 'velkari:communications-typing'],
  ['voice.hearing', 'velkari:voice-hearing'],
]);

/** The office frames since the last join, for overlays that appear after them. */
export const officeEventBuffer: OfficeEvent[] = [];

/** Passes on, as events, the frames that other areas listen for. */
export function announceFrame({ type, payload }: ServerFrame, events: EventTarget): void {
  // Undefined for a type without an entry, which gets no event of its own but may still be an
  // office frame.
  const name = EVENT_NAMES.get(type);
  if (name) events.dispatchEvent(new CustomEvent(name, { detail: payload }));
  if (!isOfficeFrame(type)) return;
  officeEventBuffer.push({ type, payload });
  // One push for each call makes one shift enough: the 101st entry drops the oldest and leaves
  // 100.
  if (officeEventBuffer.length > MAX_OFFICE_EVENTS) officeEventBuffer.shift();
  events.dispatchEvent(new CustomEvent('velkari:office', { detail: { type, payload } }));
}

function isOfficeFrame(type: string): type is OfficeFrameType {
  return OFFICE_FRAME_TYPES.some((officeType) => officeType === type);
}
