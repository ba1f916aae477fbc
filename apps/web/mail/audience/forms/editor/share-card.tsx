/*
 * Shows the address of the hosted page and the code for embedding a form, each with a button to
 * copy it.
 */
import type { SignupForm } from '#contracts/mail/audience/signup-forms.ts';
import { Card } from '#core/kit/page/card.tsx';
import { useSignupFormText } from '#mail/audience/forms/form-texts.ts';
import { MailCopyButton } from '#mail/kit/mail-copy-button.tsx';
import './share-card.css';

/**
 * React escapes the embed code, so its markup is shown as text and does not run here. Both values
 * are laid out from left to right, also on a page in Arabic.
 */
export function ShareCard({ form: { hostedUrl, embedCode } }: { form: SignupForm }) {
  const { t } = useSignupFormText();
  return (
    <Card title={t('share')}>
      <dl className="mail-share">
        <div>
          <dt>{t('hostedPage')}</dt>
          <dd>
            <a href={hostedUrl} target="_blank" rel="noreferrer" dir="ltr">
              {hostedUrl}
            </a>
            <MailCopyButton value={hostedUrl} label={t('hostedPage')} />
          </dd>
        </div>
        <div>
          <dt>{t('embedCode')}</dt>
          <dd>
            <pre dir="ltr">
              <code>{embedCode}</code>
            </pre>
            <MailCopyButton value={embedCode} label={t('embedCode')} />
          </dd>
        </div>
      </dl>
    </Card>
  );
}
