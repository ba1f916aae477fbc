/*
 * Renders the state of the pre-send checks it is handed and offers a button to run them again. The
 * caller holds that state, and pressing the button only calls its recheck. A first run shows a
 * loading line; once there is a result, a verdict, the list of checks and, if present, the
 * audience follow.
 */
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { AudienceSummary } from '#mail/campaigns/checks/audience-summary.tsx';
import { PreSendCheckList } from '#mail/campaigns/checks/pre-send-check-list.tsx';
import type { PreSendChecks } from '#mail/campaigns/wizard/use-pre-send-checks.ts';
import { useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';

interface ChecksCardProps {
  campaignId: string;
  checks: PreSendChecks;
  /** Opens the row that edits this step, for members who may edit. */
  onStep: ((step: number) => void) | undefined;
}

export function ChecksCard({ campaignId, checks, onStep }: ChecksCardProps) {
  const { t } = useWizardText();
  // A rerun with an earlier result keeps that result on screen and only disables the button. An
  // error is drawn apart from the result, so both can show together.
  const { result, busy, error, recheck } = checks;
  return (
    <Card
      title={t('preSendChecks')}
      action={
        <SecondaryButton size="sm" disabled={busy} onClick={recheck}>
          {t('runChecksAgain')}
        </SecondaryButton>
      }
    >
      <div className="mail-stack">
        {busy && !result && <p role="status">{t('loading')}</p>}
        <InlineError error={error} />
        {result && (
          <>
            <p role="status">{t(result.ok ? 'checksReady' : 'checksFailed')}</p>
            <PreSendCheckList result={result} campaignId={campaignId} onStep={onStep} />
            {result.audience && <AudienceSummary audience={result.audience} />}
          </>
        )}
      </div>
    </Card>
  );
}
