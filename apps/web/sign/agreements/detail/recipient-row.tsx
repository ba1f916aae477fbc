/*
 * Draws one recipient of an envelope: turn number, name and status, contact note, identity chips,
 * delivery state and progress track. RecipientRow decides which parts apply to the envelope's
 * status and the recipient's role. An active recipient also gets RecipientMenu, whose entries call
 * the panel directly or open one of its dialogs. The track's steps come from `trackOf`, and
 * TrackStep only formats them.
 */
import { Link2, Pencil, RefreshCw, Send } from 'lucide-react';
import type { ReactNode } from 'react';
import type { EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { OverflowMenu } from '#core/kit/menus/menu.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { hasLostTurn } from '#rules/sign/agreement-rules.ts';
import { RecipientStatusBadge, roleLabel } from '#sign/kit/status-badges.tsx';
import { IdentityChips } from '#sign/prepare/recipient-identity.tsx';
import { formatSignDate, type SignTextKey, useSignText } from '#sign/texts/sign-texts.ts';
import { DeliveryLine } from './delivery-problems.tsx';
import { canBeReminded, signsByLink, type TrackPoint, trackOf } from './recipient-rules.ts';
import type { PanelPartProps } from './use-envelope-panel.ts';

interface RecipientRowProps extends PanelPartProps {
  recipient: EnvelopeRecipient;
}

/**
 * When `hasLostTurn` holds for this status, both the badge and the waiting chip are hidden. The
 * email is shown just for recipients who are not internal, and the track is skipped for `cc`.
 */
export function RecipientRow({ envelope, panel, recipient }: RecipientRowProps) {
  const { s } = useSignText();
  const { name, email, role, status, internal, declineReason } = recipient;
  // Phone delivery, the track and the delivery line describe sending, so a draft shows none of
  // them.
  const isSent = envelope.status !== 'draft';
  const phone = recipient.identity?.phoneDelivery;
  return (
    <li className="sign-recipient-state">
      <span className="sign-turn" title={s('routingOrder')}>
        {recipient.routingOrder}
      </span>
      <div>
        <div className="sign-recipient-head">
          <div className="sign-chips">
            <b>
              <bdi>{name}</bdi>
            </b>
            {!hasLostTurn(envelope, status) && (
              <>
                {recipient.isMe && status === 'active' && (
                  <Chip tone="primary">{s('waitingForMe')}</Chip>
                )}
                <RecipientStatusBadge status={status} />
              </>
            )}
          </div>
          {status === 'active' && <RecipientMenu {...{ envelope, panel, recipient }} />}
        </div>
        <p className="app-note">
          {email && !internal && (
            <>
              <bdi dir="ltr">{email}</bdi> ·{' '}
            </>
          )}
          {roleLabel(s, role)}
        </p>
        <IdentityChips recipient={recipient} />
        {isSent && phone && (
          <p className="app-note">
            {s('id_phoneDelivery', {
              channel: phone.channel === 'sms' ? 'SMS' : 'WhatsApp',
              last4: phone.last4,
              state: s(`id_phoneState_${phone.state}`),
            })}
          </p>
        )}
        {isSent && role !== 'cc' && (
          <ol className="sign-track">
            {trackOf(envelope, recipient).map((point) => (
              <TrackStep key={point.label} {...point} />
            ))}
          </ol>
        )}
        {isSent && <DeliveryLine recipient={recipient} />}
        {declineReason && (
          <p>
            {s('declineReason')}: <bdi>{declineReason}</bdi>
          </p>
        )}
      </div>
    </li>
  );
}

function RecipientMenu({ envelope: { actions }, panel, recipient }: RecipientRowProps) {
  const { s } = useSignText();
  // The text key serves as the item's identity as well as its label, so a key may appear once per
  // menu. Items are disabled while the panel is busy.
  const item = (key: SignTextKey, icon: ReactNode, onSelect: () => void) => ({
    ...{ key, icon, onSelect },
    label: s(key),
    disabled: panel.busy,
  });
  // Both resend entries share this condition and differ only in the rotate flag they pass on:
  // `false` for the plain one, `true` for the other.
  const mayResend = actions.includes('resend') && canBeReminded(recipient);
  // An entry that is not allowed is `false` and gets filtered out. Copying a link also needs a
  // recipient who signs by link, so internal and in-person recipients never get that entry.
  const items = [
    mayResend && item('resend', <Send />, () => panel.resend(recipient, false)),
    mayResend && item('resendRotate', <RefreshCw />, () => panel.resend(recipient, true)),
    actions.includes('copy_link') &&
      signsByLink(recipient) &&
      item('copyLink', <Link2 />, () => panel.open({ kind: 'copy', recipient })),
    actions.includes('correct_recipient') &&
      item('correctRecipient', <Pencil />, () => panel.open({ kind: 'correct', recipient })),
  ].filter((one) => one !== false);
  // With no entries left this yields `false`, which React renders as nothing, so no empty menu
  // button appears.
  return items.length > 0 && <OverflowMenu label={recipient.name} items={items} />;
}

/**
 * A missing tone falls back to `success` even for a step not yet reached, so `data-done` is what
 * tells the two apart. Such a step has a null `at` and shows no date.
 */
function TrackStep({ label, isDone, tone, at }: TrackPoint) {
  const { s, language } = useSignText();
  return (
    <li data-done={isDone} data-tone={tone ?? 'success'}>
      {s(label)}
      <small className="app-note">{at && formatSignDate(at, language, true)}</small>
    </li>
  );
}
