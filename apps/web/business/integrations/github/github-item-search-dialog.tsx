/*
 * Lets a person find issues or pull requests in one repository and link them to a task.
 * Repository, kind and search text together decide the request, and each hit is compared with the
 * items already linked. Linking itself belongs to the owner, which passes in the busy flag and the
 * error and closes the dialog when a link succeeds.
 */
import { useState } from 'react';
import { useIntegrationsApi } from '#business/integrations/integration-hooks.ts';
import { githubItemKey, SEARCH_DELAY_MS } from '#business/integrations/integration-rules.ts';
import { useIntegrationText } from '#business/integrations/integration-texts.ts';
import { ClosableDialog } from '#business/integrations/parts/closable-dialog.tsx';
import { Row, Rows } from '#business/integrations/parts/rows.tsx';
import type {
  GithubItemKind,
  GithubSearchHit,
  GithubTaskLinks,
} from '#contracts/integrations/github.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { SearchInput, Select } from '#core/kit/page/fields.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { GithubItemStateChip } from './github-item-row.tsx';

interface ItemSearchProps {
  /**
   * The choices for the search. The first one is selected when the dialog opens.
   */
  repositories: GithubTaskLinks['repositories'];
  /** By `githubItemKey`. */
  linked: readonly string[];
  busy: boolean;
  /**
   * The failure of linking, shown above the results. The search keeps its own state in `found`.
   */
  error: DisplayableError | null;
  onLink(hit: GithubSearchHit): void;
  onClose(): void;
}

export function GithubItemSearchDialog({
  repositories,
  linked,
  busy,
  error,
  onLink,
  onClose,
}: ItemSearchProps) {
  const { ti } = useIntegrationText();
  const { github } = useIntegrationsApi();
  // An empty list gives an empty id, which the search below answers with no hits and without a
  // request.
  const [repositoryId, setRepositoryId] = useState(repositories[0]?.id ?? '');
  const [kind, setKind] = useState<GithubItemKind>('issue');
  const [typed, setTyped] = useState('');
  // The field follows `typed` at once, while the search waits until typing has paused for
  // `SEARCH_DELAY_MS`. Trimming comes after the wait, so "bug" and "bug " give the same `q` and a
  // trailing space changes nothing in the dependencies.
  const q = useDebouncedValue(typed, SEARCH_DELAY_MS).trim();
  // An empty `q` is still sent, so hits can be listed before anything is typed. A change of
  // repository or kind does not wait for the typing delay.
  const found = useResource(
    async () => (repositoryId ? (await github.search(repositoryId, kind, q)).hits : []),
    [github, repositoryId, kind, q],
  );

  // The number alone will do as the React key because a search covers one repository. The check
  // against `linked` needs the repository too: with number 12 linked from `r1`, the key `r1#12`
  // must not mark number 12 of `r2` as linked.
  function row(hit: GithubSearchHit) {
    const isLinked = linked.includes(githubItemKey(hit));
    return (
      <Row
        key={hit.number}
        title={
          <>
            <span className="app-note">
              <bdi dir="ltr">#{hit.number}</bdi>
            </span>{' '}
            <bdi>{hit.title}</bdi>
          </>
        }
        end={
          <>
            <GithubItemStateChip item={hit} />
            <PrimaryButton size="sm" disabled={busy || isLinked} onClick={() => onLink(hit)}>
              {ti(isLinked ? 'linked' : 'linkFile')}
            </PrimaryButton>
          </>
        }
      />
    );
  }

  return (
    <ClosableDialog title={ti('ghLinkItem')} onClose={onClose}>
      <Select
        label={ti('ghChooseRepository')}
        options={repositories.map(({ id, fullName }) => ({ value: id, label: fullName }))}
        value={repositoryId}
        onChange={setRepositoryId}
      />
      <div className="ig-actions">
        <SegmentedControl
          label={ti('ghLinkItem')}
          items={[
            { value: 'issue', label: ti('ghIssues') },
            { value: 'pull_request', label: ti('ghPulls') },
          ]}
          value={kind}
          onChange={setKind}
        />
        <SearchInput
          label={ti('ghSearch')}
          placeholder={ti('ghSearch')}
          value={typed}
          onChange={setTyped}
        />
      </div>
      <InlineError error={error} />
      <ResourceView resource={found}>
        {(hits) =>
          hits.length > 0 ? (
            <Rows>{hits.map(row)}</Rows>
          ) : (
            <p className="app-note">{ti('ghNoHits')}</p>
          )
        }
      </ResourceView>
    </ClosableDialog>
  );
}
