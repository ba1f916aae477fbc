import { useNews } from '#core/live/use-news.ts';
import { type ResourceState, useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { workApi } from '#work/model/work-api.ts';
import { LISTED } from './home-rules.ts';

export const NOTIFICATIONS_LISTED = 6;

export type MyWorkSource = ReturnType<typeof useMyWork>;
export type ProjectsSource = ReturnType<typeof useProjects>;
export type WorldsSource = ReturnType<typeof useHomeWorlds>;

/** Follows colleagues. Asks nothing, and holds nothing, for a member who may not see it. */
export function useSource<Value>(load: (org: string) => Promise<Value>, isWanted = true) {
  const { organizationId } = useWorkspace();
  const source = useResource(
    async () => (isWanted ? load(organizationId) : null),
    [organizationId, isWanted],
  );
  useNews(() => isWanted && source.reload());
  return source;
}

/** Its first answer has not come yet. */
export function isAwaited({ state, isRefreshing }: ResourceState<unknown>): boolean {
  return state === 'loading' && !isRefreshing;
}

export function useMyWork() {
  return useSource((org) => workApi(org).my(LISTED), useMay()('tasks.read'));
}

export function useProjects() {
  const filter = { status: 'active', limit: LISTED, sort: 'due' } as const;
  return useSource((org) => workApi(org).projects(filter), useMay()('projects.read'));
}

/** The frame takes a failure for an empty list, so an empty one is asked for again. */
export function useHomeWorlds() {
  const worlds = useWorkspace().shared?.worlds;
  const ofFrame = worlds?.length === 0 ? undefined : worlds;
  return useFrameOrOwn(ofFrame, (org) => productApi.worlds(org).list(), useMay()('world.join'));
}

export function useHomeNotifications() {
  const state = useWorkspace().shared?.notifications;
  const load = (org: string) => workApi(org).notifications({ limit: NOTIFICATIONS_LISTED });
  return useFrameOrOwn(state?.failed ? undefined : state, load, true);
}

/** `ofFrame` is null while the dashboard loads it, and undefined where there is none to be had. */
function useFrameOrOwn<Value>(
  ofFrame: Value | null | undefined,
  load: (org: string) => Promise<Value>,
  isAllowed: boolean,
): ResourceState<Value | null> {
  const own = useSource(load, isAllowed && ofFrame === undefined);
  if (ofFrame === undefined) return own;
  return { ...own, state: ofFrame ? 'ready' : 'loading', data: ofFrame };
}
