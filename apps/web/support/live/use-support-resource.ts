import type { DependencyList } from 'react';
import type { ChangeEvent } from '#contracts/support/support.ts';
import { useInterval } from '#core/async/use-interval.ts';
import { type ResourceState, useResource } from '#core/resources/use-resource.ts';
import { useReloadAfterChanges } from './use-reload-after-changes.ts';

const RETRY_AFTER_MS = 5000;

/**
 * A resource that stays "ready" while it is loaded again. With a `filter`, it reloads after the
 * changes that the filter accepts.
 */
export function useSupportResource<Value>(
  loader: () => Promise<Value>,
  dependencies: DependencyList,
  filter?: (change: ChangeEvent) => boolean,
): ResourceState<Value> {
  const resource = useResource(loader, dependencies);
  // The change that asked for it is not told again.
  useInterval(resource.reload, resource.isStale ? RETRY_AFTER_MS : null);
  useReloadAfterChanges(resource, filter);
  const isKept = resource.isRefreshing || resource.isStale;
  return isKept ? { ...resource, state: 'ready', error: null } : resource;
}
