import { useInterval } from './use-interval.ts';

/**
 * Reloads a resource every `everyMs` after its last answer, unless that is null. It waits for a
 * load under way: on a slow line each reload would otherwise drop the answer of the one before.
 */
export function usePolling(
  resource: { state: string; reload(): void },
  everyMs: number | null,
): void {
  useInterval(resource.reload, resource.state === 'loading' ? null : everyMs);
}
