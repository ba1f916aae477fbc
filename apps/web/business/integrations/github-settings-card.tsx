/*
 * Manages the company's GitHub connection: installing it, syncing it, pausing or disconnecting it,
 * and listing its repositories. Two server lists are loaded as one resource, and whether a GitHub
 * connection is among them decides between the offer to connect and the controls of an existing
 * one. All actions share one runner. Those that change the connection end in reloading the
 * resource and telling the parent.
 */
import { GitBranch } from 'lucide-react';
import type { GithubRepository } from '#contracts/integrations/github.ts';
import { openLinkInDesktop } from '#core/desktop/desktop-links.ts';
import { OverflowMenu } from '#core/kit/menus/menu.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { ResyncButton } from './github/resync-button.tsx';
import {
  useHasPermission,
  useIntegrationDateTime,
  useIntegrationRunner,
  useIntegrationsApi,
} from './integration-hooks.ts';
import { ConnectionStateChip } from './integration-kit.tsx';
import { useIntegrationText } from './integration-texts.ts';
import { useConnectionControls } from './parts/connection-controls.tsx';
import { Row, Rows, RunnerLines } from './parts/rows.tsx';
import { useReloadOnReturn } from './parts/use-reload-on-return.ts';

/**
 * platformReady governs only the start of a new connection: when false, a warning shows and the
 * connect button is missing. An existing connection keeps its controls. onChanged is optional, for
 * a parent that shows the same state elsewhere.
 */
export function GithubSettingsCard({
  platformReady,
  onChanged,
}: {
  platformReady: boolean;
  onChanged?(): void;
}) {
  const { ti } = useIntegrationText();
  const api = useIntegrationsApi();
  const has = useHasPermission();
  const dateTime = useIntegrationDateTime();
  const installation = useInstallation();
  const runner = useIntegrationRunner();
  // reloadAndTell can be passed here although it is written further down, because function
  // declarations are hoisted; turned into a const arrow function, it would have to move above this
  // line.
  const controls = useConnectionControls(runner, reloadAndTell);
  // Undefined both before the data has arrived and when no GitHub connection exists. The two are
  // not confused on screen, since the buttons that depend on it are placed inside the resource's
  // view.
  const connection = installation.data?.connection;

  function reloadAndTell() {
    installation.reload();
    onChanged?.();
  }

  // Installing leaves the app: in the desktop shell the address goes to the system's browser, and
  // when openLinkInDesktop does not take it, this page itself navigates there. Without an answer
  // neither happens.
  async function install() {
    const started = await runner.run(() => api.github.install(), { notice: ti('redirecting') });
    if (started && !openLinkInDesktop(started.installUrl)) location.assign(started.installUrl);
  }

  // Connecting and managing exclude each other through connection. The permissions differ too: a
  // member with projects.update but without integrations.admin can sync again, yet sees neither
  // the connect button nor the menu. Here the sync button gets no projectId, unlike in the project
  // panel.
  const buttons = (
    <>
      {!connection && platformReady && has('integrations.admin') && (
        <PrimaryButton size="sm" disabled={runner.busy} onClick={install}>
          {ti('ghConnect')}
        </PrimaryButton>
      )}
      {connection && has('projects.update') && (
        <ResyncButton runner={runner} onEnded={reloadAndTell} />
      )}
      {connection && has('integrations.admin') && (
        <OverflowMenu
          label={ti('manage')}
          items={[controls.pauseItem(connection), ...controls.disconnectItems(connection)]}
        />
      )}
    </>
  );

  // The controls' dialog is rendered outside the resource's view, so it does not depend on that
  // view's content. While it is open, the runner's error is hidden in this card.
  return (
    <div className="ig-stack">
      <Callout>{ti('ghConnectLead')}</Callout>
      {!platformReady && <Callout tone="warning">{ti('h_needs_platform_setup')}</Callout>}
      <RunnerLines runner={runner} hidesError={!!controls.dialog} />
      <ResourceView resource={installation} keep>
        {({ state, account, repositories }) => (
          <>
            <Card
              className="ig-stack"
              title={ti('ghAccount')}
              action={
                <div className="ig-actions">
                  <ConnectionStateChip state={state} />
                  {buttons}
                </div>
              }
            >
              {connection ? (
                <p className="ig-row-words">
                  <b>
                    <bdi dir="ltr">{account}</bdi>
                  </b>
                  <small>{`${ti('ghLastSync')}: ${dateTime(connection.lastSuccessAt, ti('never'))}`}</small>
                </p>
              ) : (
                <p className="app-note">{ti('ghNotConnected')}</p>
              )}
            </Card>
            {connection && <Repositories repositories={repositories} />}
          </>
        )}
      </ResourceView>
      {controls.dialog}
    </div>
  );
}

/** Both lists as one: with only the first, a connected company would be offered to connect. */
function useInstallation() {
  const api = useIntegrationsApi();
  // Both requests run side by side, and Promise.all rejects if either fails, so there is no half
  // answer in which the repositories are known but the connection is not.
  const installation = useResource(async () => {
    const [answer, { connections }] = await Promise.all([
      api.github.repositories(),
      api.connections.list(),
    ]);
    // The fields of the repositories' answer stay at the top level, and connection is added beside
    // them. With only storage accounts in the list, find gives undefined, which the card reads as
    // not connected.
    return { ...answer, connection: connections.find(({ provider }) => provider === 'github') };
  }, [api]);
  // The installation is finished on GitHub's pages, so the card has to load again once the member
  // is back.
  useReloadOnReturn(installation.reload);
  return installation;
}

function Repositories({ repositories }: { repositories: GithubRepository[] }) {
  const { ti } = useIntegrationText();
  // The flags are gathered in marks because private is a reserved word in modules and cannot be a
  // variable's name. Project names are joined into one plain string, where no bdi element can go,
  // so each is isolated by itself: two projects give both names with a dot between, and none gives
  // an empty string, which falls through to the text for not linked.
  const row = ({ id, fullName, projects, ...marks }: GithubRepository) => (
    <Row
      key={id}
      icon={<GitBranch />}
      title={<bdi dir="ltr">{fullName}</bdi>}
      end={
        <>
          {marks.private && <Chip tone="outline">{ti('ghPrivate')}</Chip>}
          {marks.archived && <Chip>{ti('ghArchived')}</Chip>}
          {!marks.available && <Chip tone="warning">{ti('ghUnavailable')}</Chip>}
        </>
      }
    >
      <small>
        {ti('ghLinkedProjects')}:{' '}
        {projects.map(({ name }) => isolateText(name)).join(' · ') || ti('ghNotLinked')}
      </small>
    </Row>
  );
  // A connection can exist without any repository, and then the card stays and says so. The card
  // as a whole is rendered only when there is a connection.
  return (
    <Card className="ig-stack" title={ti('ghRepositories')}>
      {repositories.length > 0 ? (
        <Rows>{repositories.map(row)}</Rows>
      ) : (
        <EmptyState icon={<GitBranch />} title={ti('ghNoRepositories')} />
      )}
    </Card>
  );
}
