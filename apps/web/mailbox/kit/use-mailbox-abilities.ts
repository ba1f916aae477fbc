/*
 * Turns the membership's permissions and modules into yes-or-no answers, worked out again when the
 * membership changes.
 */
import { useMemo } from 'react';
import type { Permission } from '#contracts/accounts/session.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useMailboxAbilities() {
  const { membership } = useWorkspace();
  return useMemo(() => {
    // A named module must be there besides the permission: 'files.create' without 'module.files'
    // gives false, as does a membership that has no module list.
    const holds = (permission: Permission, module?: string) =>
      membership.permissions.includes(permission) &&
      (!module || !!membership.modules?.some((one) => one === module));
    return {
      addPersonal: holds('mailbox.create'),
      admin: holds('mailbox.admin'),
      files: holds('files.create', 'module.files'),
      tasks: holds('tasks.create'),
      support: holds('support.create', 'module.support'),
      crmRead: holds('crm.read', 'module.crm'),
      crmCreate: holds('crm.create', 'module.crm'),
      ai: holds('ai.read', 'module.ai'),
    };
  }, [membership]);
}
