/*
 * Serves the public side of signing: a link token is exchanged for a session token, the gates of
 * access code, authentication and consent are passed in turn, and then the signer fills, signs,
 * uploads, delegates, declines or finishes. Gate calls go through atGate and signing calls through
 * atStage. Both find the signer from the request, compare the step, run a single deed if it is due
 * and answer with a session view read anew. The document route answers with a file and so does its
 * own checks.
 */
import type { Context, Hono } from 'hono';
import { createMiddleware } from 'hono/factory';
import type { CeremonyStep } from '#contracts/sign/ceremony.ts';
import { PUBLIC_SIGN_CALLS } from '#contracts/sign/public-calls.ts';
import { IDENTITY_LIMITS } from '#contracts/sign/sign-limits.ts';
import { demandContent, documentIn, readUnchanged } from '#service/areas/sign/envelope/content.ts';
import { documentSoFar } from '#service/areas/sign/envelope/drawn-document.ts';
import { envelopesOf, recipientIn } from '#service/areas/sign/envelopes.ts';
import {
  openSigningSession,
  readLink,
  resumeSigningSession,
  signingSessionsIn,
} from '#service/areas/sign/sending/signing-links.ts';
import { download } from '#service/bytes/download.ts';
import { bearerOf } from '#service/frame/credentials.ts';
import { conflict, forbidden } from '#service/frame/refusals.ts';
import { takesBase64 } from '#service/frame/request-body.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { enterAccessCode } from './access-code.ts';
import { consent, enterCode, requestCode } from './codes-and-consent.ts';
import { keepsWrongTries } from './counted-refusal.ts';
import { delegate } from './delegation.ts';
import { removeFile, uploadFile } from './requested-files.ts';
import { getsSignedCopy, sessionView } from './session-view.ts';
import { demandNotEnded, demandStep, type Signer, signerOf, stepOf } from './signer.ts';
import { adoptSignature, decline, fillField, finish } from './signing-and-declining.ts';

type Deed = (signer: Signer) => void | Promise<void>;

/**
 * The order is the order in which the gates are passed, and atGate relies on it.
 */
const GATES: readonly CeremonyStep[] = ['access_code', 'authenticate', 'consent'];

/** In front of a large body, so that none is taken from a stranger. */
const whileSigning = createMiddleware<PublicEnv>((c, next) => {
  demandStep(signerOf(c), 'sign');
  return next();
});

export function serveCeremony(api: Hono<PublicEnv>): void {
  serveSession(api);
  serveGates(api);
  serveSigning(api);
}

function serveSession(api: Hono<PublicEnv>): void {
  const serve = serving(api, PUBLIC_SIGN_CALLS);

  serve('POST product/sign/public/exchange', forAnybody, (c, { input }) => {
    const link = readLink(c.var, input.token);
    // The company is known only from the link, and the envelope is looked up within it.
    const company = { ...c.var, organizationId: link.organizationId };
    const envelope = envelopesOf(company).get(link.envelopeId);
    demandNotEnded(envelope);
    // Afterwards, a link of their own brings the signed copy.
    if (envelope.status !== 'completed' && recipientIn(envelope, link.recipientId).inPerson)
      throw conflict('SIGN_IN_PERSON_ONLY', 'This agreement is signed in person.');
    return { sessionToken: openSigningSession(company, link, 'link') };
  });

  serve('GET product/sign/public/session', forAnybody, (c) => sessionView(signerOf(c)));

  serve('POST product/sign/public/logout', forAnybody, (c) => {
    signingSessionsIn(c.var).remove(resumeSigningSession(c.var, bearerOf(c.req.raw) ?? '').id);
    return { ok: true as const };
  });

  api.get('/product/sign/public/documents/:id', forAnybody, async (c) => {
    const signer = signerOf(c);
    const isDone = stepOf(signer) === 'done';
    // Before the end, a signer must have passed the gates to see the document. Afterwards only the
    // final file is given, and only to those who get a signed copy.
    if (!isDone) demandStep(signer, 'sign');
    demandContent(signer.envelope);
    const { envelope, recipient } = signer;
    const document = documentIn(envelope, c.req.param('id'));
    if (isDone && !(document.final && getsSignedCopy(signer))) throw forbidden();
    // The final file is read as stored. Until there is one, the document is drawn with the entries
    // so far, for this recipient in particular.
    const content = document.final
      ? readUnchanged(signer, document.final)
      : await documentSoFar(signer, envelope, document, recipient.id);
    return download(c, { name: document.name, type: 'application/pdf', content });
  });
}

