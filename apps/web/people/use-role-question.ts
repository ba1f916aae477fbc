import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { memberRoleLabel } from './member-rules.ts';
import type { Members } from './use-members.ts';

/** A role can hold every right, "Owner" among them: no press in a menu gives it at once. */
export function useRoleQuestion(members?: Members | null) {
  const { t } = useText();
  const { ask, dialog } = useConfirm();
  const askForRole = (name: string, key: string, onYes: () => void, act = t('changeRoleTitle')) => {
    const role = memberRoleLabel(t, key, members?.roleNames);
    ask({ title: act, lead: t('confirmRole', { name, role }), confirm: act }, onYes);
  };
  /** For forms in which the role stands beside what is sent. */
  const askForOwner: typeof askForRole = (name, key, onYes, act) =>
    key === 'owner' ? askForRole(name, key, onYes, act) : onYes();
  return { askForRole, askForOwner, dialog };
}
