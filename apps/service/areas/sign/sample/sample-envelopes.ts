/*
 * Brings each story to life as an envelope and leaves it in the state where the story ends. An
 * envelope is drafted, sent, finished by as many people as the story says and then brought to its
 * end. Every step takes the envelope that the previous one returned and a context dated for its
 * moment, so the order cannot change and a result must not be dropped.
 */
import { createDraft, emptyField, newRecipient } from '#service/areas/sign/envelope/drafts.ts';
import { advance, recordEvent } from '#service/areas/sign/envelope/history.ts';
import { sealEnvelope } from '#service/areas/sign/envelope/seal.ts';
import {
  actingRecipients,
  activeRecipients,
  isOpen,
  type StoredEnvelope,
  type StoredRecipient,
  saveEnvelope,
  withRecipient,
} from '#service/areas/sign/envelopes.ts';
import { scheduleExpiry } from '#service/areas/sign/sending/envelope-steps.ts';
import { deliveryTo } from '#service/areas/sign/sending/invitations-and-endings.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { sampleActor, samplePerson } from '#service/sample/people.ts';
import { paperPdf, paperWithFields } from './sample-papers.ts';
import { STORIES, type Story } from './sample-stories.ts';

const DAYS_FOR_A_STEP = 0.3;
const SAMPLE_BROWSER =
  'Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/143.0.0.0 Safari/537.36';

/** Each goes through the real steps at its own time, but without mails and notifications. */
export function addSampleEnvelopes(company: CompanyContext): void {
  for (const [key, story] of Object.entries(STORIES)) {
    // Counts forward from the story's start: with daysAgo at 10, after(0.6) acts as of 9.4 days
    // ago.
    const after = (days: number) =>
      sampleActor(company, story.by, { daysAgo: story.daysAgo - days });
    let envelope = draftOf(after(0), key, story);
    if (story.end === 'draft') continue;
    envelope = withInvitation(after(0), advance(after(0), envelope, { kind: 'send' }));
    // Taken once, before anybody finishes, because the acting recipients may change with each
    // step. Without a number in the story, nobody finishes.
    const finished = actingRecipients(envelope).slice(0, story.finished ?? 0);
    for (const [index, recipient] of finished.entries()) {
      const then = after((index + 1) * DAYS_FOR_A_STEP);
      envelope = withInvitation(then, finish(then, envelope, recipient));
    }
    // An expired envelope ends after its full term. Others end at the moment of the last finish,
    // so two people give 0.6 days; with nobody finished, one step of 0.3 still passes after
    // sending.
    const days =
      story.end === 'expired' ? envelope.expiresInDays : (finished.length || 1) * DAYS_FOR_A_STEP;
    envelope = bringToEnd(after(days), envelope, story);
    // Uses the company's own context, not the dated one of the story.
    if (isOpen(envelope)) scheduleExpiry(company, envelope);
  }
}

function draftOf(company: CompanyContext, key: string, story: Story): StoredEnvelope {
  const { title, message, locale, authMethod, classification, expiresInDays, customer } = story;
  // Everyone gets a step of their own, beginning at 1. The fixed id replaces the one from
  // newRecipient and is made from key and position, so reordering a story's people also changes
  // their ids.
  const recipients = story.people.map(([who, role = 'signer'], index) => {
    const person =
      typeof who === 'string' ? { ...samplePerson(who), userId: samplePerson(who).accountId } : who;
    const recipient = newRecipient(company, { ...person, role, routingOrder: index + 1 });
    return { ...recipient, id: sampleId(`sign recipient ${key} ${index + 1}`) };
  });
  // Only signers are handed to the paper, so other roles get no fields from it.
  const signerIds = recipients.filter(({ role }) => role === 'signer').map(({ id }) => id);
  const { documents, fields } = paperWithFields(company, story.paper, signerIds);
  return createDraft(company, samplePerson(story.by).accountId, {
    id: sampleId(`envelope ${key}`),
    title,
    message,
    locale,
    authMethod,
    classification,
    expiresInDays,
    recipients,
    documents: documents.map((one) => ({
      ...one,
      fileId: story.file && sampleId(`file ${story.file}`),
    })),
    fields: fields.map(emptyField),
    links: customer ? [{ type: 'customers', id: sampleId(`customer ${customer}`) }] : [],
  });
}

