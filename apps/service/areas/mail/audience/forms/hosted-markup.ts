/*
 * Draws the form that subscribers fill in, either blank or with their entries and the fields that
 * were wrong. A digest of the consent text travels in a hidden field and comes back with the
 * entries, where it is compared with the words the form has by then. Texts and values go through
 * Hono's `html`, which escapes them.
 */
import { html } from 'hono/html';
import type { SignupForm, SignupFormField } from '#contracts/mail/audience/signup-forms.ts';
import { joinWords } from '#rules/texts/formats.ts';
import { digest } from '#service/frame/secrets.ts';
import type { Markup } from '#service/web/local-page.ts';
import type { Entered } from './entered-values.ts';
import { HOSTED_TEXTS } from './hosted-texts.ts';

type ConsentText = Pick<SignupForm, 'consentText'>;

const INPUT_TYPES = {
  email: 'email',
  text: 'text',
  number: 'number',
  boolean: 'checkbox',
  date: 'date',
} as const;

/** Of a hidden field. No field of a form can have this key. */
const CONSENT = '-consent';

/** Whether whoever sent this has read other words than the form has now. */
export function hasReadOtherWords(entered: Entered, { consentText }: ConsentText): boolean {
  // Only a digest that was sent and differs counts as other words. An entry without the hidden
  // field passes, as does the blank form on a first visit.
  return entered[CONSENT] !== undefined && entered[CONSENT] !== digest(consentText);
}

/** The form with what was entered before, when some of it could not be taken. */
export function signupMarkup(
  { fields, consentText, language }: Pick<SignupForm, 'fields' | 'language'> & ConsentText,
  entered: Entered = {},
  wrong: readonly SignupFormField[] = [],
): Markup {
  const t = HOSTED_TEXTS.text.bind(null, language);
  const labels = joinWords(
    wrong.map(({ label }) => label),
    language,
  );
  return html`<form method="post">
    ${wrong.length > 0 ? html`<p role="alert">${t('invalid', { fields: labels })}</p>` : ''}
    ${hasReadOtherWords(entered, { consentText }) ? html`<p role="alert">${t('consentChanged')}</p>` : ''}
    ${fields.map((field) => fieldMarkup(field, t('optional'), entered[field.key], wrong.includes(field)))}
    ${consentText && html`<small dir="auto">${consentText}</small>`}
    <input type="hidden" name="${CONSENT}" value="${digest(consentText)}" />
    <button>${t('subscribe')}</button>
  </form>`;
}

function fieldMarkup(
  { key, label, type, required }: SignupFormField,
  optional: string,
  value = '',
  isWrong = false,
): Markup {
  // Shared by both kinds of input below, so that a checkbox and a text field are marked as
  // required or wrong alike.
  const state = html`${required ? 'required' : ''} ${isWrong ? html`aria-invalid="true"` : ''}`;
  if (type === 'boolean') {
    // A browser sends no text for an unticked box, so a non-empty value is enough to tick it
    // again.
    return html`<label dir="auto">
      <input type="checkbox" name="${key}" ${value ? 'checked' : ''} ${state} />${label}
    </label>`;
  }
  const inputType = key === 'phone' ? 'tel' : INPUT_TYPES[type];
  // Without `step=any` a browser takes whole numbers only and would refuse 1.5.
  return html`<label dir="auto">
    <span>${label} ${required ? '' : html`<small>(${optional})</small>`}</span>
    <input type="${inputType}" name="${key}" value="${value}" ${type === 'number' ? 'step=any' : ''} ${state} />
  </label>`;
}
