/*
 * Turns a recipient's stored identity into the flat form the dialog edits, judges whether that
 * form may be saved, and turns it back into the changes to send. Empty strings and 'none' stand
 * for "nothing chosen" in the form and become null on the way out. The functions are pure, and the
 * judging and the sending must treat signing in person alike.
 */
import { compactPhone, INTERNATIONAL_PHONE } from '#contracts/phone-number.ts';
import {
  ACCESS_CODE_FORM,
  type IdentityMethod,
  type IdentityOptions,
  type LinkChannel,
} from '#contracts/sign/identity.ts';
import type { EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { IDENTITY_LIMITS } from '#contracts/sign/sign-limits.ts';

type Who = Pick<EnvelopeRecipient, 'role' | 'internal'>;

export interface IdentityForm {
  /** Empty follows the envelope's. */
  method: IdentityMethod | '';
  /**
   * Kept as typed, spaces and all; it is compacted only for checking and sending.
   */
  phone: string;
  linkChannel: LinkChannel | 'none';
  inPerson: boolean;
  hostUserId: string;
  witnessFor: string;
  newCode: string;
  removesCode: boolean;
}

/**
 * The code always starts empty, because the identity tells only whether one is set, not what it
 * is.
 */
export function identityFormOf(identity: IdentityOptions): IdentityForm {
  return {
    method: identity.ownAuthMethod ? identity.authMethod : '',
    phone: identity.phone ?? '',
    linkChannel: identity.linkChannel ?? 'none',
    inPerson: identity.inPerson,
    hostUserId: identity.host?.userId ?? '',
    witnessFor: identity.witnessFor?.id ?? '',
    newCode: '',
    removesCode: false,
  };
}

export function isInternationalPhone(phone: string): boolean {
  return INTERNATIONAL_PHONE.test(compactPhone(phone));
}

/**
 * Signing in person skips the phone and code checks, as those fields are hidden and not sent. So
 * in person with the code 'abc' is savable, while 'abc' alone is not. A witness needs a signer in
 * either case.
 */
export function isSavable({ role }: Who, form: IdentityForm): boolean {
  const { method, linkChannel, phone, newCode, inPerson, witnessFor } = form;
  const needsPhone = method === 'sms_otp' || method === 'whatsapp_otp' || linkChannel !== 'none';
  const areChecksSound =
    (!needsPhone || isInternationalPhone(phone)) &&
    (newCode === '' || isAccessCode(newCode.trim()));
  return (inPerson || areChecksSound) && (role !== 'witness' || witnessFor !== '');
}

/** An access code that is left out stays as it is; null removes it. */
export function identityChangesOf({ role, internal }: Who, form: IdentityForm) {
  // The key is absent for other roles, so nothing is said about witnessing for them.
  const witnessing = role === 'witness' ? { witnessFor: form.witnessFor || null } : {};
  // Members get no other identity settings, so nothing else is sent.
  if (internal) return witnessing;
  if (form.inPerson) {
    // The host vouches for them. What was chosen before is out of sight, and may be half typed.
    const unchecked = { authMethod: null, phone: null, linkChannel: null, accessCode: null };
    return { ...witnessing, ...unchecked, inPerson: true, hostUserId: form.hostUserId || null };
  }
  // Trimmed as in isSavable, so ' ab-1 ' is checked and sent as 'ab-1'. A typed code wins over the
  // removal tick.
  const code = form.newCode.trim();
  return {
    ...witnessing,
    authMethod: form.method || null,
    phone: compactPhone(form.phone) || null,
    linkChannel: form.linkChannel === 'none' ? null : form.linkChannel,
    inPerson: false,
    ...((code !== '' || form.removesCode) && { accessCode: code || null }),
  };
}

function isAccessCode(code: string): boolean {
  const { accessCodeMin, accessCodeMax } = IDENTITY_LIMITS;
  return (
    code.length >= accessCodeMin && code.length <= accessCodeMax && ACCESS_CODE_FORM.test(code)
  );
}
