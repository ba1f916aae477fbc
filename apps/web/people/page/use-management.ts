/*
 * Supplies the actions and state behind the card for managing a member. Changing a role and
 * removing somebody both ask first, and only the confirmed answer reaches the service, through the
 * shared runner that also provides busy and error. The caller has to render the returned dialog,
 * or the questions never appear.
 */
import { createElement, type ReactNode } from 'react';
import type { ActionRunner } from '#core/async/use-action.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useHrText } from '#people/hr/hr-texts.ts';
import type { Management } from '#people/panel/manage-card.tsx';
import type { Members } from '#people/use-members.ts';
import { useRoleQuestion } from '#people/use-role-question.ts';
import { LeavingQuestion } from './leaving-question.tsx';

interface AskingManagement extends Management {
  dialog: ReactNode;
}

export function useManagement(
  { run, busy, error }: ActionRunner,
  members: Members | null,
): AskingManagement {
  const { h } = useHrText();
  const { ask, dialog } = useConfirm();
  const { askForRole, dialog: roleDialog } = useRoleQuestion(members);
  const api = productApi.members(useWorkspace().organizationId);
  // Until members is there, no roles are on offer. Of the two dialogs, the one for removal takes
  // precedence.
  return {
    options: members?.grantable ?? [],
    busy,
    error,
    setRole({ membershipId, name }, key) {
      askForRole(name, key, () => void run(() => api.setRole(membershipId, key)));
    },
    remove(member) {
      const { membershipId } = member;
      // The lead is an element, so the held things are loaded when the question is rendered, not
      // beforehand.
      const question = {
        title: h('removeMember'),
        lead: createElement(LeavingQuestion, { member }),
        confirm: h('removeMember'),
        danger: true,
      };
      ask(question, () => void run(() => api.remove(membershipId)));
    },
    dialog: dialog || roleDialog,
  };
}
