/*
 * Exercises the rules that go beyond plain shapes: checks across several keys, the messages people
 * read, and the tidying of input. The table compares the message of a refusal, with null for a
 * body that must pass; the last test compares the parsed output itself.
 */
import { expect, test } from 'vitest';
import type { ZodType } from 'zod';
import { SignatureAdoptRequest } from './ceremony-requests.ts';
import { SignWebhookRequest } from './enterprise-requests.ts';
import { RecipientUpdateRequest, SignFieldInput } from './envelope-requests.ts';
import { IdentityOptionsRequest } from './identity-requests.ts';
import { SignDeliverySettings } from './settings-requests.ts';

const id = '00000000-0000-4000-8000-000000000000';
/**
 * Lacks `width`, which each row adds to land just inside or outside the tolerated page edge.
 */
const field = { documentId: id, recipientId: id, type: 'text', page: 0, x: 0.5, y: 0, height: 0.1 };
/**
 * Valid but for the company's address: `replyTo` is "company", so a null address must trigger the
 * refusal.
 */
const delivery = { version: 0, replyTo: 'company', expiryWarningDays: 0, senderId: null };

test.each<[ZodType, object, string | null]>([
  [SignFieldInput, { ...field, width: 0.5000005 }, null],
  [SignFieldInput, { ...field, width: 0.501 }, 'A field must stay inside its page.'],
  [
    SignatureAdoptRequest,
    { kind: 'signature', method: 'type', pngBase64: 'AAAA' },
    'Provide the typed name or the signature image.',
  ],
  [
    IdentityOptionsRequest,
    { phone: '0044 7700 900123' },
    'Use the international format, e.g. +44 7700 900123.',
  ],
  [IdentityOptionsRequest, { accessCode: 'ab_cd' }, 'Use letters, digits and hyphens.'],
  [
    SignWebhookRequest,
    { url: 'http://a.example', events: ['sign.sent'] },
    'Webhook URLs must use https',
  ],
  [SignWebhookRequest, { url: ' https://a.example ', events: ['sign.sent'] }, null],
  [
    SignDeliverySettings,
    { ...delivery, companyReplyTo: null },
    'Enter the company address that receives replies.',
  ],
])('rule %#', (contract, body, message) => {
  // Only the first issue is compared, so a row should break a single rule. On success `error` is
  // undefined and the chain ends in null.
  expect(contract.safeParse(body).error?.issues[0]?.message ?? null).toBe(message);
});

test('addresses and numbers are tidied, and an update gains no defaults', () => {
  // A default for `routingOrder` in the shared recipient base would appear here as an extra key
  // and fail the comparison.
  expect(RecipientUpdateRequest.parse({ email: ' Ann@A.Example ' })).toEqual({
    email: 'ann@a.example',
  });
  expect(IdentityOptionsRequest.parse({ phone: ' +44 (7700) 900-123' })).toEqual({
    phone: '+447700900123',
  });
});