function serveGates(api: Hono<PublicEnv>): void {
  const serve = serving(api, PUBLIC_SIGN_CALLS);

  // enterAccessCode saves the count of wrong tries and then throws. keepsWrongTries is needed so
  // that the count outlasts the refusal; if it were lost, no number of wrong codes would lead to a
  // lock. The same holds for the one-time code below.
  serve('POST product/sign/public/access-code', [forAnybody, keepsWrongTries], (c, { input }) =>
    atGate(c, 'access_code', (signer) => enterAccessCode(signer, input.code)),
  );
  serve('POST product/sign/public/otp', forAnybody, (c) => atGate(c, 'authenticate', requestCode));
  serve('POST product/sign/public/otp/verify', [forAnybody, keepsWrongTries], (c, { input }) =>
    atGate(c, 'authenticate', (signer) => enterCode(signer, input.code)),
  );
  serve('POST product/sign/public/consent', forAnybody, (c, { input }) =>
    atGate(c, 'consent', (signer) => consent(signer, input.disclosureVersion)),
  );
}

function serveSigning(api: Hono<PublicEnv>): void {
  const serve = serving(api, PUBLIC_SIGN_CALLS);

  serve('PUT product/sign/public/fields/:id', forAnybody, (c, { id, input }) =>
    atStage(c, (signer) => fillField(signer, id, input.value)),
  );
  serve('POST product/sign/public/signature', forAnybody, (c, { input }) =>
    atStage(c, (signer) => adoptSignature(signer, input)),
  );
  // whileSigning must stand before takesBase64: the step is checked first, and only then is a body
  // of this size accepted.
  serve(
    'POST product/sign/public/attachments/:requestId',
    [forAnybody, whileSigning, takesBase64(IDENTITY_LIMITS.maxAttachmentBytes)],
    (c, { requestId, input }) => atStage(c, (signer) => uploadFile(signer, requestId, input)),
  );
  serve('DELETE product/sign/public/attachments/:uploadId', forAnybody, (c, { uploadId }) =>
    atStage(c, (signer) => removeFile(signer, uploadId)),
  );
  serve('POST product/sign/public/delegate', forAnybody, (c, { input }) =>
    atStage(c, (signer) => delegate(signer, input)),
  );
  serve('POST product/sign/public/decline', forAnybody, (c, { input }) =>
    atStage(c, (signer) => decline(signer, input.reason)),
  );
  serve('POST product/sign/public/finish', forAnybody, (c) => atStage(c, finish));
}

/** Whoever is past the gate already, as after a lost answer, is shown where they stand. */
async function atGate(c: Context<PublicEnv>, gate: CeremonyStep, deed: Deed) {
  const signer = signerOf(c);
  // For 'authenticate' the slice holds 'access_code' and 'authenticate'. A signer still at the
  // access code goes on to demandStep and is refused there, while one at 'consent' or later skips
  // the deed and gets the view.
  const isAhead = GATES.slice(0, GATES.indexOf(gate) + 1).includes(stepOf(signer));
  if (isAhead) await deed(demandStep(signer, gate));
  // The signer is read again, because the deed may have changed what was read before it.
  return sessionView(signerOf(c));
}

/** Once the signer's part has ended nothing is done, and the answer says how it ended. */
async function atStage(c: Context<PublicEnv>, deed: Deed) {
  const signer = signerOf(c);
  // A repeated finish or decline lands here, so a client that missed the first answer gets the
  // outcome and the deed does not run twice.
  const hasEnded = ['done', 'declined', 'delegated', 'closed'].includes(stepOf(signer));
  if (!hasEnded) await deed(demandStep(signer, 'sign'));
  return sessionView(signerOf(c));
}
