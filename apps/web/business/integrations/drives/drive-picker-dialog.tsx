/*
 * Lets a member pick a connected storage account and link files from it to one target. The
 * connection list is loaded and filtered down to the accounts usable for the provider; each
 * becomes a row, and with none left a button to connect an own account takes their place. Choosing
 * a row leads to one of three ways: signing in again, the Google picker in a window of its own, or
 * the OneDrive browser, which replaces this dialog. Connecting and the Google picker share one
 * runner, so its messages appear here and its busy flag disables the buttons for both.
 */
import { useState } from 'react';
import {
  useHasPermission,
  useIntegrationRunner,
  useIntegrationsApi,
} from '#business/integrations/integration-hooks.ts';
import { storageProviderName } from '#business/integrations/integration-rules.ts';
import { useIntegrationText } from '#business/integrations/integration-texts.ts';
import { ClosableDialog } from '#business/integrations/parts/closable-dialog.tsx';
import { AccountLabel } from '#business/integrations/parts/connection-controls.tsx';
import { Row, Rows, RunnerLines } from '#business/integrations/parts/rows.tsx';
import { useReloadOnReturn } from '#business/integrations/parts/use-reload-on-return.ts';
import type {
  IntegrationConnection,
  LinkTarget,
  StorageProvider,
} from '#contracts/integrations/integrations.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { OneDriveBrowser } from './one-drive-browser.tsx';
import { useConnect } from './use-connect.ts';
import { useGooglePicker } from './use-google-picker.ts';

/**
 * onLinked is handed on to the OneDrive browser alone. The Google picker works outside this
 * dialog, so no call from here reports its links.
 */
interface DrivePickerProps {
  provider: StorageProvider;
  target: LinkTarget;
  onClose(): void;
  onLinked(): void;
}

export function DrivePickerDialog({ provider, target, onClose, onLinked }: DrivePickerProps) {
  const { ti } = useIntegrationText();
  const accounts = useUsableAccounts(provider);
  const runner = useIntegrationRunner();
  const connect = useConnect(runner, provider, 'files');
  const picker = useGooglePicker(runner, target);
  // Null shows the account list. Only the OneDrive way sets a connection, and nothing sets it back
  // to null, so the browser is left by closing the whole dialog.
  const [browsed, setBrowsed] = useState<IntegrationConnection | null>(null);
  const isGoogle = provider === 'google_drive';

  // The state is tested before the provider, so a google_drive account in reauth_required goes to
  // the consent page and not to the picker. picker.open has to be called directly in the click,
  // with no await before it, because it opens a window that browsers tie to the click.
  function choose(connection: IntegrationConnection) {
    if (connection.state === 'reauth_required') void connect('personal');
    else if (isGoogle) void picker.open(connection.id);
    else setBrowsed(connection);
  }

  const row = (connection: IntegrationConnection) => (
    <Row
      key={connection.id}
      title={<AccountLabel connection={connection} />}
      end={
        <PrimaryButton size="sm" disabled={runner.busy} onClick={() => choose(connection)}>
          {ti(connection.state === 'reauth_required' ? 'reconnect' : 'open')}
        </PrimaryButton>
      }
    >
      <small>
        {ti(connection.ownership === 'organization' ? 'companyAccount' : 'personalAccount')}
      </small>
    </Row>
  );

  // This early return stands below every hook call; moved above one, it would change the order of
  // hooks between two renders, which React forbids.
  if (browsed) return <OneDriveBrowser connection={browsed} {...{ target, onClose, onLinked }} />;
  return (
    <ClosableDialog
      size="sm"
      title={ti(isGoogle ? 'addFromDrive' : 'addFromOneDrive')}
      lead={ti(isGoogle ? 'driveScope' : 'oneDriveScope')}
      onClose={onClose}
    >
      <RunnerLines runner={runner} />
      {picker.isBlocked && <InlineError error={{ message: ti('pickerBlocked') }} />}
      <ResourceView resource={accounts} keep>
        {(usable) =>
          usable.length > 0 ? (
            <>
              <p className="app-note">{ti('chooseAccount')}</p>
              <Rows label={ti('chooseAccount')}>{usable.map(row)}</Rows>
            </>
          ) : (
            <>
              <p className="app-note">{ti('personalPrivacy')}</p>
              <PrimaryButton disabled={runner.busy} onClick={() => connect('personal')}>
                {ti('connectMine')} · {storageProviderName(provider)}
              </PrimaryButton>
            </>
          )
        }
      </ResourceView>
    </ClosableDialog>
  );
}

function useUsableAccounts(provider: StorageProvider) {
  const api = useIntegrationsApi();
  const mayUseCompanys = useHasPermission()('integrations.update');
  // All three conditions must hold. A company account that is not the member's own passes only
  // with integrations.update, while an own account needs no permission. One paused by the company
  // is dropped even when it is the member's own.
  const isUsable = (one: IntegrationConnection) =>
    one.provider === provider &&
    one.state !== 'paused_by_company' &&
    (one.mine || (one.ownership === 'organization' && mayUseCompanys));
  // isUsable is a new function on each render and so stays out of the dependencies. The values it
  // closes over, provider and mayUseCompanys, stand there instead, so a changed permission filters
  // a fresh list.
  const accounts = useResource(
    async () => (await api.connections.list()).connections.filter(isUsable),
    [api, provider, mayUseCompanys],
  );
  // Accounts are connected and signed in again on the provider's pages, outside this dialog, so
  // the list has to be loaded again afterwards.
  useReloadOnReturn(accounts.reload);
  return accounts;
}
