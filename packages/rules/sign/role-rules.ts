import { EMAIL_FORM } from '#contracts/email-address.ts';
import type { SignFixedRecipient } from '#contracts/sign/requests/envelope-requests.ts';
import { MEMBER_PLACEHOLDER_EMAIL, type SignTemplate } from '#contracts/sign/sign.ts';

export interface ActiveMember {
  userId: string;
  name: string;
}

export interface FixedRoleChoice {
  /** Empty for somebody outside the company. */
  userId: string;
  name: string;
  email: string;
}

/** By the id of the role. */
export type FixedRoleChoices = Readonly<Record<string, FixedRoleChoice>>;

export const NO_CHOICE: FixedRoleChoice = { userId: '', name: '', email: '' };

/** Those that each listed person, visitor or employee can take. */
export function mainRolesOf(template: Pick<SignTemplate, 'roles'>): SignTemplate['roles'] {
  return template.roles.filter(({ role }) => role === 'signer' || role === 'approver');
}

/** Null while any role other than the main one lacks its person. */
export function buildFixedRecipients(
  template: Pick<SignTemplate, 'roles'>,
  mainRoleId: string,
  choices: FixedRoleChoices,
  members: readonly ActiveMember[],
): SignFixedRecipient[] | null {
  const roles = template.roles.filter(({ id }) => id !== mainRoleId);
  const recipients = buildTemplateRecipients({ roles }, choices, members);
  return recipients?.map((one) => ({ ...one, email: one.email.toLowerCase() })) ?? null;
}

/** Null while any role lacks its person. */
export function buildTemplateRecipients(
  template: Pick<SignTemplate, 'roles'>,
  choices: FixedRoleChoices,
  members: readonly ActiveMember[],
): SignFixedRecipient[] | null {
  const recipients: SignFixedRecipient[] = [];
  for (const { id } of template.roles) {
    const person = chosenPerson(choices[id] ?? NO_CHOICE, members);
    if (!person) return null;
    recipients.push({ roleId: id, ...person });
  }
  return recipients;
}

function chosenPerson(choice: FixedRoleChoice, members: readonly ActiveMember[]) {
  const member = members.find(({ userId }) => userId === choice.userId);
  if (member) return { userId: member.userId, name: member.name, email: MEMBER_PLACEHOLDER_EMAIL };
  const [name, email] = [choice.name.trim(), choice.email.trim()];
  return name && EMAIL_FORM.test(email) ? { name, email } : null;
}
