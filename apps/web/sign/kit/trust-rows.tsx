/*
 * Words the facts about a seal and its time-stamp as rows of label and value, one list for the
 * sender and a shorter one for public verification. Both builders go through the same steps: the
 * seal level, the certificate if there is one to show, then the time-stamp. The small helpers
 * below them keep the wording of both lists alike. Nothing is verified here: the verdicts arrive
 * with the data.
 */
import { Check, X } from 'lucide-react';
import type { ReactNode } from 'react';
import type { Language } from '#contracts/language.ts';
import type { EnvelopeEvidence, TrustedTime, VerificationTrust } from '#contracts/sign/evidence.ts';
import {
  type EnterpriseText,
  formatEnterpriseDate,
  signEnterpriseTextFor,
} from '#sign/texts/enterprise-texts.ts';
import './sign-kit.css';

export interface TrustRow {
  label: string;
  value: ReactNode;
}

export function buildEvidenceTrustRows(
  { trust, contentDeletedAt }: Pick<EnvelopeEvidence, 'trust' | 'contentDeletedAt'>,
  language: Language,
): TrustRow[] {
  const t = signEnterpriseTextFor(language);
  const rows = [padesRow(t, trust?.signatureLevel, t('padesShort'))];
  // At level "none" no seal was applied, and a certificate beside that would suggest one.
  if (trust?.certificate && trust.signatureLevel !== 'none') {
    const { subject, issuer, selfSigned } = trust.certificate;
    const origin = selfSigned
      ? t('selfSignedShort')
      : t('caIssued', { issuer: certificateCommonName(issuer) });
    rows.push(certificateRow(t, subject, origin));
  }
  // A stamp without a verdict gets no mark from trustMark, but the words still say that it does
  // not verify.
  const stamp = trust?.trustedTimestamp;
  const stampValue =
    stamp?.state === 'rfc3161' ? (
      <>
        {stampedBy(stamp, language)} · {t(stamp.valid ? 'tsaValid' : 'tsaInvalid')}
      </>
    ) : (
      withoutStamp(t, stamp?.state)
    );
  rows.push({ label: t('tsa'), value: stampValue });
  // The row about deleted content appears only once there is a deletion date.
  if (contentDeletedAt) {
    const date = formatEnterpriseDate(contentDeletedAt, language, false);
    rows.push({ label: t('retention'), value: t('contentDeleted', { date }) });
  }
  return rows;
}

/** Unlike the sender's rows: a certificate at any level, no issuer, no verdict in words. */
export function buildVerificationTrustRows(
  { trust, trustedTimestamp }: VerificationTrust,
  language: Language,
): TrustRow[] {
  const t = signEnterpriseTextFor(language);
  const rows = [padesRow(t, trust?.signatureLevel)];
  if (trust?.certificate) {
    const { subject, selfSigned } = trust.certificate;
    rows.push(certificateRow(t, subject, selfSigned ? t('selfSignedShort') : undefined));
  }
  // Both the state and the details are needed to show a stamp; if either is missing, withoutStamp
  // words the row.
  const stamp = trustedTimestamp === 'rfc3161' && trust?.timestamp;
  rows.push({
    label: t('tsa'),
    value: stamp ? stampedBy(stamp, language) : withoutStamp(t, trustedTimestamp),
  });
  return rows;
}

/**
 * Takes what stands between "CN=" and the next comma: "CN= Seal , O=Co" gives "Seal". A name
 * without a CN part is returned whole.
 */
export function certificateCommonName(dn: string): string {
  return /CN=([^,]*)/.exec(dn)?.[1]?.trim() ?? dn;
}

/**
 * Undefined means that no verdict is known, and so neither mark is drawn; it must not be treated
 * as false.
 */
function trustMark(verdict: boolean | undefined): ReactNode {
  if (verdict === true) return <Check className="sign-trust-mark" data-verdict="good" />;
  return verdict === false ? <X className="sign-trust-mark" data-verdict="bad" /> : null;
}

/**
 * The name is isolated as left-to-right, so that it keeps its order within an Arabic page.
 */
export function certificateRow(t: EnterpriseText, subject: string, note?: string): TrustRow {
  const value = (
    <>
      <bdi dir="ltr">{certificateCommonName(subject)}</bdi>
      {noteBelow(note)}
    </>
  );
  return { label: t('certificate'), value };
}

/**
 * A missing level reads the same as "none", and the note is dropped with it. For other levels the
 * check mark is fixed: it says that a seal was applied.
 */
function padesRow(t: EnterpriseText, level?: string, note?: string): TrustRow {
  if (!level || level === 'none') return { label: t('pades'), value: t('padesNone') };
  return {
    label: t('pades'),
    value: (
      <>
        {trustMark(true)} {t('level', { level })}
        {noteBelow(note)}
      </>
    ),
  };
}

/**
 * The authority comes as a certificate name and is cut down to its common name; a dash stands in
 * when it is unknown.
 */
function stampedBy({ valid, time, tsa }: TrustedTime, language: Language): ReactNode {
  const authority = signEnterpriseTextFor(language)('tsaOn', {
    tsa: tsa ? certificateCommonName(tsa) : '—',
  });
  return (
    <>
      {trustMark(valid)} {formatEnterpriseDate(time, language)} · {authority}
    </>
  );
}

/**
 * Any state but "unavailable", also a missing one, reads as switched off.
 */
function withoutStamp(t: EnterpriseText, state: string | undefined): string {
  return t(state === 'unavailable' ? 'tsaUnavailable' : 'tsaOff');
}

/**
 * An undefined note is passed on as it is, and React draws nothing for it.
 */
function noteBelow(note: string | undefined): ReactNode {
  return note && <small className="app-note sign-trust-note">{note}</small>;
}
