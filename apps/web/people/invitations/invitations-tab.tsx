/*
 * Lists invitations in a table with a switch between the open ones and all. The caller owns the
 * chosen filter and gives it to both the toolbar and the table, and firstFilter offers a starting
 * value. Being open, meaning pending or expired, is the one test behind the filter, the count, the
 * row menu and the extra columns. Rows are filtered first, then ordered by status, and the columns
 * are chosen from what is left.
 */
import type { InvitationStatus } from '#contracts/people/members.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useHrText } from '#people/hr/hr-texts.ts';
import { MEMBER_STATUS_LABELS, MEMBER_STATUS_TONES } from '#people/member-rules.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { DeliveryCell, InvitationMenu } from './invitation-parts.tsx';
import { InviteButton } from './invite-button-and-dialog.tsx';
import type { InvitationRow, Invitations } from './use-invitations.ts';

/**
 * Lower numbers come first, which puts the rows that can still be acted on at the top.
 */
const INVITATION_STATUS_ORDER: Record<InvitationStatus, number> = {
  pending: 0,
  expired: 1,
  revoked: 2,
  accepted: 3,
};

export type InvitationFilter = 'open' | 'all';

const isOpen = ({ status }: InvitationRow) => status === 'pending' || status === 'expired';

/** Until somebody chooses: the open ones, if there are any. */
export function firstFilter(rows: readonly InvitationRow[]): InvitationFilter {
  // With nothing open, or no rows at all, the start is "all", so that past invitations are not
  // hidden behind an empty list.
  return rows.some(isOpen) ? 'open' : 'all';
}

interface FilterProps {
  rows: readonly InvitationRow[];
  filter: InvitationFilter;
  onChange(filter: InvitationFilter): void;
}

/**
 * The counts come from the unfiltered rows, so they stay the same whichever filter is chosen. With
 * two pending, one expired and four accepted they read 3 and 7.
 */
export function InvitationsToolbar({ rows, filter, onChange }: FilterProps) {
  const { h } = useHrText();
  return (
    <SegmentedControl
      label={h('invitationsTitle')}
      value={filter}
      onChange={onChange}
      items={[
        { value: 'open', label: `${h('invitesOpen')} (${rows.filter(isOpen).length})` },
        { value: 'all', label: `${h('invitesAll')} (${rows.length})` },
      ]}
    />
  );
}

interface InvitationsTabProps {
  invitations: Invitations;
  filter: InvitationFilter;
  onInvite(): void;
}

export function InvitationsTab({ invitations, filter, onInvite }: InvitationsTabProps) {
  const { h } = useHrText();
  // The filter makes a new array, so sorting in place does not disturb the rows of the hook. Equal
  // statuses keep the order in which they arrived, because the sort is stable.
  const rows = invitations.rows
    .filter((row) => filter === 'all' || isOpen(row))
    .sort(
      (one, other) => INVITATION_STATUS_ORDER[one.status] - INVITATION_STATUS_ORDER[other.status],
    );
  // An empty table can mean two things. If there are invitations that the filter hides, it just
  // says that none are open; only a list with no invitations at all offers the invite button.
  const empty =
    invitations.rows.length > 0 ? (
      <EmptyState title={h('noOpenInvites')} />
    ) : (
      <EmptyState title={h('noInvitations')} action={<InviteButton small onClick={onInvite} />} />
    );
  return (
    <DataTable
      label={h('invitationsTitle')}
      rows={rows}
      columns={useColumns(rows.some(isOpen))}
      rowActions={(row) =>
        isOpen(row) && (
          <InvitationMenu row={row} invitations={invitations} onRevoke={invitations.revoke} />
        )
      }
      empty={empty}
    />
  );
}

/**
 * Takes whether the visible rows include an open one, not whether the whole list does.
 */
function useColumns(hasOpenOnes: boolean): TableColumn<InvitationRow>[] {
  const { t, language } = useText();
  const always: TableColumn<InvitationRow>[] = [
    {
      key: 'name',
      label: t('name'),
      // An invitee missing from the member list is shown as a dash, and the membership id then
      // serves as the seed.
      render: ({ invitee, membershipId }) => (
        <Person size="sm" name={invitee?.name ?? '—'} seed={invitee?.userId ?? membershipId} />
      ),
    },
    {
      key: 'status',
      label: t('invitationStatus'),
      render: ({ status }) => (
        <Chip dot tone={status === 'expired' ? 'warning' : MEMBER_STATUS_TONES[status]}>
          {t(MEMBER_STATUS_LABELS[status])}
        </Chip>
      ),
    },
  ];
  // Without an open row the e-mail and expiry columns would hold nothing but dashes, so they are
  // left out.
  if (!hasOpenOnes) return always;
  return [
    ...always,
    {
      key: 'email',
      label: t('emailStatus'),
      render: (row) => (isOpen(row) ? <DeliveryCell row={row} /> : '—'),
    },
    {
      key: 'expires',
      label: t('expires'),
      className: 'app-td-muted',
      render: (row) => (isOpen(row) ? formatMediumDate(row.expiresAt, language) : '—'),
    },
  ];
}
