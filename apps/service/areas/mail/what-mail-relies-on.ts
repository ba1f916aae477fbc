import type { RelyingRecord } from '#contracts/error-envelope.ts';
import { LIST_OPERATORS, type SegmentDefinition } from '#contracts/mail/audience/segments.ts';
import type { Campaign, CampaignStatus } from '#contracts/mail/campaigns/campaigns.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { RecordToGo } from '#service/records/relying-records.ts';
import { attributesOf } from './audience/contacts/attributes.ts';
import { signupFormsOf } from './audience/forms/signup-forms.ts';
import { rulesOf } from './audience/segments/segment-matching.ts';
import { segmentsInUse } from './audience/segments/segments.ts';
import { automationsOf, type StoredAutomation } from './automations/automation-records.ts';
import { campaignsOf } from './campaigns/campaigns.ts';
import { variantsOf } from './campaigns/preparing/checks.ts';

/** Until its mail has left: whom it goes to, and whom it leaves out, is asked for each one. */
const UNSENT: readonly CampaignStatus[] = ['draft', 'ready', 'scheduled', 'sending', 'paused'];

type Wanted = (record: RecordToGo) => boolean;

/** Campaigns that are not sent yet, what members have switched on, and rules of segments. */
export function mailRelyingOn(company: CompanyContext, record: RecordToGo): RelyingRecord[] {
  const key = record.kind === 'mail-attribute' && attributesOf(company).get(record.id).key;
  /** Attributes are named by their key wherever they are used. */
  const isIt: Wanted = ({ kind, id }) => kind === record.kind && id === (key || record.id);
  const campaigns = UNSENT.flatMap((status) =>
    campaignsOf(company).where({ archived: false, status }),
  ).filter((campaign) => {
    if (audienceOf(campaign).some(isIt)) return true;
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
    .filter((automation) => partsOf(automation).some(isIt));
  // A rule about something that is gone matches nobody, and no page would say so.
  const segments = segmentsInUse(company).filter(({ definition }) =>
    askedBy(definition).some(isIt),
  );
  return [
    ...campaigns.map(linked('campaigns')),
    ...segments.map(linked('segments')),
    ...forms.map(linked('forms')),
    ...automations.map(linked('automations')),
  ];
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
