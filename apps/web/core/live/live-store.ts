import { create, type StoreApi } from 'zustand';
import type {
  AiCheckin,
  AiPresence,
  GuestRequest,
  Knock,
  PlayerState,
  SharedObject,
} from '#contracts/office/live.ts';

export type ConnectionState = 'offline' | 'connecting' | 'reconnecting' | 'connected' | 'failed';

export interface AiWalkPlan extends AiPresence {
  /** On the page's monotonic clock. */
  receivedAt: number;
}

export interface CheckinVisit extends AiCheckin {
  receivedAt: number;
  /** Set by the page once the person follows the visit up. */
  answering?: boolean;
}

/** Collections are replaced, never changed in place: subscribers compare them by identity. */
export interface LiveState {
  /** Movement input pauses while it is true. */
  panelOpen: boolean;
  connection: ConnectionState;
  /** One's own state, as the service last stated it. */
  session: PlayerState | null;
  /** Everybody else, by session id. */
  players: Readonly<Record<string, PlayerState>>;
  objects: Readonly<Record<string, SharedObject>>;
  error: string | null;
  rtt: number | null;
  messagesIn: number;
  messagesOut: number;
  messagesPerSecond: number;
  knocks: readonly Knock[];
  guestRequests: readonly GuestRequest[];
  ai: Readonly<Record<string, AiWalkPlan>>;
  checkinVisit: CheckinVisit | null;
}

export type LiveStore = StoreApi<LiveState>;

function offline(): Omit<LiveState, 'panelOpen' | 'messagesIn' | 'messagesOut'> {
  return {
    connection: 'offline',
    session: null,
    players: {},
    objects: {},
    error: null,
    rtt: null,
    messagesPerSecond: 0,
    knocks: [],
    guestRequests: [],
    ai: {},
    checkinVisit: null,
  };
}

function createLiveStore() {
  return create<LiveState>(() => ({
    ...offline(),
    panelOpen: false,
    messagesIn: 0,
    messagesOut: 0,
  }));
}

export const useLiveStore = createLiveStore();

/** Forgets the world; the panel and the page's message counters stay. */
export function resetLiveStore(store: LiveStore = useLiveStore): void {
  store.setState(offline());
}
