/*
 * Turns an envelope into a reusable template, and a template back into a draft envelope.
 * `templateContentOf` keeps the recipients' ids as role ids; `castRoles` later puts one person
 * into each role under a fresh id and moves every reference along. Both `draftFromTemplate` and
 * the check before it, `demandSendableWith`, go through `castRoles`, so they refuse the same wrong
 * casting. Documents are copied both when a template's content is made and when a draft is made
 * from it.
 */
import { randomUUID } from 'node:crypto';
import type { SignFixedRecipient } from '#contracts/sign/requests/envelope-requests.ts';
import type { SignField, SignTemplate } from '#contracts/sign/sign.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';
import { createDraft, emptyField, newRecipient } from './envelope/drafts.ts';
import {
  inRoutingOrder,
  type StoredDocument,
  type StoredEnvelope,
  type StoredRecipient,
} from './envelopes.ts';
import { demandSendable } from './sending/send-checks.ts';

type TemplateRole = Pick<StoredRecipient, 'id' | 'role' | 'routingOrder' | 'witnessFor'> & {
  label: string;
};

/** The `recipientId` of its fields and requested files is the id of a role. */
export interface TemplateContent
  extends Pick<StoredEnvelope, 'locale' | 'documents' | 'attachmentRequests'> {
  roles: TemplateRole[];
  fields: SignField[];
}

export interface StoredTemplate
  extends TemplateContent,
    Omit<SignTemplate, 'roles' | 'fieldCount'> {
  createdBy: string;
}

const ROLE_LABELS = {
  en: { signer: 'Signer', approver: 'Approver', viewer: 'Viewer', cc: 'Copy', witness: 'Witness' },
  ar: { signer: 'توقيع', approver: 'اعتماد', viewer: 'اطلاع', cc: 'نسخة', witness: 'شهادة' },
};

export const templatesOf = companyCollection<StoredTemplate>('sign-templates');

export function templateView({
  id,
  name,
  description,
  version,
  roles,
  fields,
  updatedAt,
}: StoredTemplate): SignTemplate {
  const shownRoles = roles.map(({ id, role, label }) => ({ id, role, label }));
  return {
    id,
    name,
    description,
    version,
    updatedAt,
    roles: shownRoles,
    fieldCount: fields.length,
  };
}

/**
 * Without the people, what was written to them and all that they entered, and with copies of the
 * documents of its own.
 */
export function templateContentOf(
  company: CompanyContext,
  envelope: StoredEnvelope,
): TemplateContent {
  const { locale } = envelope;
  // The number in a label is counted over all roles after sorting, not per kind: a signer followed
  // by an approver become "Signer 1" and "Approver 2".
  return {
    locale,
    documents: copiesOf(company, envelope.documents),
    roles: inRoutingOrder(envelope.recipients).map(
      ({ id, role, routingOrder, witnessFor }, index) => ({
        id,
        role,
        routingOrder,
        witnessFor,
        label: `${ROLE_LABELS[locale][role]} ${index + 1}`,
      }),
    ),
    fields: envelope.fields.map(emptyField),
    attachmentRequests: envelope.attachmentRequests.map((request) => ({
      ...request,
      uploaded: null,
    })),
  };
}

/** Every role needs exactly one person. Recipients and fields come in the template's order. */
export function draftFromTemplate(
  company: CompanyContext,
  template: TemplateContent & { name: string },
  {
    senderId,
    people,
    ...fields
  }: { senderId: string; people: readonly SignFixedRecipient[] } & Partial<StoredEnvelope>,
): StoredEnvelope {
  // Comes before the documents are copied, so a wrong casting is refused without copies being
  // made.
  const cast = castRoles(company, template, people);
  // The order of the spreads decides who wins. The caller's `fields` may replace the template's
  // locale and name, but documents, recipients, fields and attachment requests come later and
  // always stem from the template.
  return createDraft(company, senderId, {
    locale: template.locale,
    ...fields,
    title: fields.title ?? template.name,
    documents: copiesOf(company, template.documents),
    ...cast,
  });
}

/** Refuses as making and sending the draft would, but writes nothing. */
export function demandSendableWith(
  company: CompanyContext,
  template: TemplateContent,
  people: readonly SignFixedRecipient[],
): void {
  demandSendable(company, {
    documents: template.documents,
    ...castRoles(company, template, people),
  });
}

function castRoles(
  company: CompanyContext,
  template: TemplateContent,
  people: readonly SignFixedRecipient[],
) {
  // Filled before the first recipient is made, so that a witness can refer to a role further down
  // the list.
  const newIds = new Map(template.roles.map(({ id }) => [id, randomUUID()]));
  const recipientId = (roleId: string) => newIds.get(roleId) ?? roleId;
  const recipients = template.roles.map(({ id, role, routingOrder, witnessFor }) => {
    const person = people.find(({ roleId }) => roleId === id);
    // The two tests together give one person per role. With roles A and B, the people A, A have
    // the right count but leave B unfound; the people A, B, C fill both roles but fail on 3
    // against 2.
    if (!person || people.length !== template.roles.length) {
      throw new Refusal(400, 'SIGN_TEMPLATE_ROLES', 'Choose a recipient for every role.');
    }
    const locale = person.locale ?? template.locale;
    // `role` and `routingOrder` follow the person's own data, so the template decides them
    // whatever was sent.
    const recipient = newRecipient(company, { ...person, locale, role, routingOrder });
    return { ...recipient, id: recipientId(id), witnessFor: witnessFor && recipientId(witnessFor) };
  });
  // The new ids must come after the spread, or the template's own would survive in the draft.
  const anew = <Item extends { recipientId: string }>(item: Item) => ({
    ...item,
    id: randomUUID(),
    recipientId: recipientId(item.recipientId),
  });
  return {
    recipients,
    fields: template.fields.map(anew).map(emptyField),
    attachmentRequests: template.attachmentRequests.map(anew),
  };
}

/** Unsigned. They keep their ids, by which the fields name them. */
function copiesOf(company: CompanyContext, documents: readonly StoredDocument[]): StoredDocument[] {
  return documents.map((document) => ({
    ...document,
    source: company.bytes.copy(document.source),
    final: null,
  }));
}
