/*
 * Fills a sample company with three sign-up forms and with a submission for each active contact
 * whose source is a form. The contacts must exist before this runs, as the submissions are derived
 * from them. Records go straight into the stores and not through `signUp`, so that no confirmation
 * mail is sent and the times can lie in the past.
 */
import type { SignupFormField } from '#contracts/mail/audience/signup-forms.ts';
import {
  activeContacts,
  type StoredContact,
} from '#service/areas/mail/audience/contacts/contacts.ts';
import { SAMPLE_NEWSLETTER_ID } from '#service/areas/mail/audience/lists/sample-lists.ts';
import { DAY_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type StoredForm, signupFormsOf, submissionsOf } from './signup-forms.ts';

export const SAMPLE_FORM_ID = sampleId('mail form newsletter');

/**
 * Only the field with the key `email` is required. `field('phone', 'Phone')` gives an optional
 * text field.
 */
const field = (key: string, label: string, type: SignupFormField['type'] = 'text') => ({
  key,
  label,
  type,
  required: key === 'email',
});

/** The oldest first, as they would have been made. */
const FORMS: readonly (Omit<StoredForm, 'createdAt' | 'archived' | 'version'> & {
  /**
   * An age rather than a date, so that the samples are as old on any day. It is taken off before
   * the form is stored.
   */
  daysAgo: number;
})[] = [
  {
    id: SAMPLE_FORM_ID,
    name: 'Newsletter sign-up',
    daysAgo: 300,
    listId: SAMPLE_NEWSLETTER_ID,
    fields: [field('email', 'Email', 'email'), field('first_name', 'First name')],
    consentText: 'Yes, I would like the monthly letter. I can leave at any time.',
    doubleOptIn: true,
    confirmation: {
      subject: 'One more click to our newsletter',
      body: 'Thank you for signing up. Please confirm your address:\n{{ confirm_url }}',
    },
    successMessage: 'Welcome! Our next letter is on its way to you.',
    language: 'en',
    status: 'active',
  },
  {
    id: sampleId('mail form newsletter ar'),
    name: 'الاشتراك في النشرة',
    daysAgo: 200,
    listId: sampleId('mail list newsletter ar'),
    fields: [
      field('email', 'البريد الإلكتروني', 'email'),
      field('first_name', 'الاسم الأول'),
      field('favourite_room', 'الغرفة المفضلة'),
    ],
    consentText: 'أوافق على تلقي النشرة الشهرية، ويمكنني إلغاء الاشتراك في أي وقت.',
    doubleOptIn: true,
    confirmation: { subject: '', body: '' },
    successMessage: 'أهلًا بك! ستصلك نشرتنا القادمة.',
    language: 'ar',
    status: 'active',
  },
  {
    id: sampleId('mail form workshop'),
    name: 'Workshop waiting list',
    daysAgo: 6,
    listId: sampleId('mail list workshops'),
    fields: [
      field('email', 'Email', 'email'),
      field('phone', 'Phone'),
      field('trade_account', 'I have a trade account', 'boolean'),
    ],
    consentText: '',
    doubleOptIn: false,
    confirmation: { subject: '', body: '' },
    successMessage: '',
    language: 'en',
    status: 'draft',
  },
];

/**
 * Forms are saved in the order of the table, 300, 200 and 6 days old. The list that members see
 * turns the stored order round.
 */
export function addSampleSignupForms(company: CompanyContext): void {
  for (const { daysAgo, ...form } of FORMS) {
    // The offset is negative to reach back: 6 days ago is the clock's time less six times
    // `DAY_MS`.
    const createdAt = timestamp(company.clock, -daysAgo * DAY_MS);
    signupFormsOf(company).save({ ...form, createdAt, version: 1, archived: false });
  }
  const signedUp = activeContacts(company).filter(({ source }) => source === 'form');
  for (const contact of signedUp) addSubmission(company, contact);
}

/**
 * Contacts with an Arabic locale are put down to the Arabic form, the others to the English
 * newsletter; the workshop form is a draft and gets none. The Arabic form's id is made again from
 * its name, so the name must match the one in the table letter for letter. `agreedTo` is left out,
 * and `subscribe` then falls back on the form's present words and list.
 */
function addSubmission(company: CompanyContext, contact: StoredContact): void {
  const { id, email, address, firstName, locale, status, createdAt } = contact;
  // Every status but pending counts as confirmed, since a contact who has left since had confirmed
  // first.
  const isPending = status === 'pending';
  // Seven minutes after signing up, so 09:00 gives 09:07. A pending contact's value is worked out
  // too, but null is stored.
  const confirmedAt = new Date(Date.parse(createdAt) + 7 * MINUTE_MS).toISOString();
  submissionsOf(company).save({
    id: sampleId(`mail submission ${id}`),
    formId: locale === 'ar' ? sampleId('mail form newsletter ar') : SAMPLE_FORM_ID,
    address,
    profile: { email, firstName, attributes: {} },
    status: isPending ? 'pending' : 'confirmed',
    createdAt,
    confirmedAt: isPending ? null : confirmedAt,
  });
}
