import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useAdminText } from '#core/administration/admin-texts.ts';
import { SignWebhooksPanel } from '#sign/sign-webhooks-panel.tsx';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

export function SignWebhooksPage() {
  const { t } = useSignEnterpriseText();
  const { ta } = useAdminText();
  return (
    <AdminPageFrame path="sign/webhooks" title={ta('pSignWebhooks')} lead={t('whLead')}>
      <SignWebhooksPanel />
    </AdminPageFrame>
  );
}
