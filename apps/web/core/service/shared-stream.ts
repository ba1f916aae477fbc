import { pause } from '#core/async/pause.ts';
import { logger } from '#core/kit/logger.ts';
import { expectSuccess } from './api-error.ts';
import { readNamedEvents } from './event-stream.ts';

export interface StreamOptions {
  /** `data` is parsed JSON, and nobody has checked its form. */
  onEvent(name: string, data: unknown): void;
  /** At each change. Events may have been missed before it turns true. */
  onConnected?(isConnected: boolean): void;
  /** The stream counts as connected from this event on, rather than from its answer. */
  readyEvent?: string;
  /** The wait doubles with each failure in a row. */
  retry: { firstMs: number; longestMs: number; jitterMs?: number };
}

type News = { kind: 'event'; name: string; data: unknown } | { kind: 'state'; isUp: boolean };

/**
 * Follows an event stream until the returned function is called. A browser keeps only six
 * connections to a server, so all followers of one address share one, across tabs: whoever holds
 * the lock reads and tells the others, and the next takes over when it leaves.
 */
export function followStream(address: string, options: StreamOptions): () => void {
  const lifetime = new AbortController();
  const { signal } = lifetime;
  const name = `velkari.stream ${address}`;
  // Pages that are not served securely have no locks, and each reads for itself.
  const channel = navigator.locks ? new BroadcastChannel(name) : undefined;
  let isUp: boolean | undefined;
  let isReader = false;

  function hear(news: News): void {
    if (news.kind === 'event') options.onEvent(news.name, news.data);
    else if (news.isUp !== isUp) {
      isUp = news.isUp;
      options.onConnected?.(isUp);
    }
  }

  function tell(news: News): void {
    if (signal.aborted) return;
    channel?.postMessage(news);
    hear(news);
  }

  function read(): Promise<void> {
    isReader = true;
    if (isUp) tell({ kind: 'state', isUp: false });
    return keepReading(address, options, tell, signal);
  }

  channel?.addEventListener('message', ({ data }: MessageEvent<News | { kind: 'joined' }>) => {
    if (data.kind !== 'joined') hear(data);
    else if (isReader && isUp !== undefined) tell({ kind: 'state', isUp });
  });
  channel?.postMessage({ kind: 'joined' });
  (channel ? navigator.locks.request(name, { signal }, read) : read()).catch((failure) => {
    if (!signal.aborted) logger.warn('Could not follow a stream', failure);
  });

  return () => {
    lifetime.abort();
    channel?.close();
  };
}

async function keepReading(
  address: string,
  { readyEvent, retry }: StreamOptions,
  tell: (news: News) => void,
  signal: AbortSignal,
): Promise<void> {
  let failures = 0;
  const markUp = () => {
    failures = 0;
    tell({ kind: 'state', isUp: true });
  };
  while (!signal.aborted) {
    try {
      const headers = { Accept: 'text/event-stream' };
      const answer = await fetch(address, { credentials: 'include', headers, signal });
      await expectSuccess(answer);
      if (!readyEvent) markUp();
      await readNamedEvents(answer, (name, data) => {
        if (name === readyEvent) markUp();
        else if (data !== undefined) tell({ kind: 'event', name, data });
      });
    } catch (failure) {
      if (signal.aborted) return;
      logger.debug('A stream broke off', failure);
    }
    tell({ kind: 'state', isUp: false });
    const waitMs = Math.min(retry.longestMs, retry.firstMs * 2 ** failures++);
    await pause(waitMs + Math.random() * (retry.jitterMs ?? 0), signal);
  }
}
