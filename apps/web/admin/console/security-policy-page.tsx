import { Link } from 'react-router';
import type { SecurityPolicy } from '#contracts/company/admin.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useAdminText } from '#core/administration/admin-texts.ts';
import { labelOf, REQUIREMENT_LABELS } from '#core/administration/label-maps.ts';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { formatMinutes } from '#rules/texts/formats.ts';

export function SecurityPolicyPage() {
  const { ta } = useAdminText();
  const { organizationId } = useWorkspace();
  const policy = useResource(() => productApi.admin(organizationId).security(), [organizationId]);
  const ownSettings = (
    <Link
      className="vk-btn vk-btn-secondary"
      to={`${companyHomePath(organizationId)}/settings?section=access`}
    >
      {ta('personalSecurity')}
    </Link>
  );
  return (
    <AdminPageFrame
      path="access/security"
      title={ta('pSecurity')}
      lead={ta('securityLead')}
      actions={ownSettings}
    >
      <ResourceView resource={policy}>
        {(loaded) => (
          <div className="app-halves">
            <SignInCard {...loaded} />
            <SessionsCard {...loaded.sessions} />
          </div>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

function SignInCard(policy: SecurityPolicy) {
  const { ta } = useAdminText();
  const domains = policy.googleHostedDomains.join(', ');
  const items = [
    {
      label: ta('passwordPolicy'),
      value: ta('adPasswordMin', { n: policy.passwordPolicy.minLength }),
    },
    { label: ta('mfa'), value: labelOf(ta, REQUIREMENT_LABELS, policy.mfa) },
    { label: ta('google'), value: <Availability isAvailable={policy.googleAvailable} /> },
    {
      label: ta('hostedDomains'),
      value: domains ? <bdi dir="ltr">{domains}</bdi> : ta('anyDomain'),
    },
    {
      label: ta('passkeys'),
      value: <Availability isAvailable={policy.passkeys === 'available'} />,
    },
  ];
  return (
    <Card title={ta('adSignIn')}>
      <KeyValueList items={items} />
    </Card>
  );
}

function SessionsCard(limits: SecurityPolicy['sessions']) {
  const { ta, language } = useAdminText();
  const hours = limits.productSessionMaxAgeHours;
  const items = [
    { label: ta('sessionMaxAge'), value: formatMinutes(hours && hours * 60, language) },
    { label: ta('idleTimeout'), value: formatMinutes(limits.idleTimeoutMinutes, language) },
  ];
  return (
    <Card title={ta('adSessions')}>
      <KeyValueList items={items} />
    </Card>
  );
}

function Availability({ isAvailable }: { isAvailable: boolean }) {
  const { ta } = useAdminText();
  return (
    <Chip dot tone={isAvailable ? 'success' : 'muted'}>
      {ta(isAvailable ? 'available' : 'notAvailable')}
    </Chip>
  );
}
