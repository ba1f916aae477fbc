/*
 * Draws one GitHub issue or pull request as a list row, with its state, review result, people,
 * labels and the tasks it belongs to. The row takes its facts from the item alone and leaves the
 * button at its end to the caller. The state chip needs no more than a search hit, so the search
 * dialog uses it as well and both places agree on words and colours.
 */
import { CircleDot, GitPullRequest } from 'lucide-react';
import type { ReactNode } from 'react';
import { useIntegrationDateTime } from '#business/integrations/integration-hooks.ts';
import { githubItemTone } from '#business/integrations/integration-rules.ts';
import { INTEGRATION_TEXTS, useIntegrationText } from '#business/integrations/integration-texts.ts';
import { ProviderLink, Row } from '#business/integrations/parts/rows.tsx';
import type { GithubItem, GithubSearchHit } from '#contracts/integrations/github.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { isolateText } from '#rules/texts/bidi.ts';

/**
 * Other review states get the `outline` tone.
 */
const REVIEW_TONES: Record<string, Tone> = { approved: 'success', changes_requested: 'warning' };

export function GithubItemRow({ item, action }: { item: GithubItem; action?: ReactNode }) {
  const { ti } = useIntegrationText();
  const dateTime = useIntegrationDateTime();
  const { assignees, labels, tasks } = item;
  const isPull = item.kind === 'pull_request';
  // For repository `team/app` and number 12 this is `team/app#12`. It also goes into the link's
  // label, since an icon alone would not tell one row's link from the next.
  const reference = `${item.repository}#${item.number}`;
  return (
    <Row
      icon={isPull ? <GitPullRequest /> : <CircleDot />}
      title={
        <>
          <span className="app-note">
            <bdi dir="ltr">{reference}</bdi>
          </span>{' '}
          <bdi>{item.title}</bdi>
        </>
      }
      end={
        <>
          {item.reviewState && <ReviewChip state={item.reviewState} />}
          <GithubItemStateChip item={item} />
          <ProviderLink iconOnly url={item.htmlUrl} label={`${ti('ghOpen')}: ${reference}`} />
          {action}
        </>
      }
    >
      <small>
        {`${ti(isPull ? 'ghKindPull' : 'ghKindIssue')} · ${ti('ghUpdated')}: ${dateTime(item.updatedAt)}`}
        {assignees.length > 0 && (
          <>
            {' '}
            · {ti('ghAssignees')}: <bdi dir="ltr">{assignees.join(', ')}</bdi>
          </>
        )}
        {labels.length > 0 && (
          <>
            {' '}
            · <bdi>{labels.join(', ')}</bdi>
          </>
        )}
      </small>
      {tasks.length > 0 && <small>{tasks.map(({ name }) => isolateText(name)).join(' · ')}</small>}
    </Row>
  );
}

/**
 * Draft is tested before the state, as in `githubItemTone`: an open draft reads `gs_draft` and is
 * muted, so words and colour stay in step.
 */
export function GithubItemStateChip({ item }: { item: GithubSearchHit }) {
  const { ti } = useIntegrationText();
  return (
    <Chip dot tone={githubItemTone(item)}>
      {ti(item.draft ? 'gs_draft' : `gs_${item.state}`)}
    </Chip>
  );
}

/**
 * The state is a plain string, so one without a text is shown as it came instead of as a missing
 * key.
 */
function ReviewChip({ state }: { state: string }) {
  const { ti } = useIntegrationText();
  const key = `gr_${state}`;
  return (
    <Chip tone={REVIEW_TONES[state] ?? 'outline'}>
      {INTEGRATION_TEXTS.has(key) ? ti(key) : state}
    </Chip>
  );
}
