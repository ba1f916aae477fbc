/*
 * Shows the GitHub issues and pull requests linked to one task and lets a person with the right to
 * link add or remove them. The outer component loads the links and hands them to the inner one
 * together with the resource's reload, so a change is followed by a fresh load and not by a local
 * edit of the list. Linking and unlinking share one runner: while it is busy the unlink buttons
 * and the dialog's link buttons are all disabled, and its error appears either on the card or in
 * the open search dialog.
 */
import { useState } from 'react';
import type {
  GithubItem,
  GithubSearchHit,
  GithubTaskLinks,
} from '#contracts/integrations/github.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { GithubItemRow } from './github/github-item-row.tsx';
import { GithubItemSearchDialog } from './github/github-item-search-dialog.tsx';
import { useIntegrationRunner, useIntegrationsApi } from './integration-hooks.ts';
import { ConnectionStateChip } from './integration-kit.tsx';
import { githubItemKey } from './integration-rules.ts';
import { useIntegrationText } from './integration-texts.ts';
import { Rows, RunnerLines } from './parts/rows.tsx';

export interface TaskSectionProps {
  taskId: string;
  taskOpen: boolean;
  /**
   * Without it the hint about merged work still appears, but has no button.
   */
  onComplete?(): void;
}

export function GithubTaskSection(task: TaskSectionProps) {
  const { github } = useIntegrationsApi();
  const links = useResource(() => github.task(task.taskId), [github, task.taskId]);
  return (
    <ResourceView resource={links} keep>
      {(loaded) => <TaskLinks {...task} links={loaded} onChanged={links.reload} />}
    </ResourceView>
  );
}

interface TaskLinksProps extends TaskSectionProps {
  links: GithubTaskLinks;
  onChanged(): void;
}

function TaskLinks({ taskId, taskOpen, onComplete, links, onChanged }: TaskLinksProps) {
  const { ti } = useIntegrationText();
  const { github } = useIntegrationsApi();
  const runner = useIntegrationRunner();
  const [isSearching, setSearching] = useState(false);
  const { state, canLink, repositories, items } = links;

  // The dialog shows this same runner's error, so an earlier failed unlink must be cleared first
  // or it would greet the person inside the search.
  function search() {
    runner.clear();
    setSearching(true);
  }

  // A failed run returns early, which leaves the dialog open with the error in it. Only a success
  // closes the dialog and reloads the links.
  async function link({ repositoryId, number }: GithubSearchHit) {
    if (!(await runner.run(() => github.linkTask(taskId, repositoryId, number)))) return;
    setSearching(false);
    onChanged();
  }

  // The result of the run is not looked at here, unlike in `link`, so the list is reloaded after a
  // failed unlink too.
  const unlinkButton = ({ id }: GithubItem) => (
    <Button
      size="sm"
      variant="ghost"
      disabled={runner.busy}
      onClick={() => runner.run(() => github.unlinkTask(taskId, id)).then(onChanged)}
    >
      {ti('ghUnlinkItem')}
    </Button>
  );

  // One merged item is enough for the hint: a merged pull request next to an open issue shows it,
  // as long as the task itself is open.
  return (
    <Card
      className="ig-stack ig-compact"
      title={ti('ghCode')}
      action={
        <div className="ig-actions">
          <ConnectionStateChip state={state} />
          {canLink && repositories.length > 0 && (
            <SecondaryButton size="sm" onClick={search}>
              {ti('ghLinkItem')}
            </SecondaryButton>
          )}
        </div>
      }
    >
      <RunnerLines runner={runner} hidesError={isSearching} />
      {items.length > 0 ? (
        <Rows>
          {items.map((item) => (
            <GithubItemRow key={item.id} item={item} action={canLink && unlinkButton(item)} />
          ))}
        </Rows>
      ) : (
        <p className="app-note">{ti(state === 'connected' ? 'ghTaskEmpty' : 'ghNotConnected')}</p>
      )}
      {taskOpen && items.some((item) => item.state === 'merged') && (
        <Callout>
          {ti('ghMergedHint')}{' '}
          {onComplete && (
            <SecondaryButton size="sm" onClick={() => onComplete()}>
              {ti('ghMarkDone')}
            </SecondaryButton>
          )}
        </Callout>
      )}
      {isSearching && (
        <GithubItemSearchDialog
          repositories={repositories}
          linked={items.map(githubItemKey)}
          busy={runner.busy}
          error={runner.error}
          onLink={link}
          onClose={() => setSearching(false)}
        />
      )}
    </Card>
  );
}