function withInvitation(company: CompanyContext, envelope: StoredEnvelope): StoredEnvelope {
  // Invites the first active recipient only. After the last finish nobody is active, and the
  // envelope comes back unchanged.
  const [recipient] = activeRecipients(envelope);
  if (!recipient) return envelope;
  // A member keeps the delivery they have; for others it is worked out from the address, and a
  // failed one is recorded as bounced.
  const delivery = recipient.userId ? recipient.delivery : deliveryTo(company, recipient.email);
  recordEvent(
    company,
    envelope.id,
    delivery.state === 'failed' ? 'invitation.bounced' : 'invitation.sent',
    { recipient },
  );
  return saveEnvelope(
    company,
    withRecipient(envelope, recipient.id, { delivery, invitedAt: timestamp(company.clock) }),
  );
}

function finish(
  company: CompanyContext,
  envelope: StoredEnvelope,
  { id, name, userId }: StoredRecipient,
): StoredEnvelope {
  const today = timestamp(company.clock).slice(0, 10);
  // Every field of this recipient that is not a signature gets the day as its value, such as
  // 2031-05-04, so a sample paper with another kind of field would show a date there too.
  const fields = envelope.fields.map((field) => {
    if (field.recipientId !== id) return field;
    return field.type === 'signature' ? { ...field, signed: true } : { ...field, value: today };
  });
  const adopted = { signature: { method: 'type', typedText: name, image: null } } as const;
  // The filled fields and the adopted signature go in before the view step, so that the finish
  // step, which builds on its result, finds them in place.
  const viewed = advance(company, withRecipient({ ...envelope, fields }, id, { adopted }), {
    kind: 'view',
    recipientId: id,
  });
  // Members prove themselves by account, others by the method set for the envelope. Both network
  // addresses come from ranges reserved for documentation.
  const proof = userId
    ? { method: 'account', ipAddress: '203.0.113.10' }
    : { method: envelope.authMethod, ipAddress: '198.51.100.24' };
  const step = { kind: 'finish', recipientId: id } as const;
  return advance(company, viewed, step, { ...proof, browser: SAMPLE_BROWSER });
}

function bringToEnd(
  company: CompanyContext,
  envelope: StoredEnvelope,
  { end, reason = '', paper }: Story,
): StoredEnvelope {
  if (end === 'voided') return advance(company, envelope, { kind: 'void', reason });
  if (end === 'expired') return advance(company, envelope, { kind: 'expire' });
  // Keeps the envelope as it is and stores only the error; sealing is not attempted.
  if (end === 'unsealed')
    return saveEnvelope(company, { ...envelope, finalizationError: 'SIGN_SEAL_FAILED' });
  // While someone is active the story ends with their refusal or stays open, waiting for them.
  // Only an envelope with nobody left to act goes on to be sealed.
  const [active] = activeRecipients(envelope);
  if (active) {
    return end === 'declined'
      ? advance(company, envelope, { kind: 'decline', recipientId: active.id, reason })
      : envelope;
  }
  // Written directly: drawing into the source takes a library that is too slow to load at a start.
  const signers = envelope.recipients.filter(({ role }) => role === 'signer');
  // Gives lines such as "/s/ Name, 2031-05-04", using the first ten characters of completedAt.
  const signatures = signers.map(
    ({ name, completedAt }) => `/s/ ${name}, ${completedAt?.slice(0, 10)}`,
  );
  return sealEnvelope(company, envelope, [paperPdf(paper, signatures)]);
}
