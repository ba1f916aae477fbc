/*
 * Tells above the thread list what is special about the open mailbox: that it belongs to the
 * company, that its connection is not in order, or that it is open by administrative access.
 * Several of these can stand in one banner.
 */
import { Plug, RefreshCw } from 'lucide-react';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { mailboxHealth } from '#mailbox/kit/health-rules.ts';
import { useHealthText } from '#mailbox/kit/mailbox-status.tsx';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';

interface BannerProps {
  mailbox: Mailbox;
  busy: boolean;
  /**
   * Offered only in the 'reconnect' state, to the owner of a personal mailbox or whoever may
   * manage it.
   */
  onReconnect(): void;
}

/** Nothing for a healthy personal mailbox. */
export function MailboxHealthBanner({ mailbox, busy, onReconnect }: BannerProps) {
  const { e } = useMailboxText();
  const healthText = useHealthText(mailbox);
  const health = mailboxHealth(mailbox);
  const { administrative, manage } = mailbox.access;
  const isPersonal = mailbox.ownership === 'personal';
  if (health === 'ok' && isPersonal && !administrative) return null;
  // States other than these two, such as 'initial', keep the calm tone and the refresh icon.
  const ails = health === 'reconnect' || health === 'error';
  return (
    <div className="mb-banner" role="status" data-tone={ails ? 'warning' : 'info'}>
      {ails ? <Plug /> : <RefreshCw />}
      <span>
        {!isPersonal && `${e('companyBanner')} `}
        {health !== 'ok' && healthText}
        {administrative && <b>{` ${e('adminNotice')}`}</b>}
      </span>
      {health === 'reconnect' && (manage || isPersonal) && (
        <SecondaryButton size="sm" disabled={busy} onClick={onReconnect}>
          {e('reconnect')}
        </SecondaryButton>
      )}
    </div>
  );
}
