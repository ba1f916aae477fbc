/*
 * Brings together the records to publish, the button that checks them and the state of the last
 * check. Detection tells which provider hosts the domain and feeds both the link to its DNS page
 * and the views of the records. A check, whether started by the button or by coming back from the
 * provider, reports the domain through onChecked; the parent then passes the newer one down.
 */
import { ExternalLink } from 'lucide-react';
import type { SendingDomain } from '#contracts/mail/sending/sending.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { useDnsDetection, useDnsProviderLabel } from '#mail/sending/dns/use-dns-detection.ts';
import { VerificationStatePanel } from '#mail/sending/domains/setup-phase.tsx';
import { useSendingText } from '#mail/sending/sending-texts.ts';
import { DnsRecordCards } from './dns-record-cards.tsx';
import { DnsRecordTable } from './dns-record-table.tsx';
import { ProviderGuide } from './provider-guide.tsx';
import { useDomainVerify, useVerifyOnArrival } from './use-domain-verify.ts';

/**
 * Keyed by the value of dc in the address. The literal types let t and Callout accept the entries
 * without a cast.
 */
const RETURNS = {
  done: { text: 'dcReturnDone', tone: 'success' },
  declined: { text: 'dcReturnDeclined', tone: 'warning' },
  expired: { text: 'dcReturnExpired', tone: 'warning' },
} as const;

interface DomainRecordsCardProps {
  domain: SendingDomain;
  onChecked(domain: SendingDomain): void;
}

export function DomainRecordsCard({ domain, onChecked }: DomainRecordsCardProps) {
  const { t } = useSendingText();
  const providerLabel = useDnsProviderLabel();
  const { detection } = useDnsDetection(domain.domain);
  // Where the DNS provider's own page leads back to.
  const [{ dc }] = useAddressFilters({ dc: '' });
  // The value comes from the address bar and can be anything. Object.hasOwn turns down inherited
  // names such as "toString", which a plain lookup would find; an unlisted or absent value shows
  // no callout.
  const back = Object.hasOwn(RETURNS, dc) ? RETURNS[dc as keyof typeof RETURNS] : null;
  // For checks started by hand. The button wraps verify in an arrow function so that the click
  // event is not passed to it as an argument.
  const { verify, busy, error } = useDomainVerify(domain.id, onChecked);
  // Only a return with "done" asks for a check without a click; after "declined" or "expired" just
  // the callout appears.
  useVerifyOnArrival(dc === 'done', domain.id, onChecked);

  // A blank URL trims to an empty string, which is falsy, so the card has no link instead of one
  // that leads back to this page.
  const managementUrl = detection?.dnsManagementUrl?.trim();
  const managementLink = managementUrl && (
    <a
      className="vk-btn vk-btn-secondary vk-btn-sm"
      href={managementUrl}
      target="_blank"
      rel="noopener noreferrer"
    >
      <ExternalLink />
      {t('openProviderDns', { provider: providerLabel(detection?.provider) })}
    </a>
  );
  // Both the table with its guide and the cards take the same two props, so the profile changes
  // only how the records are shown.
  const view = { domain, detection };
  return (
    <Card title={t('recordsHeading')} action={managementLink}>
      <div className="mail-sending-stack">
        {back && (
          <div role="status">
            <Callout tone={back.tone}>{t(back.text)}</Callout>
          </div>
        )}
        <p className="app-note">{t('authIntro')}</p>
        {domain.profile === 'advanced' ? (
          <>
            <DnsRecordTable {...view} />
            <ProviderGuide {...view} />
          </>
        ) : (
          <DnsRecordCards {...view} />
        )}
        <div className="mail-line">
          <PrimaryButton disabled={busy} onClick={() => verify()}>
            {t(busy ? 'verifying' : 'verifyRecords')}
          </PrimaryButton>
          <InlineError error={error} />
        </div>
        {domain.lastCheckedAt && <VerificationStatePanel domain={domain} />}
      </div>
    </Card>
  );
}
