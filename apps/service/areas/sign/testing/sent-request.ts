/*
 * Builds and sends a signature request for tests directly through the store, and reads back what
 * the outbox then holds. `sendRequest` makes the recipient, the paper and the draft and takes the
 * send step, all in one transaction; `lastLinkTo` and `lastCodeTo` find the resulting messages by
 * address. `addPublicLink` saves a public link to a sample template instead, so it needs that
 * template in the store.
 */
import { randomUUID } from 'node:crypto';
import type { FilledField } from '#contracts/sign/sign.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { createDraft, emptyField, newRecipient } from '#service/areas/sign/envelope/drafts.ts';
import type { StoredEnvelope, StoredRecipient } from '#service/areas/sign/envelopes.ts';
import { newSlug, publicLinksIn, type StoredPublicLink } from '#service/areas/sign/public-links.ts';
import { paperWithFields } from '#service/areas/sign/sample/sample-papers.ts';
import { takeStep } from '#service/areas/sign/sending/envelope-steps.ts';
import { templatesOf } from '#service/areas/sign/templates.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { SAMPLE_COMPANY_ID, sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';

export interface RequestOptions {
  /**
   * Laid over the new recipient before the paper is made, so the fields belong to an `id` given
   * here.
   */
  signer?: Partial<StoredRecipient>;
  /** Who acts after the signer. */
  next?: StoredRecipient;
  /** Beside a signature and a date, one below the other. Required unless they say otherwise. */
  fields?: Partial<FilledField>[];
  /** The label of a picture or PDF that the signer must upload. */
  file?: string;
  /**
   * Applied last, so it replaces whatever was built from the other options, `recipients` and
   * `fields` included.
   */
  envelope?: Partial<StoredEnvelope>;
  /** In place of the one-page paper. */
  pdf?: { content: Uint8Array; pageCount: number };
}

const sampleCompany = (service: ServiceContext) => ({
  ...service,
  organizationId: SAMPLE_COMPANY_ID,
});

/** From the owner to one signer with an address of their own. */
export async function sendRequest(service: ServiceContext, options: RequestOptions = {}) {
  const company = sampleCompany(service);
  // The random part keeps several requests in one service apart, since their messages are found by
  // address alone.
  const email = `${randomUUID().slice(0, 8)}@outside.example`;
  const envelope = await service.store.transaction(() => {
    const person = { name: 'Noura Saleh', email, role: 'signer', routingOrder: 1 } as const;
    const signer = { ...newRecipient(company, person), ...options.signer };
    const paper = paperWithFields(company, 'design', [signer.id]);
    const [document, first] = [paper.documents[0], paper.fields[0]];
    if (!document || !first) throw new Error('The paper is empty.');
    const { pdf, fields = [], file } = options;
    // Repeats the page entries of the one-page paper for each page: a `pageCount` of 3 gives three
    // equal entries. Without a `pdf` this is undefined, and spreading it into the document changes
    // nothing.
    const long = pdf && {
      source: company.bytes.keep(pdf.content),
      pages: Array.from({ length: pdf.pageCount }, () => document.pages).flat(),
    };
    // Rows start at y 0.7, 0.735, 0.77 and so on; a height of 0.028 leaves 0.007 between them. The
    // test's own properties come after `emptyField`, so a value given there is kept.
    const more = fields.map((field, row) => ({
      ...emptyField({ ...first, id: randomUUID(), y: 0.7 + row * 0.035, height: 0.028 }),
      ...field,
    }));
    const request = { id: randomUUID(), recipientId: signer.id, required: true, uploaded: null };
    const draft = createDraft(company, samplePerson('owner').accountId, {
      title: 'Design services agreement',
      recipients: options.next ? [signer, options.next] : [signer],
      documents: [{ ...document, ...long }],
      fields: [...paper.fields.map(emptyField), ...more],
      attachmentRequests: file ? [{ ...request, label: file, accept: 'any' }] : [],
      ...options.envelope,
    });
    return takeStep(company, draft, { kind: 'send' });
  });
  return { envelope, email, link: lastLinkTo(service, email) };
}

/**
 * Takes the first match in the order that `outboxIn` gives, or an empty string if no message to
 * this address has a link.
 */
export function lastLinkTo(service: ServiceContext, to: string): string {
  return outboxIn(service).find((message) => message.to === to && message.link)?.link ?? '';
}

/**
 * Skips messages with a link and takes the first six digits in a row: "Code 123456" gives
 * "123456". Without such a message or digits the result is an empty string.
 */
export function lastCodeTo(service: ServiceContext, to: string): string {
  const message = outboxIn(service).find((one) => one.to === to && !one.link);
  return message?.text.match(/\d{6}/)?.[0] ?? '';
}

/** Gives its slug. The visitor takes the first role of a sample template, the owner any other. */
export function addPublicLink(service: ServiceContext, terms: Partial<StoredPublicLink> = {}) {
  const template = templatesOf(sampleCompany(service)).get(
    sampleId('sign template confidentiality'),
  );
  const [visitor, ...others] = template.roles;
  const { accountId: userId, name, email } = samplePerson('owner');
  // `terms` comes last, so a test can replace any default, such as `status` or `expiresAt`.
  const link: StoredPublicLink = {
    id: randomUUID(),
    organizationId: SAMPLE_COMPANY_ID,
    slug: newSlug(),
    version: 1,
    name: 'Site visitors',
    intro: 'Please sign before your visit.',
    locale: 'en',
    status: 'active',
    maxSubmissions: null,
    expiresAt: null,
    archivedAt: null,
    createdBy: userId,
    createdAt: template.updatedAt,
    templateId: template.id,
    publicRoleId: visitor?.id ?? '',
    fixedRecipients: others.map(({ id }) => ({ roleId: id, name, email, userId })),
    ...terms,
  };
  return service.store.transaction(() => publicLinksIn(service).save(link).slug);
}
