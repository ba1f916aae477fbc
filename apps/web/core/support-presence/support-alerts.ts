import type { SupportChange } from '#contracts/support.ts';
import { logger } from '#core/kit/logger.ts';
import { expectSuccess } from '#core/service/api-error.ts';
import { readEventStream } from '#core/service/event-stream.ts';
import { productApi } from '#core/service/product-api.ts';

const RETRY = { firstMs: 1000, longestMs: 30_000, jitterMs: 1000 };

/**
 * Hands on the changes of a company's support desk until the returned function is called. It
 * listens quietly: the service does not take the listener for somebody who sits at the desk.
 */
export function followSupportAlerts(
  organizationId: string,
  onChange: (change: SupportChange) => void,
): () => void {
  const address = `${productApi.support(organizationId).streamUrl()}?presence=0`;
  const lifetime = new AbortController();
  const { signal } = lifetime;
  let failures = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function listen() {
    try {
      const headers = { Accept: 'text/event-stream' };
      const answer = await fetch(address, { credentials: 'include', headers, signal });
      await expectSuccess(answer);
      failures = 0;
      await readEventStream(answer, (event) => {
        if (isChange(event)) onChange(event);
      });
    } catch (failure) {
      if (!signal.aborted) logger.debug('The support stream broke off', failure);
    }
    if (!signal.aborted) timer = setTimeout(listen, retryDelayMs(failures++));
  }

  void listen();
  return () => {
    lifetime.abort();
    clearTimeout(timer);
  };
}

function isChange(event: unknown): event is SupportChange {
  return (event as { type?: unknown } | null)?.type === 'support.changed';
}

function retryDelayMs(failures: number): number {
  return Math.min(RETRY.longestMs, RETRY.firstMs * 2 ** failures) + Math.random() * RETRY.jitterMs;
}
