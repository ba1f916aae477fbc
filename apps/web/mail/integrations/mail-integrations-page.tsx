/*
 * Lists the connectors and holds what opens from them: the Shopify dialog, the details dialog and
 * the store drawer. One `open` value says which of these is showing, and actionsOf decides what a
 * card's main button does. Sync and disconnect share one action, so busy state and error are
 * common to the page and the drawer, and that action is handed the list's reload.
 */
import { useState } from 'react';
import { useNavigate, useSearchParams } from 'react-router';
import type { StoreIntegration } from '#contracts/mail/integrations/store-integrations.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay } from '#core/session/workspace.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { ConnectorCard } from './connector-card.tsx';
import { ConnectorDetailsDialog } from './connector-details-dialog.tsx';
import { type ConnectorEntry, connectorEntries, isActive } from './connector-rules.ts';
import { useIntegrationApi } from './integration-api.ts';
import { IntegrationDetailsDrawer } from './integration-details-drawer.tsx';
import { describeIntegrationError, useIntegrationText } from './integration-texts.ts';
import { ReturnNotice } from './return-notice.tsx';
import { ShopifyConnectDialog } from './shopify-connect-dialog.tsx';
import './integrations.css';

/**
 * A single value, so two of these panels cannot be open together. 'connector' holds just the
 * provider and is looked up in the current list; 'store' carries the record as it was on opening.
 */
type Open =
  | { kind: 'shopify' }
  | { kind: 'connector'; provider: ConnectorEntry['provider'] }
  | { kind: 'store'; store: StoreIntegration };

export function MailIntegrationsPage() {
  const { t } = useIntegrationText();
  const api = useIntegrationApi();
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const isAdmin = useMay()('marketing.admin');
  // Over the office this page stays while another window asks, and then hears of the outcome.
  const outcome = useSearchParams()[0].get('integration');
  // `outcome` is not used in the call. As a dependency it makes the list load again when the
  // address changes, for example from no value to 'connected'.
  const list = useResource(() => api.list(), [api, outcome]);
  const { run, busy, error } = useAction({
    reload: list.reload,
    describe: describeIntegrationError,
  });
  const { ask, dialog } = useConfirm();
  const [open, setOpen] = useState<Open | null>(null);
  // Holds the text key, not the sentence, so the notice is put into the reader's language at
  // render.
  const [syncNotice, setSyncNotice] = useState<'intSyncQueued' | 'intSyncQueuedPlugin' | null>(
    null,
  );
  const close = () => setOpen(null);
  // Until the list arrives this still yields the two own interfaces.
  const connectors = connectorEntries(list.data?.connectors ?? []);
  // Looked up in each render, so an open details dialog follows a reloaded list. It is undefined
  // while another panel, or none, is open.
  const shown = connectors.find(
    (one) => open?.kind === 'connector' && one.provider === open.provider,
  );

  function showConnector({ provider }: ConnectorEntry) {
    // A sync may have ended since.
    list.reload();
    setOpen({ kind: 'connector', provider });
  }

  const sync = ({ id }: StoreIntegration) =>
    run(() => api.sync(id), {
      // The service's answer says how the sync will run; 'plugin' has a notice of its own.
      onDone: ({ mode }) =>
        setSyncNotice(mode === 'plugin' ? 'intSyncQueuedPlugin' : 'intSyncQueued'),
    });
  // The drawer closes before the question is asked, so the question stands over the page and the
  // outcome appears there. The call itself is made only from the confirmation's callback.
  function disconnect({ id, storeUrl: store }: StoreIntegration) {
    close();
    ask(
      { title: t('intDisconnectConfirm', { store }), confirm: t('intDisconnect'), danger: true },
      () => void run(() => api.disconnect(id)),
    );
  }

  // The own interfaces lead to their tab on the transactional page. A store with an active
  // integration opens the drawer, and 'error' counts as active. A store that was disconnected is
  // offered connecting again, like one that never was.
  function actionsOf(view: ConnectorEntry) {
    const { provider, integration } = view;
    if (provider === 'rest_api' || provider === 'webhooks') {
      const tab = provider === 'rest_api' ? 'keys' : 'webhooks';
      return { onManage: () => void navigate(mailPath(`transactional?tab=${tab}`)) };
    }
    if (isActive(integration)) {
      return { onManage: () => setOpen({ kind: 'store', store: integration }) };
    }
    if (provider === 'shopify') return { onConnect: () => setOpen({ kind: 'shopify' }) };
    // For the remaining stores, connecting means following the steps in the details dialog, so no
    // request to connect is sent here.
    return { onConnect: () => showConnector(view) };
  }

  // Used in two places that exclude each other: inside the drawer while a store is open, on the
  // page otherwise.
  const outcomeOfAction = (
    <>
      {syncNotice && (
        <p className="app-note" role="status">
          {t(syncNotice)}
        </p>
      )}
      <InlineError error={error} />
    </>
  );
  return (
    <MailPage title={t('intTitle')}>
      <ReturnNotice />
      {open?.kind !== 'store' && outcomeOfAction}
      <ResourceView resource={list} keep>
        {() => (
          <ul className="mail-connectors" aria-label={t('intAvailable')}>
            {connectors.map((view) => (
              <ConnectorCard
                key={view.provider}
                view={view}
                admin={isAdmin}
                busy={busy}
                onDetails={() => showConnector(view)}
                {...actionsOf(view)}
              />
            ))}
          </ul>
        )}
      </ResourceView>
      {open?.kind === 'shopify' && <ShopifyConnectDialog onClose={close} />}
      {shown && <ConnectorDetailsDialog view={shown} onClose={close} />}
      {open?.kind === 'store' && (
        <IntegrationDetailsDrawer
          integrationId={open.store.id}
          busy={busy}
          onSync={isAdmin ? () => sync(open.store) : undefined}
          onDisconnect={isAdmin ? () => disconnect(open.store) : undefined}
          onClose={close}
        >
          {outcomeOfAction}
        </IntegrationDetailsDrawer>
      )}
      {dialog}
    </MailPage>
  );
}
