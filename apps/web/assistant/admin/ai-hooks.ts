/*
 * Wraps the assistant service in hooks for the AI administration pages: permissions, paths, loaded
 * lists and actions. Loading hooks take the api object as a dependency, so they load again when it
 * is replaced.
 */
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { HiringOptions, Named } from '#contracts/assistant/ai-employees.ts';
import { encoded } from '#contracts/calling/api-paths.ts';
import { serviceSettingsPath } from '#core/administration/admin-paths.ts';
import { type RunnerOptions, useAction } from '#core/async/use-action.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { describeAiError } from './ai-employee-texts.ts';

export const NOTICE_MS = 4000;

export function useAiPermissions() {
  const { permissions } = useWorkspace().membership;
  return { admin: permissions.includes('ai.admin'), approve: permissions.includes('ai.approve') };
}

export function useAiPaths() {
  const ai = serviceSettingsPath(useWorkspace().organizationId, 'ailune');
  return { ai, employee: (id: string) => ai + encoded`/employees/${id}` };
}

/**
 * describe and noticeMs follow the spread, so a caller's options cannot override them; reload and
 * the like pass through.
 */
export function useAiAction(options?: RunnerOptions) {
  return useAction({ ...options, describe: describeAiError, noticeMs: NOTICE_MS });
}

export function useAiStatus() {
  const api = useAssistantApi();
  return useResource(() => api.status(), [api]);
}

export function useAiEmployees() {
  const api = useAssistantApi();
  return useResource(() => api.employees(), [api]);
}

/**
 * When disabled, no request is sent and the data is null. Because enabled is a dependency,
 * switching it on starts the load.
 */
export function useHiringOptions(enabled = true) {
  const api = useAssistantApi();
  return useResource(async () => (enabled ? api.hiringOptions() : null), [api, enabled]);
}

/**
 * The id returned is the employeeId, not a member id. Members without one are dropped:
 * [{employeeId: 'e1', name: 'A'}, {employeeId: null, name: 'B'}] gives [{id: 'e1', name: 'A'}].
 */
export function hiringManagers({ members }: HiringOptions): Named[] {
  return members.flatMap(({ employeeId, name }) => (employeeId ? { id: employeeId, name } : []));
}

/** Empty when they cannot be loaded: the form works without them. */
export function useBusinessHoursOptions(): Named[] | undefined {
  const { organizationId } = useWorkspace();
  const load = () => productApi.support(organizationId).businessHours.list();
  return useResource(load, [organizationId]).data ?? undefined;
}
