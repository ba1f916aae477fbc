import type { AutomationTrigger } from '#contracts/mail/automations/automations.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { signupFormsOf } from './audience/forms/signup-forms.ts';
import { listsOfContact } from './audience/lists/contact-lists.ts';
import { automationsOf } from './automations/automation-records.ts';
import { campaignsOf } from './campaigns/campaigns.ts';
import { mailsOf } from './delivery/mails.ts';

/**
 * The lists through which mail comes to somebody, and which they may leave. All others are the
 * company's own affair.
 */
export function listsOfReader(company: CompanyContext, contactId: string) {
  const campaigns = campaignsOf(company).all();
  const mails = new Set<string>(
    mailsOf(company)
      .where({ contactId })
      .map(({ source }) => source),
  );
  const bringing = new Set([
    ...campaigns
      .filter(({ id }) => mails.has(`campaign ${id}`))
      .flatMap(({ audience }) => audience.includeLists),
    ...signupFormsOf(company)
      .where({ archived: false })
      .map(({ listId }) => listId),
    ...automationsOf(company)
      .where({ status: 'active' })
      .map(({ trigger }) => listBehind(company, trigger)),
  ]);
  return listsOfContact(company, contactId).filter(({ id }) => bringing.has(id));
}

/** The list whose readers an automation writes to. Who leaves it leaves its series too. */
export function listBehind(company: CompanyContext, trigger: AutomationTrigger): string | null {
  if (trigger.type === 'list_joined') return trigger.listId;
  if (trigger.type !== 'form_submitted') return null;
  return signupFormsOf(company).find(trigger.formId)?.listId ?? null;
}
