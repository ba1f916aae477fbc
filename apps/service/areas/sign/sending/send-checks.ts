/*
 * Decides whether a draft may be sent, by gathering facts about its people and fields and then
 * testing them against a table of conditions. The first condition that fails is thrown as a
 * conflict with its code and message, so the order of the table decides what the sender hears
 * first. A draft that passes the table still has to pass the check on witnesses.
 */
import { LINK_CHANNELS } from '#contracts/sign/identity.ts';
import { demandOtherWitness } from '#service/areas/sign/envelope/status-and-turns.ts';
import {
  actingRecipients,
  type StoredEnvelope,
  type StoredRecipient,
} from '#service/areas/sign/envelopes.ts';
import { isAllowedMethod, signSettings } from '#service/areas/sign/sign-settings.ts';
import { findMember } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';

/** Refuses a draft that nobody could bring to its end, with the first thing that it lacks. */
export function demandSendable(
  company: CompanyContext,
  draft: Pick<StoredEnvelope, 'documents' | 'recipients' | 'fields'> & Partial<StoredEnvelope>,
): void {
  const { recipients, fields } = draft;
  const witnesses = recipients.filter(({ role }) => role === 'witness');
  const signers = recipients.filter(({ role }) => role === 'signer');
  const hasSignature = ({ id }: StoredRecipient) =>
    fields.some(({ type, recipientId }) => type === 'signature' && recipientId === id);
  // A channel 'sms' matches the method 'sms_otp'.
  const getsCodesByPhone = ({ authMethod }: StoredRecipient) =>
    LINK_CHANNELS.some((channel) => authMethod === `${channel}_otp`);
  // The person witnessed must have the role of signer in this same draft; an approver does not
  // count.
  const hasSigner = ({ witnessFor }: StoredRecipient) =>
    signers.some(({ id }) => id === witnessFor);
  // An outsider with a host is represented by the host, so a host who has left also blocks the
  // sending. Someone with neither id adds nothing to the list.
  const members = recipients.flatMap(({ userId, hostUserId }) => userId ?? hostUserId ?? []);
  // Members are left out, as the allowed methods are asked for outsiders alone. A recipient's own
  // method goes before that of the draft.
  const methods = actingRecipients(draft)
    .filter(({ userId }) => userId === null)
    .flatMap(({ authMethod }) => authMethod ?? draft.authMethod ?? []);
  // Copies count too: one outsider who merely receives a copy makes this false.
  const staysInside = recipients.every(({ userId }) => userId !== null);

  // All conditions are worked out before the first is reported, so each must cope with a draft
  // that fails the others. `every` holds for an empty list: a draft with approvers and no signers
  // passes the signature check.
  const checks: [holds: boolean, code: string, message: string][] = [
    [draft.documents.length > 0, 'SIGN_NO_DOCUMENTS', 'Add at least one document.'],
    [actingRecipients(draft).length > 0, 'SIGN_NO_RECIPIENTS', 'Add at least one recipient.'],
    [
      signers.every(hasSignature),
      'SIGN_SIGNER_WITHOUT_SIGNATURE',
      'Every signer needs a signature field.',
    ],
    [witnesses.every(hasSigner), 'SIGN_WITNESS_WITHOUT_SIGNER', 'Every witness needs a signer.'],
    [
      witnesses.every(hasSignature),
      'SIGN_WITNESS_WITHOUT_SIGNATURE',
      'Every witness needs a signature field.',
    ],
    [
      fields.every(({ type, options }) => type !== 'dropdown' || options.length > 0),
      'SIGN_DROPDOWN_WITHOUT_OPTIONS',
      'Every dropdown needs an option.',
    ],
    [
      members.every((id) => findMember(company, id)),
      'SIGN_MEMBER_UNKNOWN',
      'A recipient has left the company.',
    ],
    [
      methods.every((method) => isAllowedMethod(company, method)),
      'SIGN_AUTH_METHOD_NOT_ALLOWED',
      'The company does not allow this method any more.',
    ],
    [
      // It is gone once somebody else has taken the place of whoever had it.
      actingRecipients(draft).every((one) => one.phone || !getsCodesByPhone(one)),
      'SIGN_PHONE_MISSING',
      'Add the mobile number first.',
    ],
    [
      staysInside || signSettings.of(company).externalSigningEnabled,
      'SIGN_EXTERNAL_DISABLED',
      'Signers from outside are not allowed.',
    ],
  ];
  for (const [holds, code, message] of checks) if (!holds) throw conflict(code, message);
  // Comes last, when each witness is known to name a signer of the draft.
  demandOtherWitness(draft);
}
