import { html } from 'hono/html';
import { publicNameOf } from '#service/areas/companies/brand.ts';
import { deliver } from '#service/areas/mail/delivery/deliver.ts';
import { usableSender } from '#service/areas/mail/senders.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineTokens } from '#service/frame/tokens.ts';
import { HOSTED_TEXTS } from './hosted-texts.ts';
import type { StoredForm, StoredSubmission } from './signup-forms.ts';

interface Grant {
  organizationId: string;
  submissionId: string;
}

export const CONFIRMATION_LIFETIME_MS = 7 * DAY_MS;

const LINK_TAG = /\{\{\s*confirm_url\s*\}\}/;
/** Until the company has a verified sender of its own. */
const SERVICE_ADDRESS = 'no-reply@velkari.example';

export const confirmationTokens = defineTokens<Grant>('mail/confirmation', {
  lifetimeMs: CONFIRMATION_LIFETIME_MS,
});

/** Whether the question is on its way: some addresses get no mail at all. */
export function askToConfirm(
  company: CompanyContext,
  form: StoredForm,
  { id: submissionId, profile }: StoredSubmission,
): boolean {
  const { organizationId } = company;
  const token = confirmationTokens.issue(company, { organizationId, submissionId });
  const name = publicNameOf(companiesIn(company).get(organizationId));
  const t = HOSTED_TEXTS.text.bind(null, form.language);
  const mail = deliver(
    company,
    {
      id: `${submissionId} confirmation`,
      source: `form ${form.id}`,
      kind: 'transactional',
      email: profile.email,
    },
    {
      from: usableSender(company) ?? { name, email: SERVICE_ADDRESS },
      design: {
        mode: 'code',
        subject: form.confirmation.subject || t('mailSubject'),
        html: asHtml(form.confirmation.body || t('mailBody')),
        direction: form.language === 'ar' ? 'rtl' : 'ltr',
      },
      values: { confirm_url: `${company.origin}/local/signup/confirm/${token}` },
      // The link is a secret, and not to be kept for counting clicks.
      tracking: { opens: false, clicks: false },
    },
  );
  return mail.status !== 'suppressed';
}

/** The text as members wrote it, with its link in place or, if they left it out, at the end. */
function asHtml(body: string): string {
  const link = html`<a href="{{ confirm_url }}">{{ confirm_url }}</a>`;
  const paragraphs = (LINK_TAG.test(body) ? body : `${body}\n{{ confirm_url }}`).split('\n');
  const lines = paragraphs.map((line) => html`${line}`.toString().replace(LINK_TAG, `${link}`));
  return `<p>${lines.join('<br>')}</p>`;
}
