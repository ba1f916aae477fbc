/** The conversation at the desk where a visitor stands. */
export interface OfficeDeskState {
  /** Of the AI employee or the member. */
  id: string;
  kind: 'ai' | 'member';
  status: 'ready' | 'requested' | 'active' | 'busy' | 'unavailable' | 'declined' | 'ended';
  name: string;
  voice: boolean;
  text: boolean;
  /** @ours An AI employee's first words to whoever walks up. */
  greeting?: string | undefined;
  /** Each approach to a desk is a new one. */
  interactionId: string;
}

export interface OfficeCallRequest {
  interactionId: string;
  visitorName: string;
}

export interface EventOffer {
  eventId: string;
  name: string;
  /** Anything but "audience" is on stage. */
  role: string;
}

/** What the live channel tells of desks and events. */
export interface OfficePayloads {
  'office.desk': OfficeDeskState;
  'office.call_request': OfficeCallRequest;
  'office.call_started': OfficeCallRequest;
  'office.call_ended': { interactionId: string };
  'office.arrival': { name: string };
  'event.available': EventOffer;
  'event.left': { eventId: string };
  'event.full': { name: string };
  'event.hand': { eventId: string; identity: string; name: string; raised: boolean };
}

export type OfficeFrame = {
  [Type in keyof OfficePayloads]: { type: Type; payload: OfficePayloads[Type] };
}[keyof OfficePayloads];
