/*
 * Describes the columns of the table of company mailboxes, and how each row becomes a cell. The
 * short cells are drawn in place, while members and warnings have components of their own that
 * read the language again for themselves. All of it only reads the row.
 */
import type { CompanyMailbox } from '#contracts/mailbox/mailboxes.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { AvatarGroup } from '#core/kit/page/avatar.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { mailboxHealth } from '#mailbox/kit/health-rules.ts';
import { AddressText } from '#mailbox/kit/mailbox-states.tsx';
import { MailboxStatusChip } from '#mailbox/kit/mailbox-status.tsx';
import { errorTextForCode, useMailboxText } from '#mailbox/mailbox-texts.ts';
import { formatDateTime, joinNames } from '#rules/texts/formats.ts';

/**
 * This is a hook because the labels depend on the language, so it must be called under the rules
 * of hooks.
 */
export function useCompanyColumns(): TableColumn<CompanyMailbox>[] {
  const { e, language } = useMailboxText();
  return [
    {
      key: 'mailbox',
      label: e('colMailbox'),
      className: 'app-td-title',
      width: '14rem',
      // A mailbox without a display name shows its address in both places. The bdi keeps a name of
      // the other direction from disturbing the text around it.
      render: ({ displayName, address }) => (
        <span className="mb-company-name">
          <b>
            <bdi>{displayName || address}</bdi>
          </b>
          <AddressText address={address} />
        </span>
      ),
    },
    {
      key: 'provider',
      label: e('colProvider'),
      render: ({ provider }) => e(`provShort_${provider}`),
    },
    {
      key: 'status',
      label: e('colStatus'),
      render: ({ status }) => <MailboxStatusChip status={status} />,
    },
    { key: 'assigned', label: e('colAssigned'), render: (row) => <Assigned row={row} /> },
    {
      key: 'sync',
      label: e('colLastSync'),
      className: 'app-td-muted',
      // An empty text, and not only a missing one, gives way to "never", hence || and not ??.
      render: ({ lastSyncedAt }) => formatDateTime(lastSyncedAt, language) || e('never'),
    },
    { key: 'warnings', label: e('colWarnings'), render: (row) => <MailboxWarnings row={row} /> },
  ];
}

function Assigned({ row: { members } }: { row: CompanyMailbox }) {
  const { e, language } = useMailboxText();
  if (members.length === 0) return <span className="app-note">{e('noOneAssigned')}</span>;
  // The joined names are also the title, so they can be read in full where the cell is too narrow.
  const names = joinNames(
    members.map(({ name }) => name),
    language,
  );
  return (
    <span className="mb-assigned">
      <AvatarGroup people={members.map(({ name, userId }) => ({ name, seed: userId }))} />
      <small className="app-note" title={names}>
        {names}
      </small>
    </span>
  );
}

/**
 * A row shows two warnings at most, since a status cannot be both sync_error and pending.
 */
function MailboxWarnings({ row }: { row: CompanyMailbox }) {
  const { e, language } = useMailboxText();
  const { status, connectUser } = row;
  // The mailbox's own error goes first, and the connection's is used only where that is null or
  // undefined.
  const code = row.lastErrorCode ?? row.connection.lastErrorCode;
  // Each entry is a text or something falsy, and flatMap drops the falsy ones. The texts serve as
  // keys below, so they must differ from each other.
  const warnings = [
    mailboxHealth(row) === 'reconnect' && e('warnAuth'),
    status === 'sync_error' && code && e('warnError', { error: errorTextForCode(code, language) }),
    status === 'pending' &&
      (connectUser ? e('warnRequested', { name: connectUser.name }) : e('warnNotConnected')),
  ].flatMap((text) => text || []);
  if (warnings.length === 0) return <span className="app-note">—</span>;
  // The tone follows the status of the mailbox and not the single warning, so every chip of a
  // pending one is muted.
  return (
    <span className="mb-warnings">
      {warnings.map((text) => (
        <Chip key={text} tone={status === 'pending' ? 'muted' : 'warning'}>
          {text}
        </Chip>
      ))}
    </span>
  );
}
