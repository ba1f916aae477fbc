/*
 * Turns the entries of a form into a submission and a contact, and subscribes the contact at once
 * or after a confirmation by mail. `signUp` stores a pending submission, then closes it,
 * subscribes it or sends the link; `confirm` later takes the pending one to the same `subscribe`.
 * The submission keeps the words and the list of its day, so that later changes to the form do not
 * alter what was agreed to. Suppressions are looked up at both stages, as one can be added in
 * between.
 */
import { randomUUID } from 'node:crypto';
import type { Suppression } from '#contracts/mail/audience/contacts.ts';
import { tellAudience } from '#service/areas/mail/audience/audience-events.ts';
import { awaitConfirmation, comeBack } from '#service/areas/mail/audience/consent/consent.ts';
import { findSuppression } from '#service/areas/mail/audience/consent/suppressions.ts';
import { knownAttributes } from '#service/areas/mail/audience/contacts/attributes.ts';
import { addContact, saveContact } from '#service/areas/mail/audience/contacts/contact-writing.ts';
import {
  addressOf,
  findContact,
  type StoredContact,
} from '#service/areas/mail/audience/contacts/contacts.ts';
import {
  allowReturn,
  joinList,
  leaveAsReader,
} from '#service/areas/mail/audience/contacts/memberships.ts';
import { isListInUse } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { recordConversion } from '#service/areas/mail/conversions.ts';
import { listsOfReader } from '#service/areas/mail/lists-of-reader.ts';
import { DAY_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { askToConfirm } from './confirmation.ts';
import type { EnteredProfile } from './entered-values.ts';
import { type StoredForm, type StoredSubmission, submissionsOf } from './signup-forms.ts';

/** A form that is sent again within this time is the same sign-up. */
const SAME_SIGNUP_MS = 10 * MINUTE_MS;
/** Then nothing more is sent: a stranger's mailbox is not to be filled from here. */
const MOST_IN_A_DAY = 5;

export function signUp(
  company: CompanyContext,
  form: StoredForm,
  profile: EnteredProfile,
): StoredSubmission {
  const address = addressOf(profile.email);
  // Newest first, because the first one is taken below as the latest attempt. Counted by form and
  // address, so another form has a count of its own.
  const ofLate = submissionsOf(company).where(
    { formId: form.id, address, createdAt: { above: timestamp(company.clock, -DAY_MS) } },
    { orderBy: 'createdAt', descending: true },
  );
  const [earlier] = ofLate;
  // Read before the contact is changed below: `hasLeft` must judge by what stood before this
  // sign-up.
  const former = findContact(company, address);
  const isSame = earlier && company.clock.now() - Date.parse(earlier.createdAt) < SAME_SIGNUP_MS;
  // A pending attempt is still waiting for its answer, so being unsubscribed is then no news.
  // After any other status it means that they left later, and may sign up again at once.
  const hasLeftSince = earlier?.status !== 'pending' && former?.status === 'unsubscribed';
  // Sent at 12:00 and again at 12:09, the form gives the first submission back; at 12:10 a new one
  // is made. With five in the last day the sixth gets the latest back, even for somebody who has
  // left since.
  if (earlier && ((isSame && !hasLeftSince) || ofLate.length >= MOST_IN_A_DAY)) return earlier;

  // Saved before the suppression is looked at, so that blocked attempts count towards the day's
  // limit as well.
  const submission = submissionsOf(company).save({
    id: randomUUID(),
    formId: form.id,
    address,
    profile,
    status: 'pending',
    agreedTo: { consentText: form.consentText, listId: form.listId },
    createdAt: timestamp(company.clock),
    confirmedAt: null,
  });
  const suppression = findSuppression(company, address);
  if (isLasting(suppression)) return closed(company, submission);
  if (!former || former.archived) {
    const origin = { source: 'form', status: 'pending', consentSource: form.name } as const;
    addContact(company, profile.email, profile, { ...origin, said: 'unconfirmed' });
  } else {
    saveContact(company, awaitConfirmation(company, former));
  }
  // Anybody can type a stranger's address, so who has left comes back by their own mailbox only.
  const hasLeft =
    former?.status === 'unsubscribed' || former?.consent.said === 'no' || !!suppression;
  // Having left outweighs the form's setting. Any suppression still found here is an unsubscribe,
  // as the lasting ones have returned above.
  if (!form.doubleOptIn && !hasLeft) return subscribe(company, form, submission, 'subscribed');
  // False when the mail was suppressed on delivery. The submission is then closed, since no link
  // will ever arrive.
  const isAsked = askToConfirm(company, form, submission);
  return isAsked ? submission : closed(company, submission);
}

export function confirm(
  company: CompanyContext,
  form: StoredForm,
  submission: StoredSubmission,
): StoredSubmission {
  // Makes a second press harmless and keeps a suppressed submission from being revived by its
  // link.
  if (submission.status !== 'pending') return submission;
  const confirmedAt = timestamp(company.clock);
  return subscribe(company, form, { ...submission, confirmedAt }, 'confirmed');
}

function subscribe(
  company: CompanyContext,
  form: StoredForm,
  submission: StoredSubmission,
  status: 'subscribed' | 'confirmed',
): StoredSubmission {
  const contact = findContact(company, submission.address);
  const suppression = findSuppression(company, submission.address);
  // Days can pass before the link is opened. A complaint made meanwhile still stops the
  // subscription here.
  if (!contact || isLasting(suppression)) return closed(company, submission);
  // The form itself stands in for a submission that has no `agreedTo`, as with the samples.
  const { consentText, listId } = submission.agreedTo ?? form;
  const consent = { source: form.name, reference: consentText, said: 'yes' } as const;
  const known = withMissing(company, contact, form, submission.profile);
  const { id: contactId } = saveContact(company, comeBack(company, known, consent));
  // Who had left everything asks for this letter, and not for all earlier ones.
  const earlier = contact.status === 'unsubscribed' ? listsOfReader(company, contactId) : [];
  // `contact` is still the copy from before the save, so its status tells whether they had left
  // everything. Who was on lists A and B and now signs up for B leaves A and keeps B.
  for (const { id } of earlier) if (id !== listId) leaveAsReader(company, id, contactId);
  // A list that went out of use since the sign-up is not joined, but the consent and the
  // subscription stand.
  if (isListInUse(company, listId)) {
    allowReturn(company, listId, contactId);
    joinList(company, listId, [contactId]);
  }
  tellAudience(company, { type: 'form_submitted', formId: form.id, contactId });
  const { id, address: email } = submission;
  const reported = { eventType: 'registration', verifiedSource: 'forms' } as const;
  recordConversion(company, { id: `submission ${id}`, email, ...reported });
  // Stored last, with the `confirmedAt` that `confirm` put on its copy. Who was subscribed without
  // a mail keeps null there.
  return submissionsOf(company).save({ ...submission, status });
}

/** Who has only unsubscribed can change their mind. */
function isLasting(suppression: Suppression | undefined): boolean {
  return !!suppression && suppression.reason !== 'unsubscribe';
}

/**
 * Marks only the submission; the contact is left as it is at that moment.
 */
function closed(company: CompanyContext, submission: StoredSubmission): StoredSubmission {
  return submissionsOf(company).save({ ...submission, status: 'suppressed' });
}

/**
 * What the company knows already is not overwritten by whoever typed the address. Somebody who was
 * archived before they confirmed is back.
 */
function withMissing(
  company: CompanyContext,
  contact: StoredContact,
  { language }: StoredForm,
  profile: EnteredProfile,
): StoredContact {
  const { email: _, attributes, ...entered } = profile;
  // `||` also fills names stored as empty texts, which `??` would keep. Attributes of the contact
  // are spread last and win: a known room "Blue" stays although "Red" was typed, while a known
  // attribute without a value yet is added.
  return {
    ...contact,
    archived: false,
    firstName: contact.firstName || (entered.firstName ?? ''),
    lastName: contact.lastName || (entered.lastName ?? ''),
    company: contact.company || (entered.company ?? ''),
    phone: contact.phone || entered.phone,
    locale: contact.locale ?? language,
    attributes: { ...knownAttributes(company, attributes), ...contact.attributes },
    version: contact.version + 1,
  };
}
