/*
 * Turns the bearer token of a request into a Signer, and works out which step of the ceremony that
 * person has reached. The step is never stored: stepOf derives it from the session, envelope,
 * recipient and gates, so a person moves on when one of these is saved. demandStep refuses what
 * does not fit the step, and the remaining helpers read the signer's own part, save gates and
 * write history. A Signer is a snapshot, and saving does not refresh it.
 */
import type { Context } from 'hono';
import type { CeremonyStep } from '#contracts/sign/ceremony.ts';
import type { IdentityMethod } from '#contracts/sign/identity.ts';
import type { FilledField } from '#contracts/sign/sign.ts';
import { recordEvent } from '#service/areas/sign/envelope/history.ts';
import {
  envelopesOf,
  hostOf,
  isOpen,
  type StoredEnvelope,
  type StoredRecipient,
} from '#service/areas/sign/envelopes.ts';
import {
  resumeSigningSession,
  type StoredSession,
  sessionEnded,
} from '#service/areas/sign/sending/signing-links.ts';
import { findMember } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { bearerOf } from '#service/frame/credentials.ts';
import { conflict, Refusal } from '#service/frame/refusals.ts';
import type { PublicEnv } from '#service/frame/route.ts';
import { companyCollection } from '#service/store/collection.ts';
import type { IssuedCode } from './one-time-codes.ts';

/** Kept for a person, not for a session: opening the link again must not undo a lock. */
interface Gates {
  id: string;
  wrongAccessCodes: number;
  lockedUntil: number | null;
  /**
   * Null before the first request and again after a right entry.
   */
  code: IssuedCode | null;
  /**
   * The version agreed to. While it is null, stepOf holds an unfinished signer at 'consent'.
   */
  acceptedDisclosure: string | null;
}

/** Whoever holds a signing session, with the one envelope that it reaches. */
export interface Signer extends CompanyContext {
  session: StoredSession;
  envelope: StoredEnvelope;
  recipient: StoredRecipient;
  gates: Gates;
  /** For the history, as the consent says. */
  device: { ipAddress: string | null; browser: string | null };
}

const gatesOf = companyCollection<Gates>('sign-gates');

/**
 * The header comes from the client at whatever length it likes, and goes into history entries.
 */
const MAX_BROWSER_LENGTH = 300;

/**
 * Steps that are not listed, such as 'declined' or 'done', are answered as no longer open.
 */
const OBSTACLES: Partial<Record<CeremonyStep, [code: string, message: string]>> = {
  access_code: ['SIGN_ACCESS_CODE_REQUIRED', 'Enter the access code first.'],
  authenticate: ['SIGN_OTP_REQUIRED', 'Enter the one-time code first.'],
  consent: ['SIGN_CONSENT_REQUIRED', 'Give your consent first.'],
  waiting_turn: ['SIGN_NOT_YOUR_TURN', 'It is not this recipient’s turn.'],
};

/** As things are stored now: after a change, ask again. */
export function signerOf(c: Context<PublicEnv>): Signer {
  const session = resumeSigningSession(c.var, bearerOf(c.req.raw) ?? '');
  // The company comes from the session, and must be set before the reads below, which look in that
  // company's collections.
  const company = { ...c.var, organizationId: session.organizationId };
  const envelope = envelopesOf(company).get(session.envelopeId);
  const recipient = envelope.recipients.find(({ id }) => id === session.recipientId);
  if (!recipient) throw sessionEnded();
  // Someone who came in through their account loses the session when they are no longer a member.
  // For other entries, or without a userId, the check is skipped.
  const memberId = session.entry === 'account' && recipient.userId;
  if (memberId && !findMember(company, memberId)) throw sessionEnded();
  demandNotEnded(envelope);
  // With name and address, so that a corrected or assigned recipient starts afresh.
  const id = `${recipient.id} ${recipient.email} ${recipient.name}`;
  // These defaults are not stored until the first saveGates.
  const gates = gatesOf(company).find(id) ?? {
    id,
    wrongAccessCodes: 0,
    lockedUntil: null,
    code: null,
    acceptedDisclosure: null,
  };
  const browser = c.req.header('User-Agent')?.slice(0, MAX_BROWSER_LENGTH) ?? null;
  const device = { ipAddress: c.env.address ?? null, browser };
  return { ...company, session, envelope, recipient, gates, device };
}

