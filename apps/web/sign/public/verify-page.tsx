/*
 * Shows the public verification record for the id in the address and lets a visitor compare a file
 * with it. The page loads the record and hands it to `Summary`, which shows the outcome, the
 * details and the seal. `FileCheck` appears only for the status 'verified'. It hashes the chosen
 * file in the browser and sends the hash with the id, so the file itself is not uploaded.
 */
import { FileSearch, ShieldCheck } from 'lucide-react';
import { useState } from 'react';
import { useParams } from 'react-router';
import type { HashMatchResult, VerificationRecord } from '#contracts/sign/ceremony.ts';
import { useLatest } from '#core/async/use-latest.ts';
import { sha256Hex } from '#core/browser/sha256.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { Hash } from '#sign/kit/trust-cards.tsx';
import { buildVerificationTrustRows } from '#sign/kit/trust-rows.tsx';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';
import { formatSignDate, useSignText } from '#sign/texts/sign-texts.ts';
import { PublicPageFrame } from './public-page-frame.tsx';
import { IconHeading, PublicCard, Result } from './public-parts.tsx';
import { signPublicClient } from './public-sign-api.ts';

export function VerifyPage() {
  const { s } = useSignText();
  const { verificationId = '' } = useParams();
  const loaded = useResource(() => signPublicClient.verify(verificationId), [verificationId]);
  // An answer of 'not_found' is treated like a missing one, so both end in the same result. The
  // record is also undefined during the first load, which is why the state is asked before that
  // result is shown.
  const record = loaded.data?.status === 'not_found' ? null : loaded.data;
  const title = `Velkari Sign — ${s('v_title')}`;
  return (
    <PublicPageFrame title={title} brand={record?.brand} footer={s('c_poweredBy')}>
      <PublicCard>
        <span className="app-eyebrow">{s('v_title')}</span>
        {record && <Summary record={record} />}
        {!record && loaded.state === 'loading' && <p role="status">{s('c_loading')}</p>}
        {!record && loaded.state !== 'loading' && (
          <Result level="h1" heading={s('v_notVerified')}>
            <p>{s('v_notFound')}</p>
          </Result>
        )}
      </PublicCard>
      {record?.status === 'verified' && <FileCheck key={verificationId} id={verificationId} />}
      <p className="app-note">{s('v_privacy')}</p>
    </PublicPageFrame>
  );
}

/**
 * A record may arrive without being verified. The same rows then stand under a heading in the
 * danger tone, and the lead is left out.
 */
function Summary({ record }: { record: VerificationRecord }) {
  const { s, language } = useSignText();
  const { t } = useSignEnterpriseText();
  // `seal` may be missing, which reads as an invalid seal with a dash for the fingerprint. The
  // counts use `??`, so 0 is shown as '0'; the fingerprint uses `||`, so an empty one becomes a
  // dash too.
  const { verified, seal } = record;
  const rows = [
    { label: s('v_company'), value: <bdi>{record.company}</bdi> },
    { label: s('v_reference'), value: <bdi dir="ltr">{record.reference}</bdi> },
    { label: s('v_completed'), value: formatSignDate(record.completedAt, language, true) },
    { label: s('v_documents'), value: String(record.documentCount ?? '—') },
    { label: s('v_recipients'), value: String(record.recipientCount ?? '—') },
    { label: s('v_seal'), value: seal?.valid ? <ValidSeal {...seal} /> : s('sealInvalid') },
    { label: s('keyFingerprint'), value: <Hash>{seal?.keyFingerprint || '—'}</Hash> },
    ...buildVerificationTrustRows(record, language),
  ];
  return (
    <>
      <Result
        level="h1"
        isGood={verified}
        icon={verified ? <ShieldCheck /> : undefined}
        heading={s(verified ? 'v_verified' : 'v_notVerified')}
      >
        {verified && <p>{s('v_verifiedLead')}</p>}
        {record.contentDeleted && <p>{t('contentDeletedPublic')}</p>}
      </Result>
      <KeyValueList items={rows} />
    </>
  );
}

/** A test key must not pass for one in a key vault. */
function ValidSeal({ provider }: NonNullable<VerificationRecord['seal']>) {
  const { s } = useSignText();
  // Only the exact value 'local_test' shortens the label and adds the note below it.
  const isLocal = provider === 'local_test';
  return (
    <>
      {s('v_sealValid')}{' '}
      <bdi dir="ltr" className="sign-unbroken">
        {isLocal ? 'ECDSA P-256' : 'ECDSA P-256 · AWS KMS'}
      </bdi>
      {isLocal && <small className="app-note sign-trust-note">{s('a_evidenceLocal')}</small>}
    </>
  );
}

/** A check that could not be made gives no verdict: the file may well be genuine. */
function FileCheck({ id }: { id: string }) {
  // Keyed by the verification id where it is rendered, so a verdict is not carried over to another
  // record.
  const { s } = useSignText();
  const { run, busy, error } = useSignAction();
  const [result, setResult] = useState<HashMatchResult | null>(null);
  const latest = useLatest();

  async function check([file]: [File, ...File[]]) {
    // Each check has its own signal. When file B is chosen while A is still being checked, A's
    // late answer finds its signal aborted and cannot replace B's verdict.
    const signal = latest.begin();
    // The old verdict goes at once; otherwise it would stand there during the new check as if it
    // belonged to the new file.
    setResult(null);
    // Hashing happens inside `run`, so a file that cannot be read is handled like a failed
    // request. Without an answer the result stays null and no verdict is shown.
    const answer = await run(async () => signPublicClient.matchHash(id, await sha256Hex(file)));
    if (!signal.aborted) setResult(answer ?? null);
  }

  const label = s('v_checkFile');
  // `accept` only narrows the file dialog. The check compares hashes whatever the type, and takes
  // just the first file that it is given.
  const picker = useFilePicker({ accept: 'application/pdf,.pdf', label, onFiles: check });
  return (
    <PublicCard>
      <IconHeading icon={<FileSearch />}>{label}</IconHeading>
      <p className="app-note">{s('v_checkFileLead')}</p>
      {picker.input}
      <SecondaryButton size="lg" onClick={picker.open}>
        {label}
      </SecondaryButton>
      {busy && <p role="status">{s('v_checking')}</p>}
      <InlineError error={error} />
      {result && (
        <div role="status">
          <Result isGood={result.matches} heading={s(result.matches ? 'v_matches' : 'v_noMatch')} />
        </div>
      )}
    </PublicCard>
  );
}
