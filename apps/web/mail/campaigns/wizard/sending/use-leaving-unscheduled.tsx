/*
 * Holds back someone who leaves the wizard while a chosen time is not scheduled yet. The caller
 * attaches onBack to its way back and renders the question. A plain press then opens the dialog
 * instead of leaving: confirming schedules first and leaves on success, while the aside leaves at
 * once.
 */
import { type MouseEvent, useState } from 'react';
import { useNavigate } from 'react-router';
import type { CampaignDraft } from '#contracts/mail/campaigns/campaigns.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { formatInZone } from '#mail/kit/zone-time.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { START } from './send-bar.tsx';
import type { useStarting } from './use-starting.tsx';

interface UnscheduledProps {
  draft: CampaignDraft;
  /** The time that was chosen for a campaign which lacks nothing else; null when nobody forgot it. */
  forgotten: string | null;
  starting: ReturnType<typeof useStarting>;
}

/** A time that was chosen and saved looks like a schedule, so whoever goes back is asked. */
export function useLeavingUnscheduled({ draft, forgotten, starting }: UnscheduledProps) {
  const { t, language } = useWizardText();
  const navigate = useNavigate();
  const mailPath = useMailPath();
  const [isAsking, setIsAsking] = useState(false);
  // The condition is passed as an argument because a hook has to be called on every render.
  useQuestionBeforeClosing(forgotten !== null);

  const leave = () => navigate(mailPath('campaigns'));
  async function schedule() {
    // False means that saving or scheduling did not succeed. The dialog then stays open and shows
    // the error from the starting hook.
    if (await starting.schedule()) leave();
  }
  const { sendTiming, timezone: zone } = draft;
  const button = t(START[sendTiming]);
  return {
    onBack(event: MouseEvent) {
      // A click with one of these keys usually opens the link elsewhere and keeps this page, so
      // nothing is lost and no question is needed.
      if (!forgotten || event.ctrlKey || event.metaKey || event.shiftKey) return;
      // Without this the link would navigate away before the question could be answered.
      event.preventDefault();
      setIsAsking(true);
    },
    question: isAsking && forgotten && (
      <ConfirmDialog
        title={t('leaveUnscheduled')}
        lead={t('notScheduledYet', { when: formatInZone(forgotten, zone, language), zone, button })}
        confirm={button}
        aside={
          <SecondaryButton onClick={leave} disabled={starting.busy}>
            {t('leaveAnyway')}
          </SecondaryButton>
        }
        busy={starting.busy}
        error={starting.error}
        onConfirm={() => void schedule()}
        onClose={() => setIsAsking(false)}
      />
    ),
  };
}
