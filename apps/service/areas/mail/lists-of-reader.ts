import type { AutomationTrigger } from '#contracts/mail/automations/automations.ts';
import type { CampaignStatus } from '#contracts/mail/campaigns/campaigns.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { signupFormsOf } from './audience/forms/signup-forms.ts';
import { listsOfContact } from './audience/lists/contact-lists.ts';
import { rulesOf } from './audience/segments/segment-matching.ts';
import { segmentsOf } from './audience/segments/segments.ts';
import { automationsOf } from './automations/automation-records.ts';
import { campaignsOf } from './campaigns/campaigns.ts';

/** Unless some of its mail had left before. */
const HELD_BACK: readonly CampaignStatus[] = ['draft', 'ready', 'cancelled', 'failed'];

/**
 * The lists through which mail comes to somebody, and which they may leave. All others are the
 * company's own affair.
 */
export function listsOfReader(company: CompanyContext, contactId: string) {
  // Also a letter that has not reached them so far: whoever leaves another one keeps it. What nobody
  // ever let go may name lists that readers are not to hear of.
  const audiences = campaignsOf(company)
    .all()
    .flatMap(({ status, sendStartedAt, audience }) =>
      sendStartedAt || !HELD_BACK.includes(status) ? audience : [],
    );
  const rules = audiences
    .flatMap(({ includeSegments }) => includeSegments)
    .flatMap((id) => segmentsOf(company).find(id) ?? [])
    .flatMap(({ definition }) => rulesOf(definition));
  const bringing = new Set([
    ...audiences.flatMap(({ includeLists }) => includeLists),
    ...rules.flatMap(({ operator, value }) => (operator === 'in_list' ? String(value) : [])),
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
