import type { MediaPermissions, PeopleChoice, TrackSource } from './media.ts';

// How the local service connects the people of a small room directly. Both sides always state the
// whole of what they know, so nothing has to be replayed after a cut connection.

/** A grant whose address has this path is for directly connected peers. */
export const SIGNALLING_PATH = '/api/v1/media/peers';

export interface OfferedTrack {
  id: string;
  source: TrackSource;
  muted: boolean;
}

/** What a participant offers and asks for. The service decides what comes of it. */
export interface PeerWishes {
  tracks: OfferedTrack[];
  listeners: PeopleChoice;
  listensTo: PeopleChoice;
  speaking: boolean;
}

export interface PeerSummary {
  identity: string;
  name: string;
  speaking: boolean;
  tracks: OfferedTrack[];
}

/** One track on its way to one person, over a connection of its own. */
export interface Feed {
  id: string;
  trackId: string;
  from: string;
  to: string;
}

export interface PeerRoomState {
  identity: string;
  name: string;
  permissions: MediaPermissions;
  others: PeerSummary[];
  /** Only those that this participant sends or receives. */
  feeds: Feed[];
}

export type FeedSignal =
  | { kind: 'offer' | 'answer'; sdp: string }
  | { kind: 'candidate'; candidate: string; sdpMid: string | null };

export type PeerMessage =
  | { type: 'join'; token: string; wishes: PeerWishes }
  | { type: 'wishes'; wishes: PeerWishes }
  | { type: 'signal'; feedId: string; signal: FeedSignal }
  /** The feed's connection has failed: both ends are to begin anew. */
  | { type: 'renew'; feedId: string }
  | { type: 'data'; topic: string; bytes: number[] }
  | { type: 'ping' };

export type ClosingReason = 'refused' | 'full' | 'replaced' | 'removed';

export type SignallingMessage =
  /** The token lets this participant back in after a cut, when the grant may have run out. */
  | { type: 'joined'; returnToken: string; room: PeerRoomState }
  | { type: 'room'; room: PeerRoomState }
  | { type: 'signal'; feedId: string; signal: FeedSignal }
  | { type: 'data'; from: string | null; topic: string; bytes: number[] }
  | { type: 'closed'; reason: ClosingReason }
  | { type: 'pong' };
