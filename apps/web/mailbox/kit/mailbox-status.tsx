/*
 * Shows how a mailbox fares and whose it is. One health value from `mailboxHealth` picks the text,
 * the tone and whether a sync is offered, so that the sentence and the buttons beside it agree.
 * The status chip goes by the raw status and a table of its own. The ownership parts tell personal
 * from company mailboxes.
 */
import { Building2, Lock, RefreshCw } from 'lucide-react';
import type { Mailbox, MailboxStatus } from '#contracts/mailbox/mailboxes.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { errorTextForCode, type MailboxTextKey, useMailboxText } from '#mailbox/mailbox-texts.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import { type MailboxHealth, mailboxHealth } from './health-rules.ts';
import './kit.css';

/**
 * The record type demands an entry for each health value. Where `canSync` is left out, the health
 * line offers no sync.
 */
const HEALTH_LOOKS: Record<MailboxHealth, { text: MailboxTextKey; tone: Tone; canSync?: true }> = {
  ok: { text: 'healthUpToDate', tone: 'success', canSync: true },
  initial: { text: 'healthInitial', tone: 'info', canSync: true },
  never: { text: 'healthNeverSynced', tone: 'info', canSync: true },
  error: { text: 'healthError', tone: 'danger', canSync: true },
  reconnect: { text: 'healthReconnect', tone: 'warning' },
  pending: { text: 'healthPending', tone: 'info' },
  disconnected: { text: 'healthDisconnected', tone: 'info' },
};

/**
 * Kept apart from the looks above: an 'active' mailbox with a revoked connection has a 'success'
 * chip here, while its health line says 'reconnect'.
 */
const STATUS_TONES: Record<MailboxStatus, Tone> = {
  pending: 'muted',
  connecting: 'info',
  active: 'success',
  auth_required: 'warning',
  sync_error: 'danger',
  disconnected: 'muted',
  archived: 'muted',
};

export function useHealthText(mailbox: Mailbox): string {
  const { e, language } = useMailboxText();
  // Time and error are handed over whatever the health is, so no text needs a case of its own. A
  // sync error goes before a connection error.
  return e(HEALTH_LOOKS[mailboxHealth(mailbox)].text, {
    time: formatDateTime(mailbox.lastSyncedAt, language),
    error: errorTextForCode(
      mailbox.sync.lastErrorCode ?? mailbox.connection.lastErrorCode,
      language,
    ),
  });
}

interface SyncHealthLineProps {
  mailbox: Mailbox;
  /** What names the mailbox. */
  describedBy: string;
  /**
   * Leaving a handler out hides its button.
   */
  onSync?(): void;
  onReconnect?(): void;
  busy?: boolean;
}

/**
 * The two buttons cannot show together, because 'reconnect' has no `canSync` in the table. While
 * `busy`, a button stays in place but is disabled.
 */
export function SyncHealthLine(props: SyncHealthLineProps) {
  const { mailbox, describedBy, onSync, onReconnect, busy } = props;
  const { e } = useMailboxText();
  const health = mailboxHealth(mailbox);
  const { tone, canSync } = HEALTH_LOOKS[health];
  return (
    <div className="mb-health" role="status">
      <i className="vk-dot" data-tone={tone} />
      <span>{useHealthText(mailbox)}</span>
      {health === 'reconnect' && onReconnect && (
        <SecondaryButton
          size="sm"
          aria-describedby={describedBy}
          disabled={busy}
          onClick={() => onReconnect()}
        >
          {e('reconnect')}
        </SecondaryButton>
      )}
      {canSync && onSync && (
        <Button
          variant="tertiary"
          size="sm"
          icon={<RefreshCw />}
          aria-describedby={describedBy}
          disabled={busy}
          onClick={() => onSync()}
        >
          {e('syncNow')}
        </Button>
      )}
    </div>
  );
}

/**
 * The text key is built from the status, so a new status needs an `ms_` text as well as a tone.
 */
export function MailboxStatusChip({ status }: { status: MailboxStatus }) {
  const { e } = useMailboxText();
  return (
    <Chip dot tone={STATUS_TONES[status]}>
      {e(`ms_${status}`)}
    </Chip>
  );
}

export function OwnershipChip({ ownership }: Pick<Mailbox, 'ownership'>) {
  const { e } = useMailboxText();
  // Whatever is not 'personal' reads as a company mailbox.
  return ownership === 'personal' ? (
    <Chip tone="teal" title={e('privateExplain')}>
      <Lock />
      {e('chipPrivate')}
    </Chip>
  ) : (
    <Chip tone="purple" title={e('companyBanner')}>
      <Building2 />
      {e('chipCompany')}
    </Chip>
  );
}

export function OwnershipNote({ mailbox }: { mailbox: Mailbox }) {
  const { e } = useMailboxText();
  const chip = <OwnershipChip ownership={mailbox.ownership} />;
  if (mailbox.ownership === 'personal')
    return (
      <p className="mb-ownership">
        {chip}
        {e('privateExplain')}
      </p>
    );
  // The company note stands out as a callout, and has one more line for whoever reads with
  // administrative access.
  return (
    <Callout>
      <p className="mb-ownership" role="note">
        {chip}
        {e('companyBanner')}
        {mailbox.access.administrative && <b>{e('adminNotice')}</b>}
      </p>
    </Callout>
  );
}
