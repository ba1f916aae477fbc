import type { ResourceState } from './use-resource.ts';

/** With `keep`, the last answer stays on the screen while another filter or range is loading. */
export function keepShown<Value>(resource: ResourceState<Value>): ResourceState<Value> {
  return { ...resource, isRefreshing: resource.state === 'loading' && resource.data !== null };
}
