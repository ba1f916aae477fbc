/*
 * Lists the sending domains and lets administrators add, authenticate and remove them. Domains and
 * senders come from the parent, which also supplies the reload used after changes. The dialog for
 * adding is opened through the address, and the one for authenticating through local state. Adding
 * leads from the first straight into the second, with the new domain handed over from the API's
 * answer.
 */
import { Globe, Plus, Trash2 } from 'lucide-react';
import { useState } from 'react';
import { Link } from 'react-router';
import type { SendingDomain } from '#contracts/mail/sending/sending.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { useMay } from '#core/session/workspace.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { SendingReadiness } from '#mail/sending/senders/sending-readiness.tsx';
import { useSendingApi } from '#mail/sending/sending-api.ts';
import type { SendingLists } from '#mail/sending/sending-lists.ts';
import { describeSendingError, useSendingText } from '#mail/sending/sending-texts.ts';
import { AddDomainDialog } from './add-domain-dialog.tsx';
import { AuthenticateDomainDialog } from './authenticate-domain-dialog.tsx';
import { SetupPhaseChip } from './setup-phase.tsx';

export function SendingDomainList({ domains, senders, onChanged }: SendingLists) {
  const { t } = useSendingText();
  const api = useSendingApi();
  const mailPath = useMailPath();
  // Without this permission the table has no row actions, the add button is absent, and an address
  // with add=1 opens nothing.
  const isAdmin = useMay()('marketing.admin');
  const { run, busy, error } = useAction({
    reload: onChanged,
    describe: describeSendingError,
  });
  const { ask, dialog } = useConfirm();
  // Other pages link to the open dialog.
  const [{ add }, setFilters] = useAddressFilters({ add: '' });
  // Opening only changes the address; the dialog follows from it at the end of the render. Any
  // value other than "1" leaves it closed.
  const openAdding = () => setFilters({ add: '1' });
  // Holds the domain object itself and not its id, so the open dialog keeps the values it was
  // opened with, even when the list is reloaded.
  const [authenticated, setAuthenticated] = useState<SendingDomain | null>(null);

  // The request is sent only from the callback given to the confirmation, and its error appears
  // below the table.
  const remove = ({ id, domain }: SendingDomain) =>
    ask(
      { title: t('removeDomainConfirm', { domain }), confirm: t('remove'), danger: true },
      () => void run(() => api.removeDomain(id)),
    );

  const columns: TableColumn<SendingDomain>[] = [
    {
      key: 'domain',
      label: t('domain'),
      className: 'app-td-title',
      // Isolated and set left to right, so that a name like acme.example keeps its order within
      // Arabic text.
      render: ({ domain }) => <bdi dir="ltr">{domain}</bdi>,
    },
    {
      key: 'status',
      label: t('status'),
      render: ({ setupPhase }) => <SetupPhaseChip phase={setupPhase} />,
    },
  ];
  // A ready domain links to its records, since nothing is left to set up. Any other phase,
  // including conflict and failed, opens the dialog again.
  const rowActions = (domain: SendingDomain) => (
    <>
      {domain.setupPhase === 'ready' ? (
        <Link
          className="vk-btn vk-btn-secondary vk-btn-sm"
          to={mailPath(`senders/domains/${encodeURIComponent(domain.id)}`)}
        >
          {t('viewRecords')}
        </Link>
      ) : (
        <SecondaryButton size="sm" onClick={() => setAuthenticated(domain)}>
          {t('authenticate')}
        </SecondaryButton>
      )}
      <IconButton
        size="sm"
        label={`${t('remove')}: ${domain.domain}`}
        icon={<Trash2 />}
        disabled={busy}
        onClick={() => remove(domain)}
      />
    </>
  );

  // Decides where the one add button goes: in the page head once there are rows, otherwise in the
  // empty state, so it does not show twice. It is also false while no data is there, which keeps
  // the head free of it during the first load.
  const hasDomains = !!domains.data?.items.length;
  const addButton = (
    <PrimaryButton icon={<Plus />} onClick={openAdding}>
      {t('addDomain')}
    </PrimaryButton>
  );
  // Readiness needs both lists, so it waits for the senders as well, while the table below depends
  // on the domains alone.
  return (
    <MailPage title={t('domainsTitle')} actions={isAdmin && hasDomains && addButton}>
      {hasDomains && senders.data && (
        <SendingReadiness
          domains={domains.data?.items ?? []}
          senders={senders.data.items}
          onAuthenticate={isAdmin ? setAuthenticated : undefined}
        />
      )}
      <Card flush>
        <ResourceView resource={domains} keep>
          {({ items }) => (
            <DataTable
              label={t('domainsTitle')}
              rows={items}
              columns={columns}
              rowActions={isAdmin ? rowActions : undefined}
              empty={
                <EmptyState
                  icon={<Globe />}
                  title={t('noDomainsTitle')}
                  lead={t('noDomainsLead')}
                  action={isAdmin && addButton}
                />
              }
            />
          )}
        </ResourceView>
      </Card>
      <InlineError error={error} />
      {dialog}
      {isAdmin && add === '1' && (
        <AddDomainDialog
          onChanged={onChanged}
          onClose={() => setFilters({ add: '' })}
          onAdded={(domain) => {
            // Clearing the filter closes the dialog for adding, which does not close itself. The
            // next step takes the domain from the answer and so need not wait for the reloaded
            // list.
            setFilters({ add: '' });
            setAuthenticated(domain);
          }}
        />
      )}
      {authenticated && (
        <AuthenticateDomainDialog domain={authenticated} onClose={() => setAuthenticated(null)} />
      )}
    </MailPage>
  );
}
