import type { ChatChange, ChatTyping } from '#contracts/communications/chat.ts';
import type { SupportChange, SupportSignal } from '#contracts/support/support.ts';
import type { Store } from '#service/store/store.ts';

/** What one area tells the others without knowing them. */
export interface ServiceEventMap {
  /** Signed out, or ended by a new password. */
  sessionEnded: { sessionId: string; accountId: string };
  /** A page is before somebody's eyes. It says so each minute. */
  pageSeen: { organizationId: string; accountId: string; sessionId: string };
  /** The name or the look. */
  accountChanged: { accountId: string };
  /** An account or an AI Employee. */
  renamed: { id: string; name: string };
  /** Joined, was removed, or has other rights now. */
  memberChanged: { organizationId: string; memberId: string; accountId: string };
  /** Each is only for the people named. */
  chatChanged: {
    organizationId: string;
    personIds: string[];
    change: ChatChange;
    /** Participants who look different now. It is left out when all may do. */
    changedIds?: string[];
  };
  chatTyping: { organizationId: string; personIds: string[]; signal: ChatTyping };
  /** An office has a new version. */
  worldPublished: { organizationId: string; worldId: string };
  /** What holds for visitors inside: settings, desks, areas, events, the voice pause or a mute. */
  publicOfficeChanged: { organizationId: string };
  /** An AI employee's job, desk or status, or the assistant's settings. */
  aiAgentsChanged: { organizationId: string };
  /** A conversation or a ticket of the support desk. */
  supportChanged: { organizationId: string; change: SupportChange };
  /** Nobody had room for a customer some time ago. */
  supportWaits: { organizationId: string };
  /** Somebody views, types or visits. */
  supportSignal: { organizationId: string; signal: SupportSignal };
}

type EventName = keyof ServiceEventMap;
type Listener<Name extends EventName> = (event: ServiceEventMap[Name]) => void;

export class ServiceEvents {
  readonly #store: Store;
  readonly #listeners: { [Name in EventName]: Set<Listener<Name>> } = {
    sessionEnded: new Set(),
    pageSeen: new Set(),
    accountChanged: new Set(),
    renamed: new Set(),
    memberChanged: new Set(),
    chatChanged: new Set(),
    chatTyping: new Set(),
    worldPublished: new Set(),
    publicOfficeChanged: new Set(),
    aiAgentsChanged: new Set(),
    supportChanged: new Set(),
    supportWaits: new Set(),
    supportSignal: new Set(),
  };

  constructor(store: Store) {
    this.#store = store;
  }

  /** Gives the way to stop listening. */
  on<Name extends EventName>(name: Name, listener: Listener<Name>): () => void {
    this.#listeners[name].add(listener);
    return () => this.#listeners[name].delete(listener);
  }

  /** Listeners hear of it once the change is saved, and never when the request fails. */
  emit<Name extends EventName>(name: Name, event: ServiceEventMap[Name]): void {
    for (const listener of this.#listeners[name]) this.#store.afterCommit(() => listener(event));
  }
}
