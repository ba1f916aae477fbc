/*
 * Declares the calls with which somebody outside the company signs, or checks a signed record. A
 * session token comes from the exchange of a token, or from a public link: `start` answers with a
 * `requestId`, which `verify` sends back with the one-time code. From then on the calls below
 * `public/` answer with the whole SigningSession, so a page can replace its state after each step;
 * only logout does not. The calls below `verify/` look up a record by id and compare a file's hash
 * with it.
 */
import { gives, takes, type Unread } from '#contracts/calls.ts';
import type {
  HashMatchResult,
  PublicCodeRequest,
  PublicLinkForm,
  SessionGrant,
  SigningSession,
  VerificationRecord,
} from './ceremony.ts';
import {
  AccessCodeRequest,
  AttachmentUploadRequest,
  ConsentRequest,
  DeclineRequest,
  DelegationRequest,
  FieldValueRequest,
  HashMatchRequest,
  OtpVerifyRequest,
  SessionExchangeRequest,
  SignatureAdoptRequest,
} from './requests/ceremony-requests.ts';
import { PublicStartRequest, PublicVerifyRequest } from './requests/enterprise-requests.ts';

/** For people outside the company. Below `public/`, the bearer is a signing session's token. */
export const PUBLIC_SIGN_CALLS = {
  'POST product/sign/public/exchange': takes(SessionExchangeRequest).gives<SessionGrant>(),
  'GET product/sign/public/session': gives<SigningSession>(),
  'POST product/sign/public/access-code': takes(AccessCodeRequest).gives<SigningSession>(),
  'POST product/sign/public/otp': gives<SigningSession>(),
  'POST product/sign/public/otp/verify': takes(OtpVerifyRequest).gives<SigningSession>(),
  'POST product/sign/public/consent': takes(ConsentRequest).gives<SigningSession>(),
  'PUT product/sign/public/fields/:id': takes(FieldValueRequest).gives<SigningSession>(),
  'POST product/sign/public/signature': takes(SignatureAdoptRequest).gives<SigningSession>(),
  'POST product/sign/public/attachments/:requestId':
    takes(AttachmentUploadRequest).gives<SigningSession>(),
  'DELETE product/sign/public/attachments/:uploadId': gives<SigningSession>(),
  'POST product/sign/public/delegate': takes(DelegationRequest).gives<SigningSession>(),
  'POST product/sign/public/decline': takes(DeclineRequest).gives<SigningSession>(),
  'POST product/sign/public/finish': gives<SigningSession>(),
  'POST product/sign/public/logout': gives<Unread>(),
  'GET product/sign/verify/:id': gives<VerificationRecord>(),
  'POST product/sign/verify/:id/hash': takes(HashMatchRequest).gives<HashMatchResult>(),
  'GET product/sign/p/:slug': gives<PublicLinkForm>(),
  'POST product/sign/p/:slug/start': takes(PublicStartRequest).gives<PublicCodeRequest>(),
  'POST product/sign/p/:slug/verify': takes(PublicVerifyRequest).gives<SessionGrant>(),
};

/**
 * Derived from the table, so a path changed above changes for the users of this type.
 */
export type PublicSignCalls = typeof PUBLIC_SIGN_CALLS;
