/*
 * Renders a tile whose button opens the webhooks panel in a drawer. The tile appears when the
 * workspace has the module.sign module and the sign permissions grant admin. The panel is mounted
 * while isOpen is true, so closing the drawer also drops any state the panel keeps in itself.
 */
import { Webhook } from 'lucide-react';
import { useState } from 'react';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import { useHasModule } from '#core/session/workspace.tsx';
import { useSignPermissions } from '#sign/sign-api.ts';
import { SignWebhooksPanel } from '#sign/sign-webhooks-panel.tsx';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

export function SignWebhooksHubCard() {
  const { t } = useSignEnterpriseText();
  const { admin } = useSignPermissions();
  const hasSign = useHasModule('module.sign');
  const [isOpen, setOpen] = useState(false);
  // Must stay below the hook calls: React needs the same hooks in the same order on every render,
  // even when the permission changes.
  if (!hasSign || !admin) return null;
  return (
    <>
      <section className="app-card ad-tile" data-key="sign_webhooks">
        <header>
          <span className="app-mark">
            <Webhook />
          </span>
          <h3>{t('wh')}</h3>
          <SecondaryButton size="sm" onClick={() => setOpen(true)}>
            {t('open')}
          </SecondaryButton>
        </header>
        <p>{t('whLead')}</p>
      </section>
      {isOpen && (
        <Drawer
          size="lg"
          title={t('wh')}
          label={t('wh')}
          closeLabel={t('close')}
          onClose={() => setOpen(false)}
        >
          <SignWebhooksPanel />
        </Drawer>
      )}
    </>
  );
}
