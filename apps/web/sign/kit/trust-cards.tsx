/*
 * Shows administrators how far document seals and evidence are set up, as two cards built from the
 * same evidence settings. Each card gathers its rows first and then draws a status line above
 * them. The rows share their shape and certificate wording with the trust rows of single
 * envelopes.
 */
import { ShieldAlert, ShieldCheck } from 'lucide-react';
import type { ReactNode } from 'react';
import type { EvidenceSettings } from '#contracts/sign/evidence.ts';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';
import { type SignTextKey, useSignText } from '#sign/texts/sign-texts.ts';
import { certificateCommonName, certificateRow, type TrustRow } from './trust-rows.tsx';

const SHOWN_FINGERPRINT_LENGTH = 24;

/**
 * A Map and not an object, because the provider can be null. Null and unknown providers get the
 * text for missing evidence.
 */
const PROVIDER_TEXTS = new Map<string | null, SignTextKey>([
  ['aws_kms', 'a_evidenceReady'],
  ['local_test', 'a_evidenceLocal'],
]);

interface TrustCardProps {
  settings: { evidence: EvidenceSettings };
}

export function DocumentTrustCard({ settings }: TrustCardProps) {
  const { t } = useSignEnterpriseText();
  // Without trust settings both parts are undefined, and the card reads as not ready and without a
  // time-stamp service.
  const { pades, tsa } = settings.evidence.trust ?? {};
  const isReady = pades?.ready ?? false;
  // Independent of isReady: a certificate is listed even while sealing is not ready.
  const certificate = pades?.certificate;
  // B-T is the B-B level with a trusted time-stamp added, so the time-stamp service decides. The
  // level is shown only when sealing is ready.
  const level = tsa?.configured ? 'PAdES B-T' : 'PAdES B-B';
  const rows: TrustRow[] = [{ label: t('pades'), value: isReady ? level : t('padesNone') }];
  if (certificate) {
    // Shortened to its beginning here, while the provider card shows its fingerprint in full.
    const fingerprint = `${certificate.fingerprint.slice(0, SHOWN_FINGERPRINT_LENGTH)}…`;
    rows.push(certificateRow(t, certificate.subject), {
      label: 'SHA-256',
      value: <Hash>{fingerprint}</Hash>,
    });
  }
  rows.push({
    label: t('tsa'),
    value: tsa?.configured ? t('tsaHost', { host: tsa.host ?? '' }) : t('tsaOff'),
  });
  return (
    <Card title={t('trust')} className="sign-trust-card">
      <SealLine isValid={isReady}>{t(isReady ? 'padesReady' : 'padesNone')}</SealLine>
      <KeyValueList items={rows} />
      {certificate && (
        <p className="app-note">
          {certificate.selfSigned
            ? t('selfSigned')
            : t('caIssued', { issuer: certificateCommonName(certificate.issuer) })}
        </p>
      )}
    </Card>
  );
}

export function EvidenceProviderCard({ settings }: TrustCardProps) {
  const { s } = useSignText();
  const { ready, provider, fingerprint, trustedTimestamp, trust } = settings.evidence;
  // Dropping a missing host also drops its separator: "RFC 3161" alone, or "RFC 3161 ·
  // tsa.example" with a host.
  const stamp = ['RFC 3161', trust?.tsa.host].filter(Boolean).join(' · ');
  const rows: TrustRow[] = [
    ...(fingerprint ? [{ label: s('keyFingerprint'), value: <Hash>{fingerprint}</Hash> }] : []),
    {
      label: s('trustedTimestamp'),
      value: trustedTimestamp === 'rfc3161' ? stamp : s('notConfigured'),
    },
  ];
  // The icon follows ready and the sentence follows the provider, so the two are decided
  // separately.
  return (
    <Card title={s('a_evidence')} className="sign-trust-card">
      <SealLine isValid={ready}>{s(PROVIDER_TEXTS.get(provider) ?? 'a_evidenceMissing')}</SealLine>
      <KeyValueList items={rows} />
    </Card>
  );
}

/**
 * React writes the boolean out as "true" or "false" in data-valid, so a style rule has to match
 * the value and not the mere presence.
 */
export function SealLine({ isValid, children }: { isValid: boolean; children: ReactNode }) {
  return (
    <p className="sign-seal" data-valid={isValid}>
      {isValid ? <ShieldCheck /> : <ShieldAlert />}
      <span>{children}</span>
    </p>
  );
}

export function Hash({ children }: { children: string }) {
  return (
    <bdi className="sign-hash" dir="ltr">
      {children}
    </bdi>
  );
}
