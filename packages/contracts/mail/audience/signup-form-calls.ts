/*
 * Checks the definition of a signup form and lists the calls that manage forms and read their
 * submissions. Each field is checked by itself first, then the fields together: no key may occur
 * twice, and the e-mail address must be asked for. A change takes the whole form again with the
 * fields of `Versioned`.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { Versioned } from '#contracts/fields.ts';
import { MAX_SIGNUP_FIELDS, SIGNUP_FORM_LENGTHS } from '#contracts/mail/mail-limits.ts';
import type { MailList } from '#contracts/mail/mail-list.ts';
import { PageQuery } from '#contracts/mail/page-query.ts';
import { visibleName } from '#contracts/names.ts';
import {
  SIGNUP_FIELD_KEY,
  SIGNUP_FORM_FIELD_TYPES,
  SIGNUP_FORM_STATUSES,
  type SignupForm,
  type SignupFormField,
  type SignupFormSubmission,
} from './signup-forms.ts';

/**
 * The parentheses within `SIGNUP_FIELD_KEY` make both anchors hold for every alternative; without
 * them `^` would bind to the first one only.
 */
const Field = z.object({
  key: z.string().regex(new RegExp(`^${SIGNUP_FIELD_KEY}$`)),
  label: visibleName({ max: SIGNUP_FORM_LENGTHS.fieldLabel }),
  type: z.enum(['email', ...SIGNUP_FORM_FIELD_TYPES]),
  required: z.boolean(),
});

const text = (max: number) => z.string().trim().max(max);

/**
 * Nothing here has a default, so each part must be sent; a form without a list says so with null,
 * not with an empty text. The status is part of the body, so a form goes from draft to active by
 * an ordinary change.
 */
const FormBody = z.object({
  name: visibleName({ max: SIGNUP_FORM_LENGTHS.name }),
  listId: z.string().min(1).nullable(),
  fields: z
    .array(Field)
    .max(MAX_SIGNUP_FIELDS)
    .refine((fields) => new Set(fields.map(({ key }) => key)).size === fields.length, {
      error: 'Two fields have the same key',
    })
    .refine(asksForEmail, { error: 'A form asks for the e-mail address' }),
  consentText: text(SIGNUP_FORM_LENGTHS.consentText),
  doubleOptIn: z.boolean(),
  confirmation: z.object({
    subject: text(SIGNUP_FORM_LENGTHS.confirmationSubject),
    body: text(SIGNUP_FORM_LENGTHS.confirmationBody),
  }),
  successMessage: text(SIGNUP_FORM_LENGTHS.successMessage),
  language: z.enum(['en', 'ar']),
  status: z.enum(SIGNUP_FORM_STATUSES),
});

/** Exactly one field has the type `email`, and it is the one with that key. */
function asksForEmail(fields: readonly SignupFormField[]): boolean {
  // The key decides what the e-mail field is, and the type must agree both ways: a field "work" of
  // type `email` fails, and so does "email" of type `text`. `some` is needed beside `every`, which
  // an empty form would satisfy. That there is no second such field follows from the check for
  // equal keys.
  const isEmail = ({ key }: SignupFormField) => key === 'email';
  return (
    fields.some((field) => isEmail(field) && field.required) &&
    fields.every((field) => isEmail(field) === (field.type === 'email'))
  );
}

export type SignupFormInput = z.output<typeof FormBody>;

export const SIGNUP_FORM_CALLS = {
  'GET mail/forms': gives<{ items: SignupForm[] }>(),
  'POST mail/forms': takes(FormBody).gives<SignupForm>(),
  'PUT mail/forms/:id': takes(FormBody.extend(Versioned.shape)).gives<Unread>(),
  'POST mail/forms/:id/archive': takes(Versioned).gives<Unread>(),
  'GET mail/forms/:id/submissions': takes(PageQuery).gives<MailList<SignupFormSubmission>>(),
};

export type SignupFormCalls = typeof SIGNUP_FORM_CALLS;
