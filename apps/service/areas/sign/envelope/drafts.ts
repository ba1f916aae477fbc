/*
 * Builds the starting records for an envelope: the draft itself, its recipients and its empty
 * fields. Only the draft is stored here, together with a history event; recipients and fields are
 * returned as plain values for the caller to place in an envelope. Defaults come from the
 * company's settings, and a person given as a member takes name and address from their account.
 */
import { randomUUID } from 'node:crypto';
import type { Language } from '#contracts/language.ts';
import type { FilledField, RecipientRole, SignField } from '#contracts/sign/sign.ts';
import {
  envelopesOf,
  NOT_SENT,
  type StoredEnvelope,
  type StoredRecipient,
} from '#service/areas/sign/envelopes.ts';
import { signSettings, verificationSettings } from '#service/areas/sign/sign-settings.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { findMember } from '#service/directory/members.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { recordEvent } from './history.ts';

export interface Person {
  name: string;
  email: string;
  /** A member: name and address are then taken from their account. */
  userId?: string | null;
  /**
   * When absent, newRecipient uses the company's default.
   */
  locale?: Language;
}

/** What `fields` leaves out, or leaves undefined, follows the company's settings. Checks no rights. */
export function createDraft(
  company: ActorContext,
  senderId: string,
  fields: Partial<StoredEnvelope> & { title: string },
): StoredEnvelope {
  const settings = signSettings.of(company);
  const now = timestamp(company.clock);
  // Undefined values must go, because they are spread last and would overwrite the defaults. A
  // null stays and does replace its default.
  const given = Object.entries(fields).filter(([, value]) => value !== undefined);
  // The given fields come last, so they can replace any value above them, including the status or
  // the reference.
  const draft = envelopesOf(company).save({
    id: randomUUID(),
    reference: nextReference(company),
    title: fields.title,
    version: 1,
    status: 'draft',
    classification: 'confidential',
    subject: '',
    message: '',
    locale: settings.defaultLocale,
    authMethod: settings.defaultAuthMethod,
    reminders: settings.reminders,
    expiresInDays: settings.defaultExpiryDays,
    allowDelegation: verificationSettings.of(company).defaultAllowDelegation,
    senderId,
    senderName: accountsIn(company).get(senderId).name,
    senderLocale: settings.defaultLocale,
    createdAt: now,
    updatedAt: now,
    sentAt: null,
    completedAt: null,
    expiresAt: null,
    archivedAt: null,
    contentDeletedAt: null,
    voidReason: null,
    finalizationError: null,
    folderId: null,
    originId: null,
    sharedWith: [],
    links: [],
    documents: [],
    recipients: [],
    fields: [],
    attachmentRequests: [],
    ...Object.fromEntries(given),
  });
  // Comes after the save because the event needs the id of the stored draft.
  recordEvent(company, draft.id, 'envelope.created');
  return draft;
}

/**
 * Starts with nothing sent, viewed or signed. A null authMethod here means that no method was
 * chosen for this person. The result is not saved, but an unknown member still throws.
 */
export function newRecipient(
  company: CompanyContext,
  person: Person & { role: RecipientRole; routingOrder: number },
): StoredRecipient {
  return {
    id: randomUUID(),
    role: person.role,
    routingOrder: person.routingOrder,
    ...identify(company, person),
    locale: person.locale ?? signSettings.of(company).defaultLocale,
    status: 'created',
    delivery: NOT_SENT,
    authMethod: null,
    accessCodeHash: null,
    phone: null,
    linkChannel: null,
    phoneDelivery: null,
    inPerson: false,
    hostUserId: null,
    witnessFor: null,
    delegatedFrom: [],
    adopted: {},
    invitedAt: null,
    viewedAt: null,
    completedAt: null,
    declinedAt: null,
    declineReason: null,
  };
}

/** Refuses a `userId` that is no active member of this company. */
export function identify(company: CompanyContext, { name, email, userId }: Person) {
  // An empty id counts as no member, so the name and address are kept as given.
  if (!userId) return { name, email, userId: null };
  if (!findMember(company, userId))
    throw conflict('SIGN_MEMBER_UNKNOWN', 'This person is not a member of the company.');
  // Whatever name or address came with the id is dropped in favour of the account's.
  const account = accountsIn(company).get(userId);
  return { name: account.name, email: account.email, userId };
}

/**
 * Copies the template's field, so the original stays as it was while the copy gains a value and
 * its flags.
 */
export function emptyField(field: SignField): FilledField {
  return { ...field, value: null, signed: false, locked: false };
}

/** Envelopes are archived and never removed, so their count gives each a number of its own. */
function nextReference(company: CompanyContext): string {
  // Runs while the draft is being put together, so the draft itself is not counted yet: with 41
  // envelopes stored, the next number is 00042. Numbers past 99999 simply grow longer, and the
  // count does not start again with a new year.
  const number = String(envelopesOf(company).count() + 1).padStart(5, '0');
  return `SG-${timestamp(company.clock).slice(0, 4)}-${number}`;
}