export function demandNotEnded({ status }: StoredEnvelope): void {
  if (status === 'voided') throw new Refusal(410, 'SIGN_ENVELOPE_VOIDED', 'It was cancelled.');
  if (status === 'expired') throw new Refusal(410, 'SIGN_ENVELOPE_EXPIRED', 'It has expired.');
}

/**
 * The order of the tests matters, since the first that fits wins. A hand-over comes first because
 * the recipient's status is by then the successor's.
 */
export function stepOf(signer: Signer): CeremonyStep {
  const { session, envelope, recipient, gates } = signer;
  if (session.handedOnBy) return 'delegated';
  if (recipient.status === 'declined') return 'declined';
  const isDone = recipient.status === 'completed';
  // Someone who has completed is not shut out when the envelope stops being open, so they can
  // still reach 'done'. An envelope that was declined closes for them too.
  if (envelope.status === 'declined' || (!isDone && !isOpen(envelope))) return 'closed';
  if (!isDone && recipient.status !== 'active') return 'waiting_turn';
  // The codes guard the signed copy too.
  const lacks = (gate: 'access_code' | 'authenticate') =>
    session.entry === 'link' && !session.passed?.includes(gate);
  // Only a session that came by link can lack a gate. Where both are asked for, the access code
  // comes before the one-time code.
  if (recipient.accessCodeHash && lacks('access_code')) return 'access_code';
  if (methodOf(signer) !== 'standard' && lacks('authenticate')) return 'authenticate';
  // Tested before the consent, so a finished recipient is not asked for it.
  if (isDone) return 'done';
  return gates.acceptedDisclosure ? 'sign' : 'consent';
}

export function demandStep(signer: Signer, wanted: CeremonyStep): Signer {
  const step = stepOf(signer);
  if (step === wanted) return signer;
  throw conflict(...(OBSTACLES[step] ?? ['SIGN_ENVELOPE_CLOSED', 'It is no longer open.']));
}

/**
 * The recipient's own method wins, and null falls back to the envelope's.
 */
export function methodOf({ recipient, envelope }: Signer): IdentityMethod {
  return recipient.authMethod ?? envelope.authMethod;
}

/** For the history: how this person was recognised, and on which device. */
export function proofOf(signer: Signer) {
  // Only for a link does the configured method count: an entry by public link is recorded as
  // 'email_otp', and the others under their own name. The host is added for an in-person session
  // when one is found.
  const { entry } = signer.session;
  const method = entry === 'link' ? methodOf(signer) : entry;
  const host = entry === 'in_person' && hostOf(signer, signer.recipient);
  return {
    method: entry === 'public_link' ? 'email_otp' : method,
    ...(host && { host: host.name }),
    ...signer.device,
  };
}

/**
 * The filter returns the envelope's own objects, not copies, and fillField compares them by
 * identity.
 */
export function ownFields({ envelope, recipient }: Signer): FilledField[] {
  return envelope.fields.filter(({ recipientId }) => recipientId === recipient.id);
}

export function ownFileRequests({ envelope, recipient }: Signer) {
  return envelope.attachmentRequests.filter(({ recipientId }) => recipientId === recipient.id);
}

/**
 * Merges into the gates as they were read, so a second save with the same signer would write back
 * old values over the first one's changes. Put changes that belong together into one call.
 */
export function saveGates(signer: Signer, changes: Partial<Gates>): void {
  gatesOf(signer).save({ ...signer.gates, ...changes });
}

export function recordDeed(
  signer: Signer,
  type: string,
  summary?: Record<string, string | null>,
): void {
  const { envelope, recipient, device } = signer;
  // The device is spread last, so a summary cannot replace the address or the browser.
  recordEvent(signer, envelope.id, type, { recipient, summary: { ...summary, ...device } });
}
