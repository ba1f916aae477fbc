/*
 * Checks the pure rules behind the identity dialog: which forms may be saved, and which changes
 * are sent for them. Each table row names only what differs from an untouched form.
 */
import { expect, test } from 'vitest';
import { type IdentityForm, identityChangesOf, isSavable } from './identity-rules.ts';

const signer = { role: 'signer', internal: false } as const;
/**
 * The starting point for the rows, with no method of its own, no phone and no code. It is savable
 * for a signer but not for a witness.
 */
const untouched: IdentityForm = {
  method: '',
  phone: '',
  linkChannel: 'none',
  inPerson: false,
  hostUserId: '',
  witnessFor: '',
  newCode: '',
  removesCode: false,
};

test.each<[Partial<IdentityForm>, boolean]>([
  [{ phone: 'anything' }, true],
  [{ method: 'sms_otp', phone: '+44 (7700) 900-123' }, true],
  [{ linkChannel: 'sms', phone: '07700 900123' }, false],
  [{ newCode: ' ab-1 ' }, true],
  [{ newCode: 'abc' }, false],
  [{ newCode: 'ab_12' }, false],
  [{ inPerson: true, method: 'sms_otp', newCode: 'abc' }, true],
])('%o can be saved: %s', (typed, isValid) => {
  expect(isSavable(signer, { ...untouched, ...typed })).toBe(isValid);
});

test.each<[Partial<IdentityForm>, string | null | undefined]>([
  [{}, undefined],
  [{ removesCode: true }, null],
  [{ removesCode: true, newCode: ' ab-1 ' }, 'ab-1'],
  [{ inPerson: true, newCode: 'ab-1' }, null],
])('%o sends the access code %s', (typed, code) => {
  // A key that was left out reads as undefined, which tells an unchanged code from null, a removed
  // one.
  const changes: Record<string, unknown> = identityChangesOf(signer, { ...untouched, ...typed });
  expect(changes.accessCode).toBe(code);
});

test('a member who witnesses needs a signer, and sends nothing else', () => {
  const member = { role: 'witness', internal: true } as const;
  expect(isSavable(member, untouched)).toBe(false);
  expect(identityChangesOf(member, { ...untouched, witnessFor: 'ann' })).toEqual({
    witnessFor: 'ann',
  });
});
