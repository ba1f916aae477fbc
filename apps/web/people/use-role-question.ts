import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useHrText } from './hr/hr-texts.ts';
import { memberRoleLabel } from './member-rules.ts';
import type { Members } from './use-members.ts';

/** A role can hold every right, "Owner" among them: no press in a menu gives it at once. */
export function useRoleQuestion(members: Members | null) {
  const { h } = useHrText();
  const { ask, dialog } = useConfirm();
  const askForRole = (name: string, key: string, onYes: () => void) => {
    const role = memberRoleLabel(h, key, members?.roleNames);
    const lead = h('confirmRole', { name, role });
    ask({ title: h('changeRole'), lead, confirm: h('changeRole') }, onYes);
  };
  return { askForRole, dialog };
}
