/*
 * Binds the calls that change a draft to its id and version, so that callers pass just what is
 * new. Changes to the draft's settings, fields and order of documents, and its sending, carry the
 * version; those to recipients, file requests and single documents go without it. The version is
 * fixed when `draftApi` is called, so a draft with a newer one needs a new object.
 */
import type { input } from 'zod';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { DraftCalls } from '#contracts/sign/draft-calls.ts';
import { type EnvelopeAnswer, fieldToSave, type SignField } from '#contracts/sign/sign.ts';
import { type SignApi, signUploadOf } from '#sign/sign-api.ts';

/**
 * What a caller may pass in, before the schema fills in defaults or converts values. Routes may
 * lack a schema, hence `NonNullable`.
 */
type Body<Route extends keyof DraftCalls> = input<NonNullable<DraftCalls[Route]['schema']>>;

/**
 * Without the version, which `update` adds from the draft.
 */
export type DraftChanges = Omit<Body<'PATCH sign/envelopes/:id'>, 'version'>;
export type NewRecipient = Body<'POST sign/envelopes/:id/recipients'>;
export type IdentityChanges = Body<'PUT sign/envelopes/:id/recipients/:recipientId/identity'>;
export type NewFileRequest = Body<'POST sign/envelopes/:id/attachment-requests'>;
export type DraftApi = ReturnType<typeof draftApi>;

/** The changes to one draft. */
export function draftApi(api: SignApi, { id, version }: { id: string; version: number }) {
  const call = api.calls<DraftCalls>();
  return {
    update: (changes: DraftChanges) =>
      call('PATCH sign/envelopes/:id')(id, { version, ...changes }),
    allowDelegation: (allowDelegation: boolean) =>
      call('PUT sign/envelopes/:id/options')(id, { version, allowDelegation }),
    // Takes the full list of fields, not the changed ones; each is reduced by `fieldToSave` first.
    saveFields: (fields: SignField[]) =>
      call('PUT sign/envelopes/:id/fields')(id, { version, fields: fields.map(fieldToSave) }),
    send: (senderLocale: DraftChanges['locale']) =>
      call('POST sign/envelopes/:id/send')(id, { version, senderLocale }),

    // The request goes out once the file has been prepared; if that fails, nothing is sent.
    upload: async (file: File): Promise<EnvelopeAnswer> =>
      call('POST sign/envelopes/:id/documents/upload')(id, await signUploadOf(file)),
    orderDocuments: (order: string[]) =>
      call('PUT sign/envelopes/:id/documents/order')(id, { version, order }),
    // `one` is the id of whatever the call is about: a document here, a recipient or a file
    // request further down.
    removeDocument: (one: string) =>
      call('DELETE sign/envelopes/:id/documents/:documentId')(id, one),

    addRecipient: (recipient: NewRecipient) =>
      call('POST sign/envelopes/:id/recipients')(id, recipient),
    addSelf: (order: 'first' | 'last') =>
      call('POST sign/envelopes/:id/recipients/self')(id, { order }),
    route: (one: string, routingOrder: number) =>
      call('PATCH sign/envelopes/:id/recipients/:recipientId')(id, one, { routingOrder }),
    // Shares its route with `route`, but sends the name or email and leaves the routing order out
    // of the body.
    correct: (one: string, changes: Pick<Partial<NewRecipient>, 'name' | 'email'>) =>
      call('PATCH sign/envelopes/:id/recipients/:recipientId')(id, one, changes),
    setIdentity: (one: string, changes: IdentityChanges) =>
      call('PUT sign/envelopes/:id/recipients/:recipientId/identity')(id, one, changes),
    removeRecipient: (one: string) =>
      call('DELETE sign/envelopes/:id/recipients/:recipientId')(id, one),

    requestFile: (request: NewFileRequest) =>
      call('POST sign/envelopes/:id/attachment-requests')(id, request),
    dropRequest: (one: string) =>
      call('DELETE sign/envelopes/:id/attachment-requests/:requestId')(id, one),
  };
}

/**
 * Uses `raw` because the answer is bytes rather than JSON. The buffer fits what `usePdf` expects
 * from `fetchBytes`.
 */
export async function fetchSource(api: SignApi, envelopeId: string, documentId: string) {
  const answer = await api.raw(encoded`envelopes/${envelopeId}/documents/${documentId}/source`);
  return answer.arrayBuffer();
}
