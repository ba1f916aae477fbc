/*
 * Shows a company's sign-in and session rules, read-only, in two cards. The page loads the policy
 * once per company and hands the loaded object to the cards as their props, so neither card
 * fetches anything or has a loading state of its own. What a person can change about their own
 * sign-in lies behind the link in the page's header.
 */
import { Link } from 'react-router';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { SecurityPolicy } from '#contracts/company/admin.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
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
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  const policy = useResource(() => productApi.admin(organizationId).security(), [organizationId]);
  const ownSettings = (
    <Link
      className="vk-btn vk-btn-secondary"
      to={`${companyHomePath(organizationId)}/settings?section=access`}
    >
      {s('personalSecurity')}
    </Link>
  );
  return (
    <AdminPageFrame path="access/security" lead={s('securityLead')} actions={ownSettings}>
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
  const { s } = useSettingsText();
  // An empty list of domains joins to an empty string, which is falsy, and the card then says that
  // any domain is accepted. Domain names read from left to right in an Arabic page too, hence the
  // `bdi` with a fixed direction around them.
  const domains = policy.googleHostedDomains.join(', ');
  const items = [
    {
      label: s('passwordPolicy'),
      value: s('adPasswordMin', { n: policy.passwordPolicy.minLength }),
    },
    { label: s('mfa'), value: labelOf(s, REQUIREMENT_LABELS, policy.mfa) },
    { label: s('google'), value: <Availability isAvailable={policy.googleAvailable} /> },
    {
      label: s('hostedDomains'),
      value: domains ? <bdi dir="ltr">{domains}</bdi> : s('anyDomain'),
    },
    {
      label: s('passkeys'),
      value: <Availability isAvailable={policy.passkeys === 'available'} />,
    },
  ];
  return (
    <Card title={s('adSignIn')}>
      <KeyValueList items={items} />
    </Card>
  );
}

function SessionsCard(limits: SecurityPolicy['sessions']) {
  const { s, language } = useSettingsText();
  // The longest session is given in hours but the formatter takes minutes, so 12 becomes 720. The
  // `hours &&` passes a missing value on as it is; multiplying it would turn null into 0 and
  // undefined into NaN. The idle limit is in minutes already and needs no conversion.
  const hours = limits.productSessionMaxAgeHours;
  const items = [
    { label: s('sessionMaxAge'), value: formatMinutes(hours && hours * 60, language) },
    { label: s('idleTimeout'), value: formatMinutes(limits.idleTimeoutMinutes, language) },
  ];
  return (
    <Card title={s('adSessions')}>
      <KeyValueList items={items} />
    </Card>
  );
}

/**
 * The dot and its colour repeat what the words say, so the state can be read without telling
 * colours apart.
 */
function Availability({ isAvailable }: { isAvailable: boolean }) {
  const { s } = useSettingsText();
  return (
    <Chip dot tone={isAvailable ? 'success' : 'muted'}>
      {s(isAvailable ? 'available' : 'notAvailable')}
    </Chip>
  );
}
