/*
 * Shows how far a domain's setup has come, as a small chip for lists and as a fuller panel with
 * the last check and a hint. Both read the same phase, and the panel contains the chip, so tone
 * and wording agree.
 */
import type { SendingDomain, SetupPhase } from '#contracts/mail/sending/sending.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { useSendingText } from '#mail/sending/sending-texts.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import '#mail/sending/sending.css';

/**
 * Being a full Record, this fails to compile when a phase is added without a tone. The phase texts
 * need their own entries too, as their keys are built from the phase name.
 */
const TONES: Record<SetupPhase, Tone> = {
  records_pending: 'warning',
  records_propagating: 'info',
  provider_verifying: 'info',
  ready: 'success',
  conflict: 'danger',
  failed: 'danger',
};

export function SetupPhaseChip({ phase }: { phase: SetupPhase }) {
  const { t } = useSendingText();
  return (
    <Chip dot tone={TONES[phase]}>
      {t(`phase_${phase}`)}
    </Chip>
  );
}

/** What the last check came to, and what to do next. */
export function VerificationStatePanel({ domain }: { domain: SendingDomain }) {
  const { t, language } = useSendingText();
  // The error is shown only in the failed phase, so one that is still stored in another phase
  // stays hidden.
  const { setupPhase, lastCheckedAt, lastError } = domain;
  const lastRun = lastCheckedAt ? formatWorkDateTime(lastCheckedAt, language) : t('verifyNeverRun');
  return (
    <div className="mail-verification" role="status">
      <div className="mail-line">
        <SetupPhaseChip phase={setupPhase} />
        <small className="app-note">
          {t('verifyLastRun')}: {lastRun}
        </small>
      </div>
      <p>{t(`phaseHint_${setupPhase}`)}</p>
      {setupPhase === 'ready' && <p className="app-note">{t('verifiedNotInbox')}</p>}
      {setupPhase === 'failed' && lastError && (
        <p className="app-note" dir="ltr">
          {lastError}
        </p>
      )}
    </div>
  );
}
