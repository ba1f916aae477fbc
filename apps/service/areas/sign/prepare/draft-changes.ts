/*
 * Opens and saves drafts for the routes that change them. A route calls `openDraft`, spreads its
 * changes over the result and hands that to `saveDraft`, which stores it and answers with the
 * caller's view.
 */
import type { IdentityMethod } from '#contracts/sign/identity.ts';
import type { EnvelopeAnswer } from '#contracts/sign/sign.ts';
import { openEnvelope } from '#service/areas/sign/envelope/access.ts';
import { envelopeFor } from '#service/areas/sign/envelope/views.ts';
import { type StoredEnvelope, saveEnvelope } from '#service/areas/sign/envelopes.ts';
import { isAllowedMethod } from '#service/areas/sign/sign-settings.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { requires } from '#service/frame/route.ts';
import { revise } from '#service/frame/versions.ts';

export const edits = requires('sign.create', 'sign.update');

/** A draft that the caller may edit and, where they name a version, that still has it. */
export function openDraft(caller: MemberContext, id: string, version?: number): StoredEnvelope {
  const draft = openEnvelope(caller, id, 'edit');
  // Called for its check alone: another version throws, and the revised copy is dropped. Without a
  // version the change applies to whatever is stored.
  if (version !== undefined) revise(draft, version, {});
  return draft;
}

/**
 * The answer is built from what was saved, not from the draft passed in.
 */
export function saveDraft(caller: MemberContext, draft: StoredEnvelope): EnvelopeAnswer {
  return { envelope: envelopeFor(caller, saveEnvelope(caller, draft)) };
}

/**
 * Null and undefined pass, as they choose no method.
 */
export function demandAllowedMethod(company: CompanyContext, method?: IdentityMethod | null): void {
  if (method && !isAllowedMethod(company, method))
    throw conflict('SIGN_AUTH_METHOD_NOT_ALLOWED', 'The company does not allow this method.');
}
