/*
 * Shows the accounts connected to one storage provider, with buttons to connect one and a menu on
 * the rows to manage it. StorageConnectionsCard loads the connection list, narrows it to its
 * provider and scope, and passes the result through Connections to one ConnectionRow per entry.
 * The connect buttons and the row controls share a single runner, so they report through the same
 * lines at the top of the card, and a busy runner disables connecting. A change made through the
 * row controls reloads the list and then informs the host.
 */
import { Link2 } from 'lucide-react';
import type {
  IntegrationConnection,
  Ownership,
  ReturnPlace,
  StorageProvider,
} from '#contracts/integrations/integrations.ts';
import { OverflowMenu } from '#core/kit/menus/menu.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useConnect } from './drives/use-connect.ts';
import {
  useHasPermission,
  useIntegrationDateTime,
  useIntegrationRunner,
  useIntegrationsApi,
} from './integration-hooks.ts';
import { ConnectionStateChip, LastError } from './integration-kit.tsx';
import { useIntegrationText } from './integration-texts.ts';
import {
  AccountLabel,
  type ConnectionControls,
  useConnectionControls,
} from './parts/connection-controls.tsx';
import { Row, Rows, RunnerLines } from './parts/rows.tsx';
import { useReloadOnReturn } from './parts/use-reload-on-return.ts';

interface StorageConnectionsProps {
  provider: StorageProvider;
  scope: 'company' | 'personal';
  returnTo: ReturnPlace;
  /** Without it, the list's answer says whether the provider is set up. */
  platformReady?: boolean;
  /**
   * Called after a change made through the row controls. The list's reload has only been started
   * by then, so the host can't count on the new list being there.
   */
  onChanged?(): void;
}

export function StorageConnectionsCard({
  provider,
  scope,
  returnTo,
  platformReady,
  onChanged,
}: StorageConnectionsProps) {
  const { ti } = useIntegrationText();
  const api = useIntegrationsApi();
  const list = useResource(() => api.connections.list(), [api]);
  useReloadOnReturn(list.reload);
  const runner = useIntegrationRunner();
  const connect = useConnect(runner, provider, returnTo);
  const controls = useConnectionControls(runner, () => {
    list.reload();
    onChanged?.();
  });

  // Before the list has arrived this is empty. With scope 'company' both ownerships pass, so
  // personal accounts stand beside the company's; with 'personal' an 'organization' entry is
  // dropped.
  const shown = (list.data?.connections ?? []).filter(
    (one) => one.provider === provider && (scope === 'company' || one.ownership === 'personal'),
  );
  // The host's answer wins even when it is false, because ?? passes over only null and undefined.
  // With platformReady undefined and available[provider] false, the result is false and the setup
  // chip replaces the buttons. The final true holds while there is no list, when the action isn't
  // drawn anyway.
  const isReady = platformReady ?? list.data?.available[provider] ?? true;
  const action = isReady ? (
    <ConnectButtons
      scope={scope}
      hasOwn={shown.some(({ mine }) => mine)}
      disabled={runner.busy}
      onConnect={connect}
    />
  ) : (
    <Chip tone="warning" title={ti('h_needs_platform_setup')}>
      {ti('h_needs_platform_setup')}
    </Chip>
  );

  return (
    <Card
      className="ig-stack"
      title={`${ti(`p_${provider}`)} · ${ti('connections')}`}
      lead={ti(provider === 'google_drive' ? 'driveScope' : 'oneDriveScope')}
      // Only the list tells whether there is an account to connect or to reconnect.
      action={list.data && action}
    >
      <RunnerLines runner={runner} hidesError={!!controls.dialog} />
      <ResourceView resource={list} keep>
        {() => <Connections connections={shown} controls={controls} />}
      </ResourceView>
      {controls.dialog}
    </Card>
  );
}

interface ConnectButtonsProps extends Pick<StorageConnectionsProps, 'scope'> {
  hasOwn: boolean;
  disabled: boolean;
  onConnect(ownership: Ownership): void;
}

/**
 * Each button has its own condition: connecting for the company needs both the company scope and
 * the admin permission, connecting a personal account only the right to read files. A member with
 * neither permission gets an empty row of actions.
 */
function ConnectButtons({ scope, hasOwn, disabled, onConnect }: ConnectButtonsProps) {
  const { ti } = useIntegrationText();
  const has = useHasPermission();
  return (
    <div className="ig-actions">
      {scope === 'company' && has('integrations.admin') && (
        <SecondaryButton size="sm" disabled={disabled} onClick={() => onConnect('organization')}>
          {ti('connectCompany')}
        </SecondaryButton>
      )}
      {has('files.read') && (
        <Button
          size="sm"
          variant={hasOwn ? 'secondary' : 'primary'}
          disabled={disabled}
          onClick={() => onConnect('personal')}
        >
          {ti(hasOwn ? 'reconnect' : 'connectMine')}
        </Button>
      )}
    </div>
  );
}

function Connections({
  connections,
  controls,
}: {
  connections: IntegrationConnection[];
  controls: ConnectionControls;
}) {
  const { ti } = useIntegrationText();
  // The privacy note appears in both branches, so a member can read it before connecting a first
  // account.
  if (connections.length === 0) {
    return (
      <p className="app-note ig-hint">
        <Link2 /> {ti('noConnections')} {ti('personalPrivacy')}
      </p>
    );
  }
  return (
    <>
      <Rows>
        {connections.map((one) => (
          <ConnectionRow key={one.id} connection={one} controls={controls} />
        ))}
      </Rows>
      <p className="app-note">{ti('personalPrivacy')}</p>
    </>
  );
}

function ConnectionRow({
  connection,
  controls,
}: {
  connection: IntegrationConnection;
  controls: ConnectionControls;
}) {
  const { ti } = useIntegrationText();
  const dateTime = useIntegrationDateTime();
  // The hook hands back a checking function, which is called at once with the permission.
  const isAdmin = useHasPermission()('integrations.admin');
  const { connectedBy, lastErrorCode } = connection;
  const isCompanys = connection.ownership === 'organization';
  // Pausing is offered only for the company's accounts. The items are built for every row, but the
  // menu that holds them is drawn only for the member's own connection or for an admin.
  const items = [
    controls.checkItem(connection),
    ...(isCompanys ? [controls.pauseItem(connection)] : []),
    ...controls.disconnectItems(connection),
  ];
  return (
    <Row
      title={<AccountLabel connection={connection} />}
      end={
        <>
          <ConnectionStateChip state={connection.state} />
          {(connection.mine || isAdmin) && <OverflowMenu label={ti('manage')} items={items} />}
        </>
      }
    >
      <small>
        {ti(isCompanys ? 'companyAccount' : 'personalAccount')}
        {isCompanys && connectedBy && (
          <>
            {' '}
            · {ti('connectedBy', {})}
            <bdi>{connectedBy.name}</bdi>
          </>
        )}
        {` · ${ti('linkedItems', { n: connection.dependents })}`}
      </small>
      <small>
        {`${ti('lastSuccess')}: ${dateTime(connection.lastSuccessAt, ti('never'))}`}
        <LastError code={lastErrorCode} />
      </small>
    </Row>
  );
}
