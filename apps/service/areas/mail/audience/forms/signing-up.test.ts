/*
 * Checks signing up and confirming against a test service with its sample forms, once through the
 * public page and otherwise by calling `signUp` and `confirm` directly. Writes run inside a store
 * transaction. The cases turn on what was known of the address beforehand, and on what changes
 * between signing up and confirming.
 */
import { expect, test } from 'vitest';
import { suppress } from '#service/areas/mail/audience/consent/suppressions.ts';
import {
  addContact,
  archiveContact,
  changeStatus,
} from '#service/areas/mail/audience/contacts/contact-writing.ts';
import { findContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import { listIdsOf } from '#service/areas/mail/audience/contacts/memberships.ts';
import { contactListsOf } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { setSendingStanding } from '#service/areas/mail/sending-standing.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { SAMPLE_FORM_ID } from './sample-forms.ts';
import { confirm, signUp } from './signing-up.ts';
import { getForm, type StoredForm, signupFormsOf } from './signup-forms.ts';

const AMAL = 'amal@reader.test';

test('a form promises no e-mail while the company’s mail is stopped, and takes no consent to other words', async () => {
  const service = await startTestService();
  // Posts as a browser would, without the hidden consent field unless a test adds one.
  const signUpOnPage = async (more = {}) => {
    const headers = { 'Content-Type': 'application/x-www-form-urlencoded' };
    const body = new URLSearchParams({ email: AMAL, ...more }).toString();
    const page = `/local/signup/sample/${SAMPLE_FORM_ID}`;
    return (await service.visitor().send(page, { method: 'POST', headers, body })).text();
  };
  // Null lifts the suspension again; an object without a reason is enough to stop the mail.
  const suspend = (suspension: { reason: null } | null) =>
    service.store.transaction(() =>
      setSendingStanding(service, { provider: 'production', suspension }),
    );
  await suspend({ reason: null });
  expect(await signUpOnPage()).toContain('This form is closed');
  await suspend(null);
  // Any text that is not the digest of the present words counts as other words. The page answers
  // before `signUp` is reached, so nothing is stored and the next post is a first sign-up.
  expect(await signUpOnPage({ '-consent': 'of other words' })).toContain('have changed');
  expect(await signUpOnPage()).toContain('We have sent you an email.');
});

// `ends` is the status of the submission and `status` that of the contact afterwards. They differ
// for who has left: the submission waits for the mailbox while the contact stays unsubscribed.
test.each([
  { who: 'a stranger', before: undefined, ends: 'subscribed', status: 'subscribed', mails: 0 },
  { who: 'who has left', before: 'unsubscribe', ends: 'pending', status: 'unsubscribed', mails: 1 },
  {
    who: 'who complained',
    before: 'complaint',
    ends: 'suppressed',
    status: 'complained',
    mails: 0,
  },
] as const)('without double opt-in, $who ends $ends', async ({ before, ends, status, mails }) => {
  const service = await startTestService();
  const submission = await service.store.transaction(() => {
    if (before) {
      const former = before === 'complaint' ? 'complained' : 'unsubscribed';
      addContact(service, AMAL, { firstName: 'Amal' }, { source: 'manual', status: former });
      // The suppression decides the outcome here. A complaint is lasting and closes the submission
      // before any mail; an unsubscribe only makes `signUp` ask by mail although the form has no
      // double opt-in.
      suppress(service, { email: AMAL, reason: before });
    }
    const form = {
      ...getForm(service, SAMPLE_FORM_ID),
      doubleOptIn: false,
      language: 'ar' as const,
    };
    return signUp(service, form, { email: AMAL, firstName: 'Somebody', attributes: {} });
  });
  expect(submission.status).toBe(ends);
  // Whoever typed the address also typed the name Somebody. It fills a new contact, but does not
  // replace the Amal that was known.
  expect(findContact(service, AMAL)).toMatchObject({
    status,
    ...(before ? { firstName: 'Amal' } : { firstName: 'Somebody', locale: 'ar' }),
  });
  expect(outboxIn(service).filter(({ to }) => to === AMAL)).toHaveLength(mails);
});

test('who confirms has agreed to the words and the list of the day on which they signed up', async () => {
  const service = await startTestService();
  const change = (changes: Partial<StoredForm>) =>
    service.store.transaction(() => signupFormsOf(service).update(SAMPLE_FORM_ID, changes));
  const lists = contactListsOf(service).all();
  // Two different lists are needed, or the last expectation could not tell the old choice from the
  // new one.
  const [listId = '', other = ''] = lists.map(({ id }) => id);
  await change({ consentText: 'A monthly letter', listId, doubleOptIn: true });
  const submission = await service.store.transaction(() =>
    signUp(service, getForm(service, SAMPLE_FORM_ID), { email: AMAL, attributes: {} }),
  );
  await change({ consentText: 'Daily offers', listId: other });
  // The form is read afresh and already has the new words and list, while the submission still
  // holds what was agreed to. The expectations below pass only if the submission wins.
  await service.store.transaction(() =>
    confirm(service, getForm(service, SAMPLE_FORM_ID), submission),
  );
  const contact = findContact(service, AMAL);
  expect(contact).toMatchObject({ consent: { reference: 'A monthly letter' } });
  expect(listIdsOf(service, contact?.id ?? '')).toEqual([listId]);
});

test('who leaves can sign up again at once, and who was archived is asked each time', async () => {
  const service = await startTestService();
  const signUpNow = () =>
    service.store.transaction(() => {
      // Double opt-in is off, so that a pending result can only come from having left before.
      const form = { ...getForm(service, SAMPLE_FORM_ID), doubleOptIn: false };
      return signUp(service, form, { email: AMAL, attributes: {} }).status;
    });
  expect(await signUpNow()).toBe('subscribed');
  // The first sign-up ended as subscribed, so leaving now makes `hasLeftSince` true in the next
  // one. No time has passed, yet it is not taken for the same sign-up.
  await service.store.transaction(() => {
    const contact = findContact(service, AMAL);
    if (contact) archiveContact(service, changeStatus(service, contact, 'unsubscribed'));
  });
  expect(await signUpNow()).toBe('pending');
  await service.clock.advance(HOUR_MS);
  // The latest submission is now an hour old, beyond the ten minutes, and is one of only two
  // today. A new one is made, and it is pending too because nobody has confirmed.
  expect(await signUpNow()).toBe('pending');
  expect(findContact(service, AMAL)?.status).toBe('unsubscribed');
});
