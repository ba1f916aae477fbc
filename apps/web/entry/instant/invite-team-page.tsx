/*
 * Greets the owner of a newly claimed company and leads on into the office. Which parts appear
 * depends on the member's permissions: the currency needs one, the invitations another. Both
 * buttons end at the same office, but the main one first sends what is still in the invitation
 * form, while the other skips it.
 */
import { useRef } from 'react';
import { useNavigate, useSearchParams } from 'react-router';
import { encoded } from '#contracts/calling/api-paths.ts';
import { pathInCompany } from '#core/dashboard/company-paths.ts';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import type { GateValue } from '#core/routes/workspace-gate.tsx';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { InstantScene } from '#entry/parts/instant-scene.tsx';
import { InviteForm, type InviteFormHandle } from '#people/invite-form.tsx';
import { instantApi } from './instant-api.ts';
import { OperatingCurrency } from './operating-currency.tsx';

export function TeamSetupPage({ organizationId, membership: { permissions } }: GateValue) {
  const { t } = useFirstStepsText();
  const navigate = useNavigate();
  const worldId = useSearchParams()[0].get('world');
  // Without an office in the query, the path is the company's own.
  const office = pathInCompany(organizationId, worldId ? encoded`world/${worldId}` : '');
  const enter = () => navigate(office, { replace: true });
  // Stays null for a member who may not invite, since the form is then not rendered.
  const invitation = useRef<InviteFormHandle>(null);
  const inviteAndEnter = async () => {
    // Only an explicit false keeps the member on the page. Without a form the result is undefined,
    // which counts as nothing left to send and lets them enter.
    if ((await invitation.current?.sendRest()) !== false) enter();
  };
  return (
    <EntryLayout
      title={t('inviteTeamTitle')}
      lead={t('inviteTeamLead')}
      aside={<InstantScene scene="presence" />}
    >
      <p className="app-entry-status" role="status">
        {t('claimDone')}
      </p>
      {permissions.includes('finance.admin') && <OperatingCurrency {...{ organizationId }} />}
      {permissions.includes('people.admin') && (
        <InviteForm
          ref={invitation}
          variant="secondary"
          organizationId={organizationId}
          permissions={permissions}
          onIssued={() => instantApi.event('invite_team')}
        />
      )}
      <PrimaryButton block onClick={inviteAndEnter}>
        {t('enterWorkspace')}
      </PrimaryButton>
      <Button variant="tertiary" onClick={enter}>
        {t('skipEnter')}
      </Button>
    </EntryLayout>
  );
}
