import type { Open } from '#contracts/open-set.ts';
import type { ContactAttributeType } from './contacts.ts';

/** Of a contact's own fields, or the key of a custom attribute. */
export const SIGNUP_FIELD_KEY = '(email|first_name|last_name|company|phone|[a-z][a-z0-9_]{0,59})';

/** What the types of attributes are too: a field fills the attribute that has its key. */
export const SIGNUP_FORM_FIELD_TYPES = [
  'text',
  'number',
  'boolean',
  'date',
] as const satisfies readonly ContactAttributeType[];
export const SIGNUP_FORM_STATUSES = ['draft', 'active', 'paused'] as const;

type SignupFormStatus = (typeof SIGNUP_FORM_STATUSES)[number];

export interface SignupFormField {
  key: string;
  label: string;
  type: 'email' | (typeof SIGNUP_FORM_FIELD_TYPES)[number];
  required: boolean;
}

export interface SignupForm {
  id: string;
  name: string;
  listId: string | null;
  fields: SignupFormField[];
  /** Shown beside the button, and kept as what the subscriber agreed to. */
  consentText: string;
  doubleOptIn: boolean;
  /** In the body, `{{ confirm_url }}` stands for the link. */
  confirmation: { subject: string; body: string };
  successMessage: string;
  language: 'en' | 'ar';
  status: SignupFormStatus;
  hostedUrl: string;
  embedCode: string;
  submissionsCount: number;
  createdAt: string;
  version: number;
}

export interface SignupFormSubmission {
  /** @ours */
  id?: string;
  email: string;
  /** `suppressed`: the address gets no mail, whatever its owner signs up for. */
  status: Open<'subscribed' | 'pending' | 'confirmed' | 'expired' | 'suppressed'>;
  createdAt: string;
  confirmedAt: string | null;
}
