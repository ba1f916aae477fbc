import type { SupportChange } from '#contracts/support/support.ts';
import { productApi } from '#core/service/product-api.ts';
import { followStream } from '#core/service/shared-stream.ts';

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
  return followStream(address, {
    retry: RETRY,
    onEvent(_name, event) {
      if (isChange(event)) onChange(event);
    },
  });
}

function isChange(event: unknown): event is SupportChange {
  return (event as { type?: unknown } | null)?.type === 'support.changed';
}
