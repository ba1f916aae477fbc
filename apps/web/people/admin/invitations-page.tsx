/*
 * Shows the company's invitations, narrowed to the pending ones or in full, and offers to invite
 * someone or to revoke a pending invitation after a confirmation. The rows are derived from the
 * member list by `useInvitations`, which shares one action runner with the page. The page shows
 * that runner's error and notice above the table, while the filter and the row awaiting
 * confirmation are state of the table.
 */
import { Mail } from 'lucide-react';
import { useState } from 'react';
import { AdminConfirmDialog } from '#core/administration/admin-confirm-dialog.tsx';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useAdminText } from '#core/administration/admin-texts.ts';
import { useAction } from '#core/async/use-action.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import {
  DeliveryCell,
  InvitationMenu,
  InvitationOutcome,
} from '#people/invitations/invitation-parts.tsx';
import { InviteButton, InviteDialog } from '#people/invitations/invite-button-and-dialog.tsx';
import {
  type InvitationRow,
  type Invitations,
  useInvitations,
} from '#people/invitations/use-invitations.ts';
import { MEMBER_STATUS_LABELS, MEMBER_STATUS_TONES } from '#people/member-rules.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';

/**
 * The filter, the row menu and the delivery column share this test, so a row counted as pending is
 * also one that has a menu and a delivery state.
 */
const isPending = ({ status }: InvitationRow) => status === 'pending';

export function AdminInvitationsPage() {
  const { ta } = useAdminText();
  const { organizationId } = useWorkspace();
  const list = useResource(() => productApi.members(organizationId).list(), [organizationId]);
  const runner = useAction({ reload: list.reload });
  // Runs on each render, before the list has loaded too, because a hook cannot wait for data. The
  // table below is drawn from this result, which is why its render function ignores the loaded
  // list.
  const invitations = useInvitations(list.data, runner);
  const [isInviting, setInviting] = useState(false);
  return (
    <AdminPageFrame
      path="people/invitations"
      lead={ta('invitationsLead')}
      actions={<InviteButton onClick={() => setInviting(true)} />}
    >
      <ErrorLine error={runner.error} />
      <InvitationOutcome notice={runner.notice} shownLink={invitations.shownLink} />
      <ResourceView resource={list} keep>
        {() => <InvitationTable invitations={invitations} />}
      </ResourceView>
      {isInviting && <InviteDialog reload={list.reload} onClose={() => setInviting(false)} />}
    </AdminPageFrame>
  );
}

function InvitationTable({ invitations }: { invitations: Invitations }) {
  const { ta } = useAdminText();
  // Stays undefined until someone picks a filter, which keeps a choice apart from the default
  // worked out below.
  const [chosenFilter, setFilter] = useState<'pending' | 'all'>();
  // The row whose revocation awaits confirmation; null means that no dialog is open.
  const [revoking, setRevoking] = useState<InvitationRow | null>(null);
  const { rows } = invitations;
  const pending = rows.filter(isPending);
  // Without a choice the filter follows the data: 3 pending of 10 rows start on 'pending' and show
  // 3, none pending starts on 'all'. It also moves to 'all' by itself once the last pending row is
  // gone, whereas a picked 'pending' stays and then shows the empty state.
  const filter = chosenFilter ?? (pending.length > 0 ? 'pending' : 'all');

  // Clearing the row closes the dialog at once; nothing here waits for the result of the call.
  function revoke({ id }: InvitationRow) {
    setRevoking(null);
    invitations.revoke(id);
  }

  return (
    <>
      <Toolbar>
        <SegmentedControl
          label={ta('pInvitations')}
          value={filter}
          onChange={setFilter}
          items={[
            { value: 'pending', label: `${ta('adPending')} (${pending.length})` },
            { value: 'all', label: `${ta('adAll')} (${rows.length})` },
          ]}
        />
      </Toolbar>
      <Card flush>
        <DataTable
          label={ta('pInvitations')}
          rows={filter === 'all' ? rows : pending}
          columns={useColumns()}
          rowActions={(row) =>
            isPending(row) && (
              <InvitationMenu
                row={row}
                invitations={invitations}
                onRevoke={() => setRevoking(row)}
              />
            )
          }
          empty={<EmptyState icon={<Mail />} title={ta('empty')} />}
        />
      </Card>
      {revoking && (
        <AdminConfirmDialog
          title={ta('adRevokeTitle', { name: revoking.invitee?.name ?? '—' })}
          confirmLabel={ta('adRevokeConfirm')}
          onConfirm={() => revoke(revoking)}
          onClose={() => setRevoking(null)}
        >
          <p>{ta('adRevokeNote')}</p>
        </AdminConfirmDialog>
      )}
    </>
  );
}

/**
 * This is a hook, although it is called amid the table's props. That call has to stay
 * unconditional, or the order of hooks would change between renders.
 */
function useColumns(): TableColumn<InvitationRow>[] {
  const { t, language } = useText();
  return [
    {
      key: 'name',
      label: t('name'),
      className: 'app-td-title',
      render: ({ invitee }) => (
        <b>
          <bdi>{invitee?.name ?? '—'}</bdi>
        </b>
      ),
    },
    {
      key: 'status',
      label: t('invitationStatus'),
      // The status indexes both tables, so a new status needs a tone and a label.
      render: ({ status }) => (
        <Chip dot tone={MEMBER_STATUS_TONES[status]}>
          {t(MEMBER_STATUS_LABELS[status])}
        </Chip>
      ),
    },
    {
      key: 'email',
      label: t('emailStatus'),
      // Whether the email arrived is shown only while the invitation is still pending; other rows
      // get a dash.
      render: (row) => (isPending(row) ? <DeliveryCell row={row} /> : '—'),
    },
    {
      key: 'expires',
      label: t('expires'),
      className: 'app-td-muted',
      render: ({ expiresAt }) => formatMediumDate(expiresAt, language),
    },
  ];
}
