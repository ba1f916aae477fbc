/*
 * Explains how to enter the records at the detected provider and copies the instructions for all
 * of them at once. The provider is first reduced to a known one, which then selects the rules, the
 * menu path and the guide text. The zone is filled into the hints so that they name the reader's
 * own domain.
 */
import { ClipboardList } from 'lucide-react';
import { useState } from 'react';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { DnsInstructionsText } from '#mail/sending/dns/dns-instructions.ts';
import {
  DNS_WHERE_PATHS,
  dnsProviderRules,
  knownProvider,
} from '#mail/sending/dns/dns-providers.ts';
import { useDnsProviderLabel } from '#mail/sending/dns/use-dns-detection.ts';
import { useSendingText } from '#mail/sending/sending-texts.ts';
import { fillPlaceholders } from '#rules/texts/text-table.ts';
import type { DomainRecordsProps } from './dns-record-cards.tsx';

/** What this provider does in its own way, and everything to copy at once. */
export function ProviderGuide({ domain, detection }: DomainRecordsProps) {
  const { t, language } = useSendingText();
  const providerLabel = useDnsProviderLabel();
  const [isCopied, setIsCopied] = useState(false);
  const provider = knownProvider(detection?.provider);
  const { minTtl, mxLocation } = dnsProviderRules(provider);
  // Falls back to the domain itself while no zone is detected, also when the zone is an empty
  // string, which ?? would let through. For mail.example.com in the zone example.com, the hints
  // then name example.com.
  const zone = (detection?.zone || domain.domain).toLowerCase();
  const path = DNS_WHERE_PATHS[provider];

  // The note follows the result of the last attempt: a false answer from copyToClipboard hides it,
  // even if an earlier copy had worked. The zone is passed on as detected, without the fallback
  // used for the hints.
  async function copyAll() {
    const reader = { provider, language, zoneName: detection?.zone };
    setIsCopied(await copyToClipboard(DnsInstructionsText(domain.domain, domain.records, reader)));
  }

  // A provider without a menu path gets a general sentence in its place. The path is filled in
  // with "en" whatever the language of the page, and set left to right. The TTL fact is added only
  // when the provider has a minimum: a minTtl of 300 would read "≥ 300".
  const facts = [
    {
      label: t('guideWhere'),
      value: path ? (
        <bdi dir="ltr">{fillPlaceholders('en', path, { zone })}</bdi>
      ) : (
        t('guidePath_unknown', { zone })
      ),
    },
    {
      label: t('guideMxWhere'),
      value: t(mxLocation === 'mail_settings' ? 'guideMx_namecheap' : 'guideMx_unknown', { zone }),
    },
    { label: t('dnsHost'), value: `${t('dnsHostsRelative', { zone })} ${t('dnsHostApex')}` },
    ...(minTtl ? [{ label: t('dnsTtl'), value: <bdi dir="ltr">{`≥ ${minTtl}`}</bdi> }] : []),
  ];
  // Two name servers at most, enough to recognize the host by. Without a detection this is
  // undefined and with an empty list it is an empty string; in both cases the line is left out.
  const nameServers = detection?.nameServers.slice(0, 2).join(', ');
  return (
    <section className="mail-sending-stack">
      <div className="mail-line">
        <h3>{t('providerGuideTitle')}</h3>
        <Chip tone={provider === 'unknown' ? 'muted' : 'info'}>{providerLabel(provider)}</Chip>
        {nameServers && (
          <small className="app-note" dir="ltr">
            {nameServers}
          </small>
        )}
      </div>
      <p>{t(`providerGuide_${provider}`)}</p>
      <KeyValueList items={facts} />
      <ul className="mail-tips">
        <li>{t('guideTipHost')}</li>
        <li>{t('guideTipTxt')}</li>
        <li>{t('guideTipDmarc')}</li>
      </ul>
      <div className="mail-line">
        <SecondaryButton icon={<ClipboardList />} onClick={copyAll}>
          {t('copyAllInstructions')}
        </SecondaryButton>
        {isCopied && (
          <span className="app-note" role="status">
            {t('shareCopied')}
          </span>
        )}
      </div>
    </section>
  );
}
