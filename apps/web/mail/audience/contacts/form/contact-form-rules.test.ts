/*
 * Pins down how form values become a request, and when a chosen status is part of it.
 */
import { expect, test } from 'vitest';
import type {
  Contact,
  ContactAttribute,
  ContactStatus,
} from '#contracts/mail/audience/contacts.ts';
import { contactFormValues, contactRequestBody, editedStatus } from './contact-form-rules.ts';

/**
 * One attribute for each type whose text must be converted before it is sent.
 */
const ATTRIBUTES: ContactAttribute[] = [
  { id: '1', key: 'seats', name: 'Seats', type: 'number' },
  { id: '2', key: 'partner', name: 'Partner', type: 'boolean' },
  { id: '3', key: 'since', name: 'Since', type: 'date' },
];

test('what is empty, unknown or no number is left out, and a no is said', () => {
  // Three attributes fall away: 'four' is no number, since is empty, and gone has no definition.
  // The tags are split at commas, trimmed, cleared of the blank one and freed of the second vip.
  const values = {
    ...contactFormValues(),
    firstName: ' Amal ',
    tags: ' vip , , news,vip',
    attributes: { seats: 'four', partner: 'false', since: '', gone: 'x' },
  };
  expect(contactRequestBody(values, ATTRIBUTES)).toEqual({
    firstName: 'Amal',
    lastName: '',
    company: '',
    tags: ['vip', 'news'],
    attributes: { partner: false },
  });
});

// Where sent is missing, the status must be undefined.
test.each<{ of: ContactStatus; chosen: 'subscribed' | 'unsubscribed'; sent?: string }>([
  { of: 'subscribed', chosen: 'subscribed' },
  { of: 'pending', chosen: 'subscribed', sent: 'subscribed' },
  { of: 'bounced', chosen: 'subscribed' },
  { of: 'complained', chosen: 'unsubscribed', sent: 'unsubscribed' },
])('of a $of contact, $chosen is sent as $sent', ({ of, chosen, sent }) => {
  const consent = { status: '', source: '', at: '', reference: '' };
  // Holds only a few fields, hence the cast through unknown.
  const contact = { status: of, tags: [], attributes: {}, consent } as unknown as Contact;
  expect(editedStatus(chosen, contact).status).toBe(sent);
});
