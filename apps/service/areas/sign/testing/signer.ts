/*
 * Wraps the public signing calls so that a test can name each act of a visitor in one short line.
 * Functions that take a `session` first go through `by`, which puts its token on the browser, and
 * then call their route. `exchange` and the functions for public links set no token, so a header
 * from an earlier act is still on the browser when they run.
 */
import type { input } from 'zod';
import type { PublicSignCalls } from '#contracts/sign/public-calls.ts';
import type { SignatureAdoptRequest } from '#contracts/sign/requests/ceremony-requests.ts';
import type { TestClient } from '#service/testing/test-client.ts';

/**
 * The shape before parsing, which is what a client sends.
 */
type Signature = input<typeof SignatureAdoptRequest>;
type File = { name: string; base64: string };
type Successor = { name: string; email: string; reason: string };

/**
 * As a constant it keeps its literal type, so the route names built from it below stay exact
 * strings for the type checker.
 */
const STEP = 'product/sign/public';

/** What somebody outside the company can do in this browser, with short names. */
export function signerIn(browser: TestClient) {
  const call = browser.calls<PublicSignCalls>('');
  /** Which signing session acts. */
  function by(session: string) {
    // The header belongs to the browser and not to one call: it stays until the next `by` replaces
    // it, so one browser acts for one session at a time.
    browser.headers.set('Authorization', `Bearer ${session}`);
    return call;
  }
  return {
    exchange: (token: string) => call(`POST ${STEP}/exchange`)({ token }),
    state: (session: string) => by(session)(`GET ${STEP}/session`)(),
    accessCode: (session: string, code: string) =>
      by(session)(`POST ${STEP}/access-code`)({ code }),
    requestOtp: (session: string) => by(session)(`POST ${STEP}/otp`)(),
    verifyOtp: (session: string, code: string) => by(session)(`POST ${STEP}/otp/verify`)({ code }),
    consent: (session: string, disclosureVersion: string) =>
      by(session)(`POST ${STEP}/consent`)({ disclosureVersion, accept: true }),
    setField: (session: string, id: string, value: string) =>
      by(session)(`PUT ${STEP}/fields/:id`)(id, { value }),
    adoptSignature: (session: string, signature: Signature) =>
      by(session)(`POST ${STEP}/signature`)(signature),
    uploadAttachment: (session: string, requestId: string, file: File) =>
      by(session)(`POST ${STEP}/attachments/:requestId`)(requestId, file),
    removeAttachment: (session: string, id: string) =>
      by(session)(`DELETE ${STEP}/attachments/:uploadId`)(id),
    delegate: (session: string, successor: Successor) =>
      by(session)(`POST ${STEP}/delegate`)(successor),
    decline: (session: string, reason: string) => by(session)(`POST ${STEP}/decline`)({ reason }),
    finish: (session: string) => by(session)(`POST ${STEP}/finish`)(),
    document(session: string, id: string) {
      // Called only for the header it sets; the request itself goes through `browser.answer`
      // instead of the typed `call`.
      by(session);
      return browser.answer(`${STEP}/documents/${id}`);
    },

    publicForm: call('GET product/sign/p/:slug'),
    publicStart: (slug: string, email: string) =>
      call('POST product/sign/p/:slug/start')(slug, {
        ...{ name: 'Visitor', email, locale: 'en', confirm: true },
      }),
    publicVerify: (slug: string, requestId: string, code: string) =>
      call('POST product/sign/p/:slug/verify')(slug, { requestId, code }),
  };
}
