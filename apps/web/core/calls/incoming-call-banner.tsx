/*
 * Shows one ringing call with a button to answer and one to decline. Answering is left to the
 * parent's callback, whereas declining is sent to the service from here before the parent is told
 * to dismiss the banner. The shared panel store says whether the member is already in a meeting,
 * which changes the label of the answer button.
 */
import { Phone, PhoneIncoming } from 'lucide-react';
import { useRef, useState } from 'react';
import { encoded } from '#contracts/calling/api-paths.ts';
import { useNoticeFocus } from '#core/kit/layers/use-notice-focus.ts';
import { logger } from '#core/kit/logger.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { communicationsRequest } from '#core/service/communications-requests.ts';
import { useText } from '#core/texts/dictionary.ts';
import { communicationsPanelStore, isInMeeting } from '#world/state/communications-panel-store.ts';
import type { CallSummary } from './use-incoming-call.ts';
import { useRingtone } from './use-ringtone.ts';
import './incoming-call-banner.css';

interface IncomingCallBannerProps {
  call: CallSummary;
  organizationId: string;
  onAnswer(): void;
  onDismiss(): void;
}

export function IncomingCallBanner({
  call,
  organizationId,
  onAnswer,
  onDismiss,
}: IncomingCallBannerProps) {
  const { t } = useText();
  const [isBusy, setIsBusy] = useState(false);
  useRingtone();
  const banner = useRef<HTMLDivElement>(null);
  useNoticeFocus(banner);
  const isInCall = communicationsPanelStore(isInMeeting);

  async function decline() {
    // Both buttons stay disabled until the request settles, so a second press can neither decline
    // twice nor answer a call that is being declined.
    setIsBusy(true);
    try {
      await communicationsRequest(organizationId, encoded`meetings/${call.id}/action`, {
        action: 'decline_call',
      });
    } catch (failure) {
      // If it still rings, the next poll brings the banner back.
      logger.warn('The call was not declined', failure);
    }
    // Reached after a failed request as well, so the parent is told to dismiss the banner either
    // way.
    setIsBusy(false);
    onDismiss();
  }

  return (
    <div
      ref={banner}
      tabIndex={-1}
      className="app-call-banner"
      role="alertdialog"
      aria-live="assertive"
      aria-label={t('cmIncomingCall')}
    >
      <PhoneIncoming />
      <p>
        <b>{t('cmIncomingCall')}</b> <bdi>{call.title}</bdi>
      </p>
      <PrimaryButton size="sm" icon={<Phone />} disabled={isBusy} onClick={onAnswer}>
        {t(isInCall ? 'callLeaveAndAnswer' : 'callAnswer')}
      </PrimaryButton>
      <SecondaryButton size="sm" disabled={isBusy} onClick={decline}>
        {t('callDecline')}
      </SecondaryButton>
    </div>
  );
}
