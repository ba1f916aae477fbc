/*
 * Checks once, before a template is used for many people, that the caller may create envelopes,
 * that the shared role fits and that the template can be sent. It returns the template when all
 * checks pass and throws at the first that fails.
 */
import type { SignFixedRecipient } from '#contracts/sign/requests/envelope-requests.ts';
import { mainRolesOf } from '#rules/sign/role-rules.ts';
import { mayCreate } from '#service/areas/sign/envelope/access.ts';
import {
  demandSendableWith,
  type StoredTemplate,
  templatesOf,
} from '#service/areas/sign/templates.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { forbidden, Refusal } from '#service/frame/refusals.ts';

interface TemplateUse {
  templateId: string;
  /** That which each listed person or visitor takes. */
  roleId: string;
  fixedRecipients: SignFixedRecipient[];
  isForMembers?: boolean;
}

/** Refuses now what would otherwise fail later, for every row or visitor alike. */
export function openTemplateForMany(caller: MemberContext, use: TemplateUse): StoredTemplate {
  if (!mayCreate(caller)) throw forbidden();
  const { templateId, roleId, fixedRecipients, isForMembers } = use;
  const template = templatesOf(caller).get(templateId);
  if (!mainRolesOf(template).some(({ id }) => id === roleId))
    throw new Refusal(400, 'SIGN_TEMPLATE_ROLES', 'This role neither signs nor approves.');
  const { id, name, email } = caller.account;
  // The real people are not known yet, so the caller's own name and address fill the role for the
  // check. Their user id goes along only when the role is meant for members.
  const anybody = { roleId, name, email, userId: isForMembers ? id : undefined };
  demandSendableWith(caller, template, [...fixedRecipients, anybody]);
  return template;
}
