/*
 * Shows what GitHub holds for one project: counts, linked repositories and recent items. A single
 * summary feeds the whole panel, so every change to the links ends in reloading that summary and
 * not in patching parts of it. When the summary says that GitHub is not connected, a hint with the
 * connection's state replaces everything else. Linking, unlinking and syncing again are offered
 * only if the summary allows managing.
 */
import { CircleDot, GitBranch, GitPullRequest } from 'lucide-react';
import { useState } from 'react';
import type { GithubProjectSummary } from '#contracts/integrations/github.ts';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card, StatCard } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { GithubItemRow } from './github/github-item-row.tsx';
import { GithubRepositoryPicker } from './github/github-repository-picker.tsx';
import { ResyncButton } from './github/resync-button.tsx';
import {
  useIntegrationDateTime,
  useIntegrationRunner,
  useIntegrationsApi,
} from './integration-hooks.ts';
import { ConnectionStateChip } from './integration-kit.tsx';
import { useIntegrationText } from './integration-texts.ts';
import { ProviderLink, Row, Rows, RunnerLines } from './parts/rows.tsx';

export function GithubProjectPanel({ projectId }: { projectId: string }) {
  const { ti } = useIntegrationText();
  const { github } = useIntegrationsApi();
  // The resource is keyed by the project, so moving to another project loads its own summary.
  const project = useResource(() => github.project(projectId), [github, projectId]);
  // The view is told to keep its content, and the counts, repositories and items all come from the
  // same answer, so they change together after a reload.
  return (
    <ResourceView resource={project} keep>
      {(summary) =>
        summary.connected ? (
          <div className="ig-stack">
            <div className="app-stats">
              <StatCard
                icon={<GitBranch />}
                label={ti('ghRepositories')}
                value={summary.repositories.length}
              />
              <StatCard
                icon={<CircleDot />}
                label={ti('ghOpenIssues')}
                value={summary.openIssues}
              />
              <StatCard
                icon={<GitPullRequest />}
                label={ti('ghOpenPulls')}
                value={summary.openPullRequests}
              />
            </div>
            <LinkedRepositories
              projectId={projectId}
              summary={summary}
              onChanged={project.reload}
            />
            <Card className="ig-stack" title={ti('ghRecent')}>
              {summary.items.length > 0 ? (
                <Rows>
                  {summary.items.map((item) => (
                    <GithubItemRow key={item.id} item={item} />
                  ))}
                </Rows>
              ) : (
                <p className="app-note">{ti('ghNoItems')}</p>
              )}
            </Card>
          </div>
        ) : (
          <Card title={ti('ghTab')} action={<ConnectionStateChip state={summary.state} />}>
            <EmptyState icon={<GitBranch />} title={ti('ghNotConnected')} lead={ti('ghAskAdmin')} />
          </Card>
        )
      }
    </ResourceView>
  );
}

/**
 * The summary belongs to the parent. onChanged asks it to load a new one, and the rows follow from
 * that; no copy of the repositories is held here.
 */
interface LinkedRepositoriesProps {
  projectId: string;
  summary: GithubProjectSummary;
  onChanged(): void;
}

function LinkedRepositories({ projectId, summary, onChanged }: LinkedRepositoriesProps) {
  const { ti } = useIntegrationText();
  const { github } = useIntegrationsApi();
  const dateTime = useIntegrationDateTime();
  // One runner serves linking, unlinking and syncing again. While it is busy every unlink button
  // is disabled, so a second removal cannot be started from another row.
  const runner = useIntegrationRunner();
  const [isPicking, setPicking] = useState(false);
  const { repositories, canManage } = summary;

  // The picker displays this runner's error, so a failure left by an earlier unlink or sync has to
  // go before it opens.
  function pick() {
    runner.clear();
    setPicking(true);
  }

  // A falsy result keeps the picker open, where the error is shown and another repository can be
  // tried. After success the picker closes first and the summary is then loaded again, which
  // brings the new row.
  async function link(id: string) {
    if (!(await runner.run(() => github.linkProject(projectId, id)))) return;
    setPicking(false);
    onChanged();
  }

  // There is no confirm step here. The reload follows whenever run resolves, whatever the result,
  // so the rows show what the server now holds.
  const unlink = (id: string) =>
    runner.run(() => github.unlinkProject(projectId, id)).then(onChanged);

  // A repository that is no longer available keeps its row and gets a warning chip, and it can
  // still be unlinked. Its name is set left to right, because an owner/name pair would be
  // reordered in an Arabic page.
  const rows = repositories.map(({ id, fullName, available, htmlUrl }) => (
    <Row
      key={id}
      icon={<GitBranch />}
      title={<bdi dir="ltr">{fullName}</bdi>}
      end={
        <>
          {!available && <Chip tone="warning">{ti('ghUnavailable')}</Chip>}
          <ProviderLink url={htmlUrl} label={ti('ghOpen')} />
          {canManage && (
            <Button size="sm" variant="ghost" disabled={runner.busy} onClick={() => unlink(id)}>
              {ti('ghUnlinkRepository')}
            </Button>
          )}
        </>
      }
    />
  ));

  // While the picker is open the error is hidden on the card and passed to the picker instead, so
  // it shows in one place. The picker also receives the ids already linked. If no sync has
  // happened yet, the word for never is handed to the date formatter as its fallback.
  return (
    <Card
      className="ig-stack"
      title={ti('ghRepositories')}
      lead={`${ti('ghLastSync')}: ${dateTime(summary.lastSyncedAt, ti('never'))}`}
      action={
        <div className="ig-actions">
          <ConnectionStateChip state={summary.state} />
          {canManage && <ResyncButton runner={runner} projectId={projectId} onEnded={onChanged} />}
          {canManage && (
            <PrimaryButton size="sm" onClick={pick}>
              {ti('ghLinkRepository')}
            </PrimaryButton>
          )}
        </div>
      }
    >
      <RunnerLines runner={runner} hidesError={isPicking} />
      {rows.length > 0 ? <Rows>{rows}</Rows> : <p className="app-note">{ti('ghNotLinked')}</p>}
      {isPicking && (
        <GithubRepositoryPicker
          linked={repositories.map(({ id }) => id)}
          busy={runner.busy}
          error={runner.error}
          onLink={link}
          onClose={() => setPicking(false)}
        />
      )}
    </Card>
  );
}
