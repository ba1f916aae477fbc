/*
 * Turns the draft, the stored campaign, the start time, the missing rows and the check results
 * into one sentence and one start button. A press goes to the start function of the starting hook,
 * whose dialog and error are drawn here too. The button and the sentence judge separately: the
 * button asks whether a start is possible, the sentence names the first thing in the way. Both
 * count failures through the same helper, so they agree on what blocks.
 */
import { CalendarClock, CircleCheck, Send } from 'lucide-react';
import type { ReactNode, Ref } from 'react';
import type { Campaign, CampaignDraft } from '#contracts/mail/campaigns/campaigns.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { DesignWarnings } from '#mail/campaigns/checks/design-warnings.tsx';
import type { CampaignViewProps } from '#mail/campaigns/detail/campaign-detail.tsx';
import { isScheduledFor } from '#mail/campaigns/wizard/timing-rules.ts';
import type { PreSendChecks } from '#mail/campaigns/wizard/use-pre-send-checks.ts';
import { useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { formatInZone } from '#mail/kit/zone-time.ts';
import { designsOf } from '#rules/mail/campaign-draft-rules.ts';
import { joinWords } from '#rules/texts/formats.ts';
import type { useStarting } from './use-starting.tsx';

interface SendBarProps extends CampaignViewProps {
  /**
   * The values on the screen, which may differ from the stored campaign until they are saved.
   */
  draft: CampaignDraft;
  /** When it would start. */
  instant: string | null;
  saveProblem: ReactNode;
  /** Titles of the rows that lack something. */
  missing: readonly string[];
  checks: PreSendChecks;
  /** Only for members who may send tests. */
  onTest: (() => void) | undefined;
  starting: ReturnType<typeof useStarting>;
  /** Says how things stand, to lead there. */
  standing: Ref<HTMLParagraphElement>;
}

/**
 * Text keys for the start button, one for each timing. The question asked on leaving reads them
 * too, so it names the button exactly as it is labelled here.
 */
export const START = { now: 'sendNow', scheduled: 'schedule', smart: 'startSmart' } as const;

/** Says what stands between the campaign and its readers, and sends it once nothing does. */
export function SendBar(props: SendBarProps) {
  const { campaign, draft, instant, missing, checks, onTest, starting } = props;
  const { t } = useWizardText();
  const mayApprove = useMay()('marketing.approve');
  const { sendTiming } = draft;
  // Checks without a result count as zero failures, so a first run that is still loading holds
  // back the ready mark but not the button.
  const isBlocked = missing.length > 0 || failingChecks(checks) > 0;
  // Only a fixed schedule needs an instant: sending now has none, and a smart window without one
  // opens on confirmation.
  const lacksTime = sendTiming === 'scheduled' && !instant;
  // A chosen time counts only once the service holds it. Until then the mark stays off while the
  // button stays usable, since pressing it is what makes the schedule.
  const hasPlace = !instant || isScheduledFor(campaign, instant);
  const isReady = !isBlocked && !isLoading(checks) && hasPlace;
  // The negative tabIndex lets a script focus the sentence through its ref without adding a tab
  // stop. An undefined data-ready removes the attribute altogether, where false would be written
  // out as text.
  return (
    <Card className="mail-send-bar">
      <p ref={props.standing} tabIndex={-1} role="status" data-ready={isReady || undefined}>
        {isReady && <CircleCheck />}
        <StandingText {...props} />
      </p>
      <div className="mail-campaign-actions">
        {onTest && <SecondaryButton onClick={onTest}>{t('sendTest')}</SecondaryButton>}
        <PrimaryButton
          icon={sendTiming === 'now' ? <Send /> : <CalendarClock />}
          disabled={!mayApprove || starting.busy || isBlocked || lacksTime}
          onClick={starting.start}
        >
          {t(START[sendTiming])}
        </PrimaryButton>
      </div>
      <DesignWarnings
        designs={checks.result ? designsOf(draft) : []}
        campaign={campaign}
        checked={checks.result}
      />
      {!mayApprove && <Callout tone="warning">{t('needsApprove')}</Callout>}
      {campaign.status === 'scheduled' && campaign.scheduledAt && (
        <ScheduledPanel campaign={campaign} starting={starting} mayApprove={mayApprove} />
      )}
      <InlineError error={starting.error} />
      {props.saveProblem}
      {starting.dialog}
    </Card>
  );
}

function StandingText({ campaign, draft, instant, missing, checks }: SendBarProps) {
  const { t, language } = useWizardText();
  const { sendTiming, timezone: zone } = draft;
  const failing = failingChecks(checks);
  // The order is the priority: the first match wins, so missing rows are named before failing
  // checks, and the time is looked at only when neither remains.
  if (isLoading(checks)) return t('loading');
  if (missing.length > 0) return t('missingBefore', { items: joinWords(missing, language) });
  if (failing > 0) return t('fixChecks', { count: formatMailNumber(failing, language) });
  if (sendTiming === 'now') return t('readyToSend');
  const isSmart = sendTiming === 'smart';
  // Only scheduled and smart get here. Without an instant, smart means the window opens at once,
  // while scheduled means the time is still incomplete.
  if (!instant) return t(isSmart ? 'smartOpensNow' : 'chooseValidTime');
  const when = formatInZone(instant, zone, language);
  // A time the service already holds skips the test for the past, so its sentence stays the same
  // when the moment arrives.
  if (!isScheduledFor(campaign, instant)) {
    // A time equal to the present counts as past. The clock is read on rendering, so the sentence
    // changes only with the next render.
    const isPast = Date.parse(instant) <= Date.now();
    return isPast
      ? t('timeHasPassed', { when, zone })
      : t('notScheduledYet', { when, zone, button: t(START[sendTiming]) });
  }
  return t(isSmart ? 'smartOpensOn' : 'willSendOn', { when, zone });
}

interface ScheduledPanelProps {
  campaign: Campaign;
  starting: ReturnType<typeof useStarting>;
  mayApprove: boolean;
}

function ScheduledPanel({ campaign, starting, mayApprove }: ScheduledPanelProps) {
  const { t, language } = useWizardText();
  // Time, zone and timing come from the stored campaign, not the draft, so unsaved edits leave the
  // description of the existing schedule alone.
  const { scheduledAt, timezone: zone, sendTiming } = campaign;
  // The fallback is for the type: the panel is mounted only when scheduledAt is set.
  const when = formatInZone(scheduledAt ?? '', zone, language);
  return (
    <Callout>
      {t('scheduledFor', { when, zone })} {sendTiming === 'smart' && `(${t('timing_smart')}) `}
      {mayApprove && (
        <SecondaryButton size="sm" disabled={starting.busy} onClick={starting.unschedule}>
          {t('removeSchedule')}
        </SecondaryButton>
      )}
    </Callout>
  );
}

/**
 * True for a first run only. During a rerun the earlier result still decides what the bar says and
 * allows.
 */
function isLoading({ busy, result }: PreSendChecks): boolean {
  return busy && !result;
}

/** The service's verdict alone decides: one check may fail without blocking. */
function failingChecks({ result }: PreSendChecks): number {
  // With ok true and one failed check the count is 0; with ok false and two failed checks it is 2,
  // which blocks the button and fills the sentence.
  return result && !result.ok ? result.checks.filter(({ ok }) => !ok).length : 0;
}
