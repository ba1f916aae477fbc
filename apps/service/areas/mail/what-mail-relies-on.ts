import type { RelyingRecord } from '#contracts/error-envelope.ts';
import { LIST_OPERATORS, type SegmentDefinition } from '#contracts/mail/audience/segments.ts';
import type { Campaign, CampaignStatus } from '#contracts/mail/campaigns/campaigns.ts';
import { MERGE_TAG } from '#contracts/mail/design/merge-tags.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { RecordToGo } from '#service/records/relying-records.ts';
import { attributesOf } from './audience/contacts/attributes.ts';
import { signupFormsOf } from './audience/forms/signup-forms.ts';
import { rulesOf } from './audience/segments/segment-matching.ts';
import { segmentsInUse } from './audience/segments/segments.ts';
import { automationsOf, type StoredAutomation } from './automations/automation-records.ts';
import { campaignsOf, type StoredCampaign } from './campaigns/campaigns.ts';
import { variantsOf } from './campaigns/preparing/checks.ts';
import { contentOf } from './campaigns/sending/contents.ts';
import { launchesOf } from './campaigns/sending/launches.ts';
import { designFor } from './templates/fixed-designs.ts';
import { messagesOf } from './transactional/messages.ts';

/** Until its mail has left: whom it goes to, and whom it leaves out, is asked for each one. */
const UNSENT: readonly CampaignStatus[] = ['draft', 'ready', 'scheduled', 'sending', 'paused'];

/** Invoices leave once a month. */
const API_HABIT_MS = 31 * DAY_MS;

type Wanted = (record: RecordToGo) => boolean;

/** Campaigns that are not sent yet, what members have switched on, and rules of segments. */
export function mailRelyingOn(company: CompanyContext, record: RecordToGo): RelyingRecord[] {
  const key = record.kind === 'mail-attribute' && attributesOf(company).get(record.id).key;
  /** Attributes are named by their key wherever they are used. */
  const isIt: Wanted = ({ kind, id }) => kind === record.kind && id === (key || record.id);
  /** Readers would find a blank where a text names it. */
  const isNamedIn = (letters: unknown) =>
    !!key && [...JSON.stringify(letters).matchAll(MERGE_TAG)].some(([, name]) => name === key);
  const campaigns = UNSENT.flatMap((status) =>
    campaignsOf(company).where({ archived: false, status }),
  ).filter((campaign) => {
    if (audienceOf(campaign).some(isIt) || isNamedIn(lettersOf(company, campaign))) return true;
    // A draft is checked before it leaves, and one that has begun keeps what it says.
    return (
      campaign.status === 'scheduled' &&
      variantsOf(campaign).some(
        ({ senderId, templateId }) =>
          isIt({ kind: 'mail-sender', id: senderId ?? '' }) ||
          isIt({ kind: 'mail-template', id: templateId ?? '' }),
      )
    );
  });
  const forms = signupFormsOf(company)
    .where({ archived: false, status: 'active' })
    .filter(
      ({ listId, fields }) =>
        isIt({ kind: 'mail-list', id: listId ?? '' }) ||
        fields.some((field) => isIt({ kind: 'mail-attribute', id: field.key })),
    );
  const automations = automationsOf(company)
    .where({ status: 'active' })
    .filter(
      (automation) =>
        partsOf(automation).some(isIt) ||
        automation.steps.some(
          (step) =>
            step.type === 'send_email' &&
            isNamedIn(designFor(company, `automation ${automation.id}`, step.templateId) ?? null),
        ),
    );
  // A rule about something that is gone matches nobody, and no page would say so.
  const segments = segmentsInUse(company).filter(({ definition }) =>
    askedBy(definition).some(isIt),
  );
  return [
    ...campaigns.map(linked('campaigns')),
    ...segments.map(linked('segments')),
    ...forms.map(linked('forms')),
    ...automations.map(linked('automations')),
    ...(record.kind === 'mail-template' ? lastSentByApi(company, record.id) : []),
  ];
}

/** What a campaign says, once that is settled. */
function lettersOf(company: CompanyContext, campaign: StoredCampaign): unknown {
  if (campaign.status === 'scheduled')
    return variantsOf(campaign).map((variant) => contentOf(company, campaign, variant));
  return launchesOf(company).find(campaign.id)?.contents ?? null;
}

/** The company's own software asks for a template by its id, and would be refused from then on. */
function lastSentByApi(company: CompanyContext, templateId: string): RelyingRecord[] {
  const createdAt = { above: timestamp(company.clock, -API_HABIT_MS) };
  const newest = { orderBy: 'createdAt', descending: true } as const;
  const last = messagesOf(company)
    .where({ createdAt }, newest)
    .find((message) => message.templateId === templateId);
  return last ? [{ name: last.subject, link: `mail/transactional/${last.id}` }] : [];
}

function linked(page: string) {
  return ({ id, name }: { id: string; name: string }) => ({ name, link: `mail/${page}/${id}` });
}

function audienceOf({ audience }: Pick<Campaign, 'audience'>): RecordToGo[] {
  const { includeLists, excludeLists, includeSegments, excludeSegments } = audience;
  return [
    ...[...includeLists, ...excludeLists].map((id) => ({ kind: 'mail-list', id }) as const),
    ...[...includeSegments, ...excludeSegments].map(
      (id) => ({ kind: 'mail-segment', id }) as const,
    ),
  ];
}

function partsOf({ trigger, steps }: StoredAutomation): RecordToGo[] {
  return [trigger, ...steps].flatMap((part): RecordToGo | RecordToGo[] => {
    switch (part.type) {
      case 'list_joined':
      case 'add_to_list':
        return { kind: 'mail-list', id: part.listId };
      case 'form_submitted':
        return { kind: 'mail-form', id: part.formId };
      case 'attribute_changed':
      case 'update_attribute':
        return { kind: 'mail-attribute', id: part.key };
      case 'date':
        return { kind: 'mail-attribute', id: part.attributeKey };
      case 'send_email':
        return { kind: 'mail-template', id: part.templateId };
      case 'condition':
        return askedBy(part.rule);
      default:
        return [];
    }
  });
}

function askedBy(definition: SegmentDefinition): RecordToGo[] {
  return rulesOf(definition).flatMap(({ field, operator, value }): RecordToGo[] => [
    ...(LIST_OPERATORS.has(operator) ? [{ kind: 'mail-list', id: String(value) } as const] : []),
    ...(field.startsWith('attr:') ? [{ kind: 'mail-attribute', id: field.slice(5) } as const] : []),
  ]);
}
