import type { ResourceState } from './use-resource.ts';

/**
 * With `keep`, the last answer stays on the screen while another filter or range is loading. Not one
 * that `isEmpty`: its "nothing found" would pass for the new answer.
 */
export function keepShown<Value>(
  resource: ResourceState<Value>,
  isEmpty = false,
): ResourceState<Value> {
  if (isEmpty) return resource;
  return { ...resource, isRefreshing: resource.state === 'loading' && resource.data !== null };
}
