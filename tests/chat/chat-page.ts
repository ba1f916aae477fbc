/*
 * Sets up a page without a browser for the tests of the chat engine. openChatPage signs somebody
 * in, replaces the browser's globals and sends each fetch through a Network, which records it and
 * can hold or break it on its way to the service. startEngine then runs engines on that page. They
 * share its window, storage and network, while each has its own state and its own list of incoming
 * conversations.
 */
import { expect, onTestFinished, vi } from 'vitest';
import type { ChatSurface } from '#communications/chat/chat-engine.ts';
import { createChatEngine } from '#communications/chat/engine/create-chat-engine.ts';
import type { ChatTransport } from '#communications/chat/engine/transports.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import { chatClient } from '#service/areas/chat/testing/chat-client.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import type { SampleKey } from '#service/sample/people.ts';
import type { Service } from '#service/service.ts';

/** What lies between a page and the service, and can go wrong. */
class Network {
  /**
   * Can be exchanged while an engine runs, as when a service is started again on the same data.
   */
  service: Service;
  state: 'up' | 'down' | 'losing answers' = 'up';
  /** As "GET conversations", below the chat's own path. */
  readonly requests: string[] = [];
  #hold: { pattern: RegExp; released: Promise<void>; side: 'request' | 'answer' } | null = null;

  constructor(service: Service) {
    this.service = service;
  }

  count(pattern: RegExp): number {
    return this.requests.filter((request) => pattern.test(request)).length;
  }

  /** Keeps the next such request, or its answer, on the way until the returned function is called. */
  hold(side: 'request' | 'answer', pattern: RegExp): () => void {
    let release = () => {};
    this.#hold = { pattern, side, released: new Promise((resolve) => (release = resolve)) };
    return release;
  }

  async carry(url: string, init: RequestInit, credentials: Headers): Promise<Response> {
    // Without a method, a path that ends in communications/conversations becomes "GET
    // conversations".
    const request = `${init.method ?? 'GET'} ${url.replace(/^.*?communications\//, '')}`;
    this.requests.push(request);
    // A hold serves one request and is then spent, even if the network is down. Its pattern must
    // not have the g flag, with which test() remembers its position.
    const hold = this.#hold?.pattern.test(request) ? this.#hold : null;
    if (hold) this.#hold = null;
    // Read once, at the start: a request that sets out under 'losing answers' loses its answer
    // even if the network is up again by its release.
    const { state } = this;
    if (state === 'down') throw new TypeError('Failed to fetch');
    const headers = new Headers(init.headers);
    for (const [name, value] of credentials) headers.set(name, value);
    if (hold?.side === 'request') await hold.released;
    const answer = await this.service.fetch(
      new Request(this.service.origin + url, { ...init, headers }),
    );
    await hold?.released;
    // By now the service has acted, yet the page sees the same failure as when the request never
    // got there.
    if (state === 'losing answers') throw new TypeError('Failed to fetch');
    // An abort by the page has to end a body that is still being read, such as that of a stream.
    const body = answer.body?.pipeThrough(new TransformStream(), {
      signal: init.signal ?? undefined,
    });
    return new Response(body, answer);
  }
}

/** A visible page in which somebody is signed in. */
export async function openChatPage(service: Service, key: SampleKey) {
  const member = await chatClient(service, key);
  const network = new Network(service);
  const page = Object.assign(new EventTarget(), { hidden: false, hasFocus: () => true });
  vi.stubGlobal('window', new EventTarget());
  vi.stubGlobal('document', page);
  vi.stubGlobal('navigator', {});
  vi.stubGlobal('localStorage', emptyStorage());
  vi.stubGlobal('sessionStorage', emptyStorage());
  vi.stubGlobal('fetch', (url: string, init: RequestInit) =>
    network.carry(url, init, member.browser.headers),
  );

  /** It has its list, or its failure, by the time it is returned. */
  async function startEngine(
    transport: ChatTransport = 'poll',
    surface: ChatSurface = 'dashboard',
  ) {
    const incoming: Conversation[] = [];
    const identity = { org: SAMPLE_COMPANY_ID, userId: member.id, surface };
    const engine = createChatEngine(identity, (conversation) => incoming.push(conversation));
    const stops = [engine.start(), engine.follow(transport)];
    const stop = () => {
      // splice empties the list, so after a test has stopped its engine the stop at the end does
      // nothing more.
      for (const one of stops.splice(0)) one();
    };
    onTestFinished(stop);
    const state = engine.store.getState;
    await expect.poll(() => state().status).not.toBe('loading');
    const bodies = () => state().messages.map(({ body }) => body);
    return { ...engine.operations, state, bodies, incoming, stop };
  }

  return { member, network, page, startEngine };
}

/**
 * The methods close over the map and do not use "this", so a test can take them out and wrap them.
 */
function emptyStorage() {
  const items = new Map<string, string>();
  return {
    getItem: (key: string) => items.get(key) ?? null,
    setItem: (key: string, value: string) => items.set(key, value),
    removeItem: (key: string) => items.delete(key),
  };
}

/** As the stream or the office's socket would. */
export function announce(conversationId: string): void {
  window.dispatchEvent(new CustomEvent('velkari:communications', { detail: { conversationId } }));
}
