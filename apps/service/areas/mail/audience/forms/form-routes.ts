/*
 * Lets members of a company list, make, change and archive its sign-up forms and read what was
 * sent in, and mounts the public pages on the local router. Changes and archiving both pass the
 * caller's version through `revise` before anything is saved. Archiving only sets a flag, so the
 * submissions keep their form.
 */
import { randomUUID } from 'node:crypto';
import { SIGNUP_FORM_CALLS } from '#contracts/mail/audience/signup-form-calls.ts';
import type { SignupFormSubmission } from '#contracts/mail/audience/signup-forms.ts';
import { getList } from '#service/areas/mail/audience/lists/contact-lists.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { demandUnused } from '#service/records/relying-records.ts';
import { CONFIRMATION_LIFETIME_MS } from './confirmation.ts';
import { serveHostedForms } from './hosted-routes.ts';
import {
  getForm,
  type StoredSubmission,
  shownForm,
  signupFormsOf,
  submissionsOf,
} from './signup-forms.ts';

export function serveSignupForms({ company, local }: AreaHost): void {
  serveHostedForms(local);
  const serve = serving(company, SIGNUP_FORM_CALLS);
  const reader = requires('marketing.read');

  serve('GET mail/forms', reader, (c) => {
    const forms = signupFormsOf(c.var).all().reverse();
    const inUse = forms.filter(({ archived }) => !archived);
    return { items: inUse.map((form) => shownForm(c.var, form)) };
  });

  serve('POST mail/forms', requires('marketing.create'), (c, { input }) => {
    // Looked up for the check alone, as the result is not used. A form without a list skips it.
    if (input.listId) getList(c.var, input.listId);
    const made = { id: randomUUID(), createdAt: timestamp(c.var.clock), version: 1 };
    // `archived` comes last, so the input cannot set it.
    return shownForm(c.var, signupFormsOf(c.var).save({ ...made, ...input, archived: false }));
  });

  serve('PUT mail/forms/:id', requires('marketing.update'), (c, { id, input }) => {
    const { version, ...changes } = input;
    const form = getForm(c.var, id);
    // A list that was archived since may stay, but not be chosen.
    if (changes.listId && changes.listId !== form.listId) getList(c.var, changes.listId);
    return shownForm(c.var, signupFormsOf(c.var).save(revise(form, version, changes)));
  });

  serve('POST mail/forms/:id/archive', requires('marketing.delete'), (c, { id, input }) => {
    const form = revise(getForm(c.var, id), input.version, { archived: true });
    // Must come before the save below: when it refuses, the form stays as it was.
    demandUnused(c.var, { kind: 'mail-form', id });
    return { id: signupFormsOf(c.var).save(form).id };
  });

  serve('GET mail/forms/:id/submissions', reader, (c, { id }) => {
    // An id without a form fails here instead of showing an empty page.
    const formId = getForm(c.var, id).id;
    const newest = { orderBy: 'createdAt', descending: true } as const;
    const page = submissionsOf(c.var).page({ formId }, newest, c.req.query());
    return { ...page, items: page.items.map((one) => shownSubmission(one, c.var.clock.now())) };
  });
}

/**
 * "Expired" is worked out on reading and not stored. With a lifetime of seven days, a pending
 * submission is still shown as pending at exactly seven days, and as expired a millisecond later.
 * Confirmed, subscribed and suppressed ones keep their status at any age.
 */
function shownSubmission(submission: StoredSubmission, now: number): SignupFormSubmission {
  const { id, profile, status, createdAt, confirmedAt } = submission;
  const isLate = now - Date.parse(createdAt) > CONFIRMATION_LIFETIME_MS;
  const shown = status === 'pending' && isLate ? 'expired' : status;
  return { id, email: profile.email, status: shown, createdAt, confirmedAt };
}
