/*
 * Shares one event stream per company among the listeners on a page and hands each parsed event to
 * those of its topic. The first listener opens the connection and the last to leave closes it; in
 * between, a change of listeners may swap the quiet address for the full one after a settling
 * time. When the connection drops, a timer announces a general change at intervals, and the return
 * of the connection announces one more, so that screens can load what they missed.
 */
import { useEffect, useEffectEvent } from 'react';
import {
  type ChangeEvent,
  type PresenceSignal,
  SUPPORT_STREAM_SCHEMA,
  type SupportEvent,
  type TypingSignal,
  type VisitorSignal,
} from '#contracts/support/support.ts';
import { productApi } from '#core/service/product-api.ts';
import { followStream } from '#core/service/shared-stream.ts';
import { parseSupportEvent } from './support-events.ts';

const SUPPORT_RETRY_MAX_MS = 30_000;
const SUPPORT_POLL_MS = 20_000;
const SUPPORT_SETTLE_MS = 500;
const RETRY = { firstMs: 1000, longestMs: SUPPORT_RETRY_MAX_MS, jitterMs: 1000 };

/** Without ids: anything may have changed. */
const ANY_CHANGE: SupportEvent = {
  v: SUPPORT_STREAM_SCHEMA,
  type: 'support.changed',
  conversationId: null,
  ticketId: null,
  reason: 'conversation',
};

export interface SupportTopics {
  changes: ChangeEvent;
  /** The same events, for listeners that a quiet stream is enough for. */
  alerts: ChangeEvent;
  typing: TypingSignal;
  presence: PresenceSignal;
  visitors: VisitorSignal;
}

export type SupportTopic = keyof SupportTopics;
type Listener<Topic extends SupportTopic> = (event: SupportTopics[Topic]) => void;

/** A company's one stream, open while anybody on the page listens. */
export class SupportStream {
  readonly #address: string;
  readonly #follow: typeof followStream;
  readonly #listeners: { [Topic in SupportTopic]: Set<Listener<Topic>> } = {
    changes: new Set(),
    alerts: new Set(),
    typing: new Set(),
    presence: new Set(),
    visitors: new Set(),
  };
  /**
   * Remembers which address was opened, to compare with what the present listeners need; null
   * while the stream is closed.
   */
  #connection: { quiet: boolean; stop(): void } | null = null;
  #poll: ReturnType<typeof setInterval> | undefined;
  #settle: ReturnType<typeof setTimeout> | undefined;

  constructor(address: string, follow = followStream) {
    this.#address = address;
    this.#follow = follow;
  }

  /** Gives the way to stop listening. A listener must not throw. */
  subscribe<Topic extends SupportTopic>(topic: Topic, listener: Listener<Topic>): () => void {
    // Added before anything is opened, because the choice between the quiet and the full address
    // looks at who is listening.
    this.#listeners[topic].add(listener);
    if (this.#connection) this.#reconcile();
    else this.#open();
    return () => {
      this.#listeners[topic].delete(listener);
      if (this.#size > 0) this.#reconcile();
      else this.#close();
    };
  }

  get #size(): number {
    return Object.values(this.#listeners).reduce((sum, listeners) => sum + listeners.size, 0);
  }

  /**
   * A single listener on another topic makes the two counts differ, and the full stream is needed.
   */
  get #alertsOnly(): boolean {
    return this.#size === this.#listeners.alerts.size;
  }

  /** Waits a moment: between two pages all listeners leave and others come. */
  #reconcile(): void {
    // Each arrival or departure starts the wait anew, so a burst of them leads to one decision.
    clearTimeout(this.#settle);
    this.#settle = setTimeout(() => {
      // If one desk page gives way to another, both sides are false and the connection stays. If a
      // desk joins the bell, quiet is true against false, and the stream is opened again at the
      // other address.
      if (this.#connection?.quiet === this.#alertsOnly) return;
      this.#close();
      this.#open();
    }, SUPPORT_SETTLE_MS);
  }

  #open(): void {
    const quiet = this.#alertsOnly;
    // What came before it stood, too, while the screens were loading.
    let mayHaveMissed = true;
    const stop = this.#follow(quiet ? `${this.#address}?presence=0` : this.#address, {
      retry: RETRY,
      onEvent: (_name, data) => this.#deliver(parseSupportEvent(data)),
      onConnected: (isConnected) => {
        // Set before the catch-up below, so the timer is already off when the listeners are called
        // on a reconnection.
        this.#setPolling(!isConnected);
        // The service repeats nothing, so screens load what they missed.
        if (isConnected && mayHaveMissed) this.#deliver(ANY_CHANGE);
        // After a drop the next connection catches up once; a repeated report of being connected
        // delivers nothing more.
        mayHaveMissed = !isConnected;
      },
    });
    this.#connection = { quiet, stop };
  }

  #close(): void {
    // Without this, a pending settle timer would open the stream again after the last listener had
    // left.
    clearTimeout(this.#settle);
    this.#setPolling(false);
    this.#connection?.stop();
    this.#connection = null;
  }

  #setPolling(isOn: boolean): void {
    // Clearing first keeps repeated reports of a lost connection from piling up timers; each such
    // report starts the 20 seconds anew.
    clearInterval(this.#poll);
    if (isOn) this.#poll = setInterval(() => this.#deliver(ANY_CHANGE), SUPPORT_POLL_MS);
  }

  #deliver(event: SupportEvent | null): void {
    if (event?.type === 'support.typing') this.#emit('typing', event);
    if (event?.type === 'support.presence') this.#emit('presence', event);
    if (event?.type === 'support.visitor') this.#emit('visitors', event);
    // Data that could not be parsed arrives as null and ends here too, without reaching a
    // listener.
    if (event?.type !== 'support.changed') return;
    this.#emit('changes', event);
    this.#emit('alerts', event);
  }

  #emit<Topic extends SupportTopic>(topic: Topic, event: SupportTopics[Topic]): void {
    for (const listener of this.#listeners[topic]) listener(event);
  }
}

/**
 * A stream stays in the map after it has closed; the next subscriber opens the same object again.
 */
const streams = new Map<string, SupportStream>();

function getSupportStream(organizationId: string): SupportStream {
  const stream =
    streams.get(organizationId) ??
    new SupportStream(productApi.support(organizationId).streamUrl());
  streams.set(organizationId, stream);
  return stream;
}

/** Calls the newest `listener`; without a company it does not listen. */
export function useSupportTopic<Topic extends SupportTopic>(
  organizationId: string | null,
  topic: Topic,
  listener: Listener<Topic>,
): void {
  // Lets the effect below leave the listener out of its dependencies, so a new function on each
  // render does not cause a new subscription.
  const onEvent = useEffectEvent(listener);
  useEffect(() => {
    if (!organizationId) return;
    // The wrapper is a new function for each subscription. Two components that pass the same
    // listener thus count as two in the topic's set, and one can leave without silencing the
    // other.
    return getSupportStream(organizationId).subscribe(topic, (event) => onEvent(event));
  }, [organizationId, topic]);
}

export function useSupportAlerts(
  organizationId: string | null,
  listener: Listener<'alerts'>,
  enabled = true,
): void {
  // Passing null switches the listening off; as the id is a dependency of the effect, a change of
  // enabled subscribes or leaves.
  useSupportTopic(enabled ? organizationId : null, 'alerts', listener);
}
