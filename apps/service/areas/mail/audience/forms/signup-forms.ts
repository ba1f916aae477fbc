/*
 * Keeps a company's sign-up forms and what was entered in them, and turns a stored form into the
 * one that callers see. Link, embed code and number of submissions are not stored but worked out
 * on each showing. Both collections are opened per company, and submissions point to their form by
 * `formId`.
 */
import type { SignupForm, SignupFormField } from '#contracts/mail/audience/signup-forms.ts';
import { attributesOf } from '#service/areas/mail/audience/contacts/attributes.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';
import { type EnteredProfile, isProfileField } from './entered-values.ts';

export interface StoredForm
  extends Omit<SignupForm, 'hostedUrl' | 'embedCode' | 'submissionsCount'> {
  archived: boolean;
}

export interface StoredSubmission {
  id: string;
  formId: string;
  /** In small letters. */
  address: string;
  profile: EnteredProfile;
  /** `suppressed`: the address gets no mail, whatever its owner signs up for. */
  status: 'subscribed' | 'pending' | 'confirmed' | 'suppressed';
  /** As the form had it then: it may say something else by the time the mail is confirmed. */
  agreedTo?: Pick<SignupForm, 'consentText' | 'listId'>;
  createdAt: string;
  confirmedAt: string | null;
}

export const signupFormsOf = companyCollection<StoredForm>('mail/forms');

export const submissionsOf = companyCollection<StoredSubmission>('mail/form-submissions', {
  indexes: [
    ['formId', 'createdAt'],
    ['formId', 'address', 'createdAt'],
  ],
});

export function getForm(company: CompanyContext, id: string): StoredForm {
  const form = signupFormsOf(company).get(id);
  // An archived form stays in the store, but here it is refused as if it did not exist.
  if (form.archived) throw notFound();
  return form;
}

export function shownForm(company: CompanyContext, form: StoredForm): SignupForm {
  // `archived` must come off before the spread below, or it would be shown along with the rest.
  const { archived: _, ...shown } = form;
  const { slug } = companiesIn(company).get(company.organizationId);
  const hostedUrl = `${company.origin}/local/signup/${slug}/${form.id}`;
  const title = escaped(form.name);
  return {
    ...shown,
    hostedUrl,
    embedCode: `<iframe src="${hostedUrl}" title="${title}" width="100%" height="560" style="border:0"></iframe>`,
    submissionsCount: submissionsOf(company).count({ formId: form.id }),
  };
}

/** A field that fills an attribute asks for what the attribute holds. */
export function askedFields(company: CompanyContext, { fields }: StoredForm): SignupFormField[] {
  const types = new Map(
    attributesOf(company)
      .all()
      .map(({ key, type }) => [key, type]),
  );
  return fields.map((field) => {
    if (field.type === 'email') return field;
    // The profile check comes first, so an attribute with the same key cannot change a profile
    // field. If no attribute has the key, the field's own type stands.
    const type = isProfileField(field.key) ? 'text' : (types.get(field.key) ?? field.type);
    return { ...field, type };
  });
}

function escaped(text: string): string {
  // One pass, so the `&` of a code just written is not escaped again: `Q&A "x"` becomes `Q&#38;A
  // &#34;x&#34;`. That is enough inside the double quotes of `title`.
  return text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);
}
