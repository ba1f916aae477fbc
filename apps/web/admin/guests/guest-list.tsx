/*
 * Lists guest visits in a table and offers for each row the steps that its status and the reader's
 * permissions allow. Approving, refusing and ending a visit are sent from here through one shared
 * `useAction`, which gets the parent's `onChanged` as its reload. Opening and promoting go back to
 * the parent, which owns the details and the dialog. An error from any row appears once, above the
 * table.
 */
import type { Permission } from '#contracts/accounts/session.ts';
import type { GuestVisit } from '#contracts/visitors/guests.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { productApi } from '#core/service/product-api.ts';
import { GUEST_PRESET_LABELS, useGuestText } from '#entry/visitors/guest-texts.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { GuestStatusChip, PROMOTION_LABELS } from './guest-status.tsx';

/**
 * The statuses in which a visit can be promoted from the list. Approved visits that have not
 * begun, and those denied or revoked, get no such button.
 */
const PROMOTABLE_STATUSES = ['active', 'requested', 'ended'];

interface GuestListProps {
  organizationId: string;
  items: readonly GuestVisit[];
  permissions: readonly Permission[];
  onChanged(): void;
  onOpen(visit: GuestVisit): void;
  onPromote(visit: GuestVisit): void;
}

export function GuestList(props: GuestListProps) {
  const { items, permissions, onPromote } = props;
  const { g } = useGuestText();
  const guests = productApi.guests(props.organizationId);
  const { run, busyKey, error } = useAction({ reload: props.onChanged });
  const columns = useGuestColumns(props.onOpen);
  // Either permission is enough to decide on visits and to end them, while promoting hangs on a
  // permission of its own. Someone may therefore see the one kind of button without the other.
  const mayDecide = permissions.includes('guests.manage') || permissions.includes('world.invite');
  const mayPromote = permissions.includes('guests.promote');

  function rowActions(visit: GuestVisit) {
    const { id, status, promotion } = visit;
    // Builds the props that the deciding buttons share. It takes a function, not a promise, so
    // nothing is sent before the press.
    const button = (send: () => Promise<unknown>) => ({
      size: 'sm' as const,
      disabled: busyKey === id,
      // The visit's id serves as the key of the action, and `disabled` compares against the same
      // id. While one visit is being approved, both its buttons are disabled and those of the
      // other rows are not.
      onClick: () => run(send, { key: id }),
    });
    // The conditions on status exclude each other for deciding and ending, so a row never shows
    // both. A requested or active visit can have the promote button beside them, as long as no
    // promotion exists yet. That button opens a dialog and sends nothing, so it does without the
    // shared props.
    return (
      <>
        {mayDecide && status === 'requested' && (
          <>
            <PrimaryButton {...button(() => guests.decide(id, true))}>{g('approve')}</PrimaryButton>
            <SecondaryButton {...button(() => guests.decide(id, false))}>
              {g('denyVisit')}
            </SecondaryButton>
          </>
        )}
        {mayDecide && status === 'active' && (
          <SecondaryButton {...button(() => guests.endVisit(id))}>{g('endVisit')}</SecondaryButton>
        )}
        {mayPromote && !promotion && PROMOTABLE_STATUSES.includes(status) && (
          <SecondaryButton size="sm" onClick={() => onPromote(visit)}>
            {g('promote')}
          </SecondaryButton>
        )}
      </>
    );
  }

  return (
    <>
      <InlineError error={error} />
      <Card flush>
        <DataTable
          label={g('guests')}
          rows={items}
          columns={columns}
          rowActions={rowActions}
          empty={<EmptyState title={g('noGuests')} />}
        />
      </Card>
    </>
  );
}

/**
 * The column texts and dates depend on the language, so this is a hook and has to be called on
 * every render of the list.
 */
function useGuestColumns(onOpen: (visit: GuestVisit) => void): TableColumn<GuestVisit>[] {
  const { g, language } = useGuestText();
  return [
    {
      key: 'visitor',
      label: g('visitor'),
      className: 'app-td-title',
      // The name is a real button, so a visit can be opened from the keyboard as well. The address
      // appears just for guests with a user.
      render: (visit) => (
        <button type="button" className="ga-open" onClick={() => onOpen(visit)}>
          <Person
            size="sm"
            name={visit.displayName}
            meta={visit.user && <bdi dir="ltr">{visit.user.email}</bdi>}
          />
        </button>
      ),
    },
    {
      key: 'status',
      label: g('status'),
      // The promotion is noted beside the status and does not replace it, because a visit can be
      // both ended and promoted.
      render: ({ status, promotion }) => (
        <>
          <GuestStatusChip status={status} />{' '}
          {promotion && (
            <small className="app-note">
              {g(PROMOTION_LABELS[promotion.status] ?? 'promoted')}
            </small>
          )}
        </>
      ),
    },
    {
      key: 'host',
      label: g('host'),
      render: ({ hostName }) => (hostName ? <bdi>{hostName}</bdi> : '—'),
    },
    { key: 'link', label: g('link'), render: ({ preset }) => g(GUEST_PRESET_LABELS[preset].title) },
    {
      key: 'expires',
      label: g('expiresAt'),
      className: 'app-td-muted',
      render: ({ expiresAt }) => formatWorkDateTime(expiresAt, language),
    },
  ];
}
