/*
 * Tells the sender which recipients the request has not reached and offers ways to put that right.
 * The banner picks one of two forms: a single warning when email is off for the envelope, or one
 * alert for each recipient with a delivery problem. Both end in the same row of buttons, which
 * hand the work to the panel. The single line for a recipient stands apart from the banner and
 * only reports.
 */
import type { EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { isUnderWay } from '#rules/sign/agreement-rules.ts';
import { deliveryTone } from '#sign/kit/status-badges.tsx';
import {
  type DeliveryTextKey,
  deliveryReason,
  useSignDeliveryText,
} from '#sign/texts/delivery-texts.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { isAwaited, recipientHasDeliveryProblem, signsByLink } from './recipient-rules.ts';
import type { PanelPartProps } from './use-envelope-panel.ts';

export function DeliveryProblemBanner({ envelope, panel }: PanelPartProps) {
  const { t, reason, next } = useSignDeliveryText();
  // Delivery matters only while the request is out, so drafts and finished envelopes show no
  // banner.
  if (!isUnderWay(envelope)) return null;
  // Compared with false on purpose: a missing value counts as email being on. This case comes
  // first and replaces the alerts for single recipients.
  if (envelope.emailEnabled === false) return <EmailOffBanner envelope={envelope} panel={panel} />;
  return envelope.recipients.filter(recipientHasDeliveryProblem).map((recipient) => (
    <div key={recipient.id} role="alert">
      <Callout tone="danger">
        <div className="sign-notice">
          <b>{t('problemTitle', { name: recipient.name })}</b>
          <p>
            {reason(recipient.delivery.reason)} {next(recipient.delivery.reason)}
          </p>
          <DeliveryActions {...{ envelope, panel, recipient }} />
        </div>
      </Callout>
    </div>
  ));
}

function EmailOffBanner({ envelope, panel }: PanelPartProps) {
  const { t } = useSignDeliveryText();
  // Names only those who are awaited and sign by link, as they need the link handed to them in
  // another way.
  const unreached = envelope.recipients.filter((one) => isAwaited(one) && signsByLink(one));
  return (
    <div role="alert">
      <Callout tone="warning">
        <div className="sign-notice">
          <b>{t('emailOffTitle')}</b>
          <p>{t('emailOffLead')}</p>
          {unreached.map((recipient) => (
            <div key={recipient.id} className="sign-buttons">
              <bdi>{recipient.name}</bdi>
              <DeliveryActions copyOnly {...{ envelope, panel, recipient }} />
            </div>
          ))}
        </div>
      </Callout>
    </div>
  );
}

interface DeliveryActionsProps extends PanelPartProps {
  recipient: EnvelopeRecipient;
  copyOnly?: boolean;
}

function DeliveryActions({ envelope, panel, recipient, copyOnly }: DeliveryActionsProps) {
  const { t } = useSignDeliveryText();
  const isActive = recipient.status === 'active';
  // The buttons follow the actions the envelope lists, narrowed by the recipient's own state. With
  // copyOnly just the copy button can remain. Correcting, unlike the other two, does not need an
  // active recipient.
  const canCorrect = !copyOnly && envelope.actions.includes('correct_recipient');
  const canCopy = envelope.actions.includes('copy_link') && isActive && signsByLink(recipient);
  const canRetry =
    !copyOnly && envelope.actions.includes('resend') && isActive && recipient.delivery.retryable;
  // A busy panel disables the whole row, so a second action cannot be started from it meanwhile.
  const button = (key: DeliveryTextKey, onClick: () => void) => (
    <SecondaryButton size="sm" disabled={panel.busy} onClick={onClick}>
      {t(key)}
    </SecondaryButton>
  );
  return (
    <div className="sign-buttons">
      {canCorrect && button('correct', () => panel.open({ kind: 'correct', recipient }))}
      {canCopy && button('copyLink', () => panel.open({ kind: 'copy', recipient }))}
      {canRetry && button('retry', () => panel.resend(recipient, false, t('retried')))}
    </div>
  );
}

export function DeliveryLine({ recipient }: { recipient: EnvelopeRecipient }) {
  const { s, language } = useSignText();
  const { state, reason } = recipient.delivery;
  // A cc recipient gets no line for queued or sending mail, but still gets one when
  // recipientHasDeliveryProblem reports a problem.
  const isOnItsWay = recipient.role !== 'cc' && (state === 'queued' || state === 'sending');
  if (!isOnItsWay && !recipientHasDeliveryProblem(recipient)) return null;
  return (
    <p className="app-note">
      <Chip tone={deliveryTone(state)}>{s(`dl_${state}`)}</Chip>{' '}
      {reason && deliveryReason(language, reason)}
    </p>
  );
}
