/*
 * Turns a stored envelope into the answers that a signed-in member gets. `summaryFor` gives the
 * short form, and `envelopeFor` spreads it and adds documents, recipients, evidence and permitted
 * actions. `activityFor` reads the history separately. Much depends on the caller: phone numbers
 * and device details are only for the sender or an admin, and links appear only where `namedFor`
 * finds something for them.
 */
import type { IdentityOptions } from '#contracts/sign/identity.ts';
import type {
  Envelope,
  EnvelopeActivity,
  EnvelopeAnswer,
  EnvelopeRecipient,
  EnvelopeSummary,
} from '#contracts/sign/sign.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';
import {
  actingRecipients,
  activeRecipients,
  hostOf,
  inRoutingOrder,
  type StoredEnvelope,
  type StoredRecipient,
} from '#service/areas/sign/envelopes.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { namedFor } from '#service/records/readable-records.ts';
import { actionsFor, isSenderOrAdmin } from './access.ts';
import { historyOf, isUnbroken } from './history.ts';
import { evidenceOf } from './seal.ts';

export function summaryFor(caller: MemberContext, envelope: StoredEnvelope): EnvelopeSummary {
  const { id, reference, title, status, updatedAt, completedAt, expiresAt } = envelope;
  // Those who only get a copy do not count towards the progress. With three signers, one of them
  // done, and one copy, it shows 1 of 3.
  const acting = actingRecipients(envelope);
  // Empty unless the envelope is open, so a voided or expired one shows nobody pending and no
  // action for the caller, even if a recipient is still marked active.
  const active = activeRecipients(envelope);
  // If the caller is active more than once, the part with the lowest routing number is shown.
  const mine = active.find(({ userId }) => userId === caller.account.id);
  return {
    id,
    reference,
    title,
    status,
    updatedAt,
    completedAt,
    expiresAt,
    sender: { name: envelope.senderName },
    progress: {
      completed: acting.filter((recipient) => recipient.status === 'completed').length,
      total: acting.length,
      pending: active.map(({ name }) => name),
    },
    myAction: mine ? { role: mine.role, recipientId: mine.id } : null,
  };
}

/**
 * Fields go out without `value`, `signed` and `locked`, so this answer shows where they are and
 * not what was entered. Whoever adds a private property to the stored fields must take it out here
 * too, because the rest is passed on.
 */
export function envelopeFor(caller: MemberContext, envelope: StoredEnvelope): Envelope {
  const {
    version,
    classification,
    sentAt,
    voidReason,
    subject,
    message,
    locale,
    authMethod,
    reminders,
    allowDelegation,
    status,
  } = envelope;
  // The summary has to come first: for a draft, a later spread replaces its null `expiresAt` with
  // a computed time. In any other status that spread adds nothing, and the stored time stays.
  return {
    ...summaryFor(caller, envelope),
    version,
    classification,
    sentAt,
    voidReason,
    subject,
    message,
    locale,
    authMethod,
    reminders,
    allowDelegation,
    // A draft shows when it would expire if it were sent now. Pages read the days from it, to the hour.
    ...(status === 'draft' && {
      expiresAt: timestamp(caller.clock, envelope.expiresInDays * DAY_MS),
    }),
    finalization: status === 'finalizing' ? { error: envelope.finalizationError } : null,
    isSender: envelope.senderId === caller.account.id,
    recipients: inRoutingOrder(envelope.recipients).map((one) =>
      recipientFor(caller, envelope, one),
    ),
    documents: envelope.documents.map(({ id, name, pages, source, final, isSignedFile }) => ({
      id,
      name,
      pages,
      pageCount: pages.length,
      sourceSha256: source.sha256,
      finalSha256: final?.sha256 ?? null,
      isSignedFile,
    })),
    fields: envelope.fields.map(
      ({ value: _value, signed: _signed, locked: _locked, ...field }) => field,
    ),
    attachmentRequests: envelope.attachmentRequests.map(({ uploaded, ...request }) => ({
      ...request,
      uploaded: uploaded && {
        id: uploaded.id,
        name: uploaded.name,
        sha256: envelope.contentDeletedAt ? null : uploaded.content.sha256,
      },
    })),
    actions: actionsFor(caller, envelope),
    emailEnabled: true,
    evidence: evidenceOf(caller, envelope),
    links: readableLinks(caller, envelope),
  };
}

export function envelopeAnswer(caller: MemberContext, envelope: StoredEnvelope): EnvelopeAnswer {
  return { envelope: envelopeFor(caller, envelope) };
}

/** Where and on which device somebody signed is evidence, and not for everybody who takes part. */
export function activityFor(caller: MemberContext, envelope: StoredEnvelope): EnvelopeActivity {
  const history = historyOf(caller, envelope.id);
  const showsDevices = isSenderOrAdmin(caller, envelope);
  // The chain is checked on the full events, before anything is left out. The hash covers the
  // whole summary, so the shortened events could not be checked against it.
  return {
    chain: { valid: isUnbroken(history) },
    events: history.map(({ seq, type, at, recipientName, summary }) => {
      // Takes the two device properties out by name. Any other property of a summary reaches every
      // caller of this method.
      const { ipAddress: _ipAddress, browser: _browser, ...others } = summary;
      return { seq, type, at, recipientName, summary: showsDevices ? summary : others };
    }),
  };
}

function recipientFor(
  caller: MemberContext,
  envelope: StoredEnvelope,
  recipient: StoredRecipient,
): EnvelopeRecipient {
  // Copies named properties only, so a new one on the stored recipient stays inside until it is
  // listed here. `accessCodeHash` and `adopted` are not passed on.
  return {
    ...fieldsOf(recipient, 'id', 'role', 'name', 'email', 'userId', 'routingOrder', 'locale'),
    ...fieldsOf(recipient, 'status', 'delivery', 'viewedAt', 'completedAt'),
    ...fieldsOf(recipient, 'declinedAt', 'declineReason'),
    internal: recipient.userId !== null,
    isMe: recipient.userId === caller.account.id,
    identity: identityOf(caller, envelope, recipient),
  };
}

function identityOf(
  caller: MemberContext,
  envelope: StoredEnvelope,
  recipient: StoredRecipient,
): IdentityOptions {
  const { linkChannel, inPerson, phoneDelivery } = recipient;
  const host = hostOf(caller, recipient);
  const witnessed = envelope.recipients.find(({ id }) => id === recipient.witnessFor);
  // The names run from the first to hand the part on to the latest, so the last one is whoever had
  // it directly before this recipient.
  const before = recipient.delegatedFrom.at(-1);
  // A recipient's own method wins over the envelope's, and `ownAuthMethod` tells the two cases
  // apart. Of the access code only its existence is told, never the hash.
  return {
    phone: isSenderOrAdmin(caller, envelope) ? recipient.phone : null,
    linkChannel,
    inPerson,
    phoneDelivery,
    authMethod: recipient.authMethod ?? envelope.authMethod,
    ownAuthMethod: recipient.authMethod !== null,
    accessCode: recipient.accessCodeHash !== null,
    host: host ? { userId: host.id, name: host.name } : null,
    witnessFor: witnessed ? { id: witnessed.id, name: witnessed.name } : null,
    delegatedFrom: before ? { name: before } : null,
  };
}

function readableLinks(caller: MemberContext, envelope: StoredEnvelope): Envelope['links'] {
  return envelope.links.flatMap(({ type, id }) => {
    // A link for which nothing comes back is dropped without a trace, so the caller may see fewer
    // links than are stored.
    const linked = namedFor(caller, type, id);
    return linked ? [{ ...linked, type }] : [];
  });
}
