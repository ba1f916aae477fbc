/*
 * Connects or reconnects one existing mailbox, named by the id in the path. The page checks the
 * id, the loader fetches the mailbox with the list of providers, and the card shows its state
 * above the control that fits it. That control looks at the status first, then at availability,
 * then at the provider: it opens an active mailbox, starts an OAuth authorisation or asks for an
 * IMAP password. Card and control share one action runner, so the control's failures appear in the
 * card.
 */
import { ArrowLeft, Building2 } from 'lucide-react';
import { Link, useNavigate, useParams } from 'react-router';
import type { Mailbox, ProviderAvailability } from '#contracts/mailbox/mailboxes.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { PageHeader } from '#core/kit/page/page.tsx';
import { EmptyState, SkeletonLines } from '#core/kit/page/states.tsx';
import { openProviderWindow } from '#core/routes/provider-window.ts';
import { isUuid } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { providerAvailability } from '#mailbox/kit/health-rules.ts';
import {
  AddressText,
  MailboxErrorLine,
  MailboxResourceView,
} from '#mailbox/kit/mailbox-states.tsx';
import { MailboxStatusChip, OwnershipNote } from '#mailbox/kit/mailbox-status.tsx';
import { useMailboxAction } from '#mailbox/kit/use-mailbox-action.ts';
import { useMailboxResource } from '#mailbox/kit/use-mailbox-resource.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { mailPath, pathAfterConnecting } from '#mailbox/mailbox-links.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { ImapPasswordForm } from './imap/imap-password-form.tsx';
import { reasonKey } from './provider-rules.ts';
import './accounts.css';

/**
 * The providers are empty when their list could not be loaded.
 */
interface Loaded {
  mailbox: Mailbox;
  providers: ProviderAvailability[];
}

/**
 * An id that is no UUID ends in the empty state without a request. The key mounts a fresh loader
 * for another id, so neither data nor errors of the former mailbox stay on screen.
 */
export function MailboxConnectPage() {
  const { e } = useMailboxText();
  const { organizationId } = useWorkspace();
  const { mailboxId = '' } = useParams();
  const back = (
    <Link className="vk-btn vk-btn-secondary" to={mailPath(organizationId, 'accounts')}>
      <ArrowLeft className="vk-mirror" />
      {e('backToAccounts')}
    </Link>
  );
  return (
    <>
      <PageHeader
        icon={<Building2 />}
        title={e('connectPageTitle')}
        lead={e('connectPageLead')}
        actions={back}
      />
      {isUuid(mailboxId) ? (
        <ConnectLoader key={mailboxId} id={mailboxId} />
      ) : (
        <EmptyState title={e('mailboxNotFound')} />
      )}
    </>
  );
}

function ConnectLoader({ id }: { id: string }) {
  const api = useMailboxApi();
  const resource = useMailboxResource(async () => {
    // Both requests start together, but only the mailbox is essential: its failure fails the load,
    // while a failed list becomes null and then an empty array.
    const [mailbox, list] = await Promise.all([api.get(id), api.list().catch(() => null)]);
    return { mailbox, providers: list?.providers ?? [] };
  }, [api, id]);
  return (
    <MailboxResourceView resource={resource} loading={<SkeletonLines rows={4} />}>
      {(loaded) => <ConnectCard {...loaded} />}
    </MailboxResourceView>
  );
}

/**
 * Three statuses explain themselves in a callout, and the others show none. The runner is created
 * here and not in the control, because its error line belongs below.
 */
function ConnectCard({ mailbox, providers }: Loaded) {
  const { e } = useMailboxText();
  const action = useMailboxAction();
  const { address, provider, status } = mailbox;
  return (
    <Card className="mb-connect">
      <div className="app-form mb-form">
        <KeyValueList
          items={[
            { label: e('address'), value: <AddressText address={address} /> },
            { label: e('provider'), value: e(`prov_${provider}`) },
            { label: e('status'), value: <MailboxStatusChip status={status} /> },
          ]}
        />
        <OwnershipNote mailbox={mailbox} />
        {status === 'connecting' && (
          <Callout>
            <b>{e('stillConnecting')}</b> {e('stillConnectingLead')}
          </Callout>
        )}
        {status === 'auth_required' && <Callout tone="warning">{e('needsReconnectLead')}</Callout>}
        {status === 'sync_error' && <Callout tone="error">{e('syncErrorLead')}</Callout>}
        <ConnectControl {...{ mailbox, providers, action }} />
        <MailboxErrorLine error={action.error} />
      </div>
    </Card>
  );
}

/**
 * The hooks all stand above the early returns, as they must run in the same order on each render,
 * also when the status changes after a reload.
 */
function ConnectControl({ mailbox, providers, action }: Loaded & { action: ActionRunner }) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const navigate = useNavigate();
  const { id, address, provider, status } = mailbox;
  const path = pathAfterConnecting(useWorkspace().organizationId, mailbox);
  const { available, reason } = providerAvailability(providers, provider);

  async function start() {
    // Without an answer no window opens, and the error line of the card is left to tell why.
    const answer = await action.run(() => api.startConnectOAuth(id));
    if (answer) openProviderWindow(answer.authorizeUrl);
  }

  // Being busy comes first, whatever the status: a mailbox with auth_required reads as
  // reconnectNow, and as redirecting once the request runs. Statuses not named here get the name
  // of the provider.
  function startLabel() {
    if (action.busy) return e('redirecting');
    if (status === 'connecting') return e('startAgain');
    if (status === 'auth_required' || status === 'sync_error') return e('reconnectNow');
    return e('connectWith', { provider: e(`provShort_${provider}`) });
  }

  // This comes before the check of availability, so a connected mailbox can still be opened when
  // its provider is no longer offered.
  if (status === 'active') {
    return (
      <>
        <Callout tone="success">{e('alreadyConnected')}</Callout>
        <PrimaryButton onClick={() => navigate(path)}>{e('openMailbox')}</PrimaryButton>
      </>
    );
  }
  // Holds for IMAP as well, and therefore comes before the providers part ways.
  if (!available) return <Callout tone="warning">{e(reasonKey(reason))}</Callout>;
  if (provider !== 'imap')
    return (
      <PrimaryButton disabled={action.busy} onClick={start}>
        {startLabel()}
      </PrimaryButton>
    );
  return (
    <ImapPasswordForm
      address={address}
      busy={action.busy}
      submitLabel={e('connect')}
      onSubmit={async (password, manual) => {
        // Leaves the page only after a truthy answer. Otherwise the form stays mounted with the
        // password and servers as typed, ready for another try.
        if (await action.run(() => api.connectImap(id, { password, manual }))) navigate(path);
      }}
    />
  );
}
