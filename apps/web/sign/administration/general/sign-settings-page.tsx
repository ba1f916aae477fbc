/*
 * Lays out the page at sign/settings. One settings request feeds the signing rules, the evidence
 * provider and the email state, while the recipient verification card sits in the same view but
 * loads and saves its own data. That card therefore appears only once the settings of this page
 * are there.
 */
import type { SignSettingsView } from '#contracts/sign/administration.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useAdministrationApi } from '#sign/administration/administration-api.ts';
import { EvidenceProviderCard } from '#sign/kit/trust-cards.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { RecipientVerificationCard } from './recipient-verification-card.tsx';
import { SigningRulesCard } from './signing-rules-card.tsx';

export function SignSettingsPage() {
  const { s } = useSignText();
  const api = useAdministrationApi();
  // Its reload goes to the signing rules alone. The other cards fed by it get the fresh settings
  // as props when it has run.
  const settings = useResource(() => api.settings(), [api]);
  // A bare canEdit is true, so the verification card can be edited wherever this page is shown.
  return (
    <AdminPageFrame path="sign/settings" lead={s('a_lead')}>
      <ResourceView resource={settings} keep>
        {(loaded) => (
          <div className="sign-columns">
            <SigningRulesCard settings={loaded} reload={settings.reload} />
            <div className="sign-stack">
              <EvidenceProviderCard settings={loaded} />
              <RecipientVerificationCard canEdit />
              <EmailCard {...loaded.email} />
            </div>
          </div>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

/**
 * Takes only the email part of the settings and shows whether it is on; there is nothing to change
 * here.
 */
function EmailCard({ enabled }: SignSettingsView['email']) {
  const { s } = useSignText();
  return (
    <Card title={s('a_emailState')}>
      <Chip dot tone={enabled ? 'success' : 'warning'}>
        {s(enabled ? 'a_emailOn' : 'a_emailOff')}
      </Chip>
    </Card>
  );
}
