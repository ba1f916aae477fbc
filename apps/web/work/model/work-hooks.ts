/*
 * Gives Work's components what depends on the member and company: permissions, the service calls,
 * the people to assign, and settings kept on the device. The workspace supplies the company, which
 * selects the cached calls and forms part of each storage key. `useAssignees` builds on the
 * permissions and the calls, so it asks the service for nothing that the member could not use.
 */
import { useCallback, useMemo, useState } from 'react';
import type { Permission } from '#contracts/accounts/session.ts';
import { TASK_PRIORITIES, TASK_STATUSES } from '#contracts/work/work.ts';
import { deviceStorage } from '#core/browser/web-storage.ts';
import { usePeople } from '#core/resources/use-people.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { PRIORITY_LABELS, TASK_STATUS_LABELS } from './status-looks.ts';
import { type WorkApi, workApi } from './work-api.ts';

export function useWorkPermissions() {
  const { permissions } = useWorkspace().membership;
  // Rebuilt when the list of permissions changes, so components can hold on to the object between
  // renders.
  return useMemo(() => {
    const has = (permission: Permission) => permissions.includes(permission);
    return {
      has,
      manage: has('tasks.approve') || has('tasks.admin'),
      createTask: has('tasks.create'),
      updateTask: has('tasks.update'),
      deleteTask: has('tasks.delete'),
      createProject: has('projects.create'),
      updateProject: has('projects.update'),
      deleteProject: has('projects.delete'),
      files: has('files.read'),
      uploadFiles: has('files.create'),
      crm: has('crm.read'),
      sales: has('sales.read'),
    };
  }, [permissions]);
}

/**
 * Lives outside the components because callers list the api among their dependencies. A new object
 * on every render would make them load again each time.
 */
const apis = new Map<string, WorkApi>();

/** One for each company, since every row of a long list asks for it. */
export function useWorkApi(): WorkApi {
  const { organizationId } = useWorkspace();
  const api = apis.get(organizationId) ?? workApi(organizationId);
  apis.set(organizationId, api);
  return api;
}

/** Ready without data for a member who may not create tasks. */
export function useAssignees(enabled = true) {
  const api = useWorkApi();
  // When either condition fails, the loader gives null without a request, and the last function
  // turns that into an empty list.
  const isWanted = useWorkPermissions().createTask && enabled;
  return usePeople(
    async () => (isWanted ? api.assignees() : null),
    [api, isWanted],
    (scope) => scope?.items ?? [],
  );
}

/** Kept on the device for this member and company. What is stored may be any text. */
export function useWorkViewSetting(key: string, fallback: string) {
  const { organizationId, me } = useWorkspace();
  const entry = `velkari:work:${organizationId}:${me.user.id}:${key}`;
  // Held under the entry's name, so after a change of company or key the old choice no longer
  // matches and the stored value is read instead.
  const [chosen, setChosen] = useState<Record<string, string>>({});
  const stored = useMemo(() => deviceStorage.getItem(entry), [entry]);
  const setValue = useCallback(
    (value: string) => {
      setChosen({ [entry]: value });
      deviceStorage.setItem(entry, value);
    },
    [entry],
  );
  // The choice made here comes first, then the stored text, then `fallback`; an empty text is
  // passed over. Callers must check the result, as nothing here limits it to known values.
  return [chosen[entry] || stored || fallback, setValue] as const;
}

export function useWorkOptions() {
  const { t } = useText();
  return {
    statuses: TASK_STATUSES.map((value) => ({ value, label: t(TASK_STATUS_LABELS[value]) })),
    priorities: TASK_PRIORITIES.map((value) => ({ value, label: t(PRIORITY_LABELS[value]) })),
  };
}
