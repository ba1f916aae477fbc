/*
 * Sets the webhooks panel in the administration frame at sign/webhooks; the panel gets no props
 * and looks after itself.
 */
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { SignWebhooksPanel } from '#sign/sign-webhooks-panel.tsx';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

export function SignWebhooksPage() {
  const { t } = useSignEnterpriseText();
  return (
    <AdminPageFrame path="sign/webhooks" lead={t('whLead')}>
      <SignWebhooksPanel />
    </AdminPageFrame>
  );
}
