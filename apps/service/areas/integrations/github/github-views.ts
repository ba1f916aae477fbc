/*
 * Builds what members see of GitHub by joining the installation's repositories and items with the
 * stored links. Links are read in both directions: from a record to the outside ids on it, and
 * from an outside id back to the records that carry it. The second direction passes through the
 * caller's reading rights, so two members can get different lists for one item. Each view also has
 * an answer for a company without an installation.
 */
import type {
  GithubItem,
  GithubProjectSummary,
  GithubRepositories,
  GithubTaskLinks,
} from '#contracts/integrations/github.ts';
import type { Named } from '#contracts/work/work.ts';
import { type Connection, liveConnections } from '#service/areas/integrations/connections.ts';
import { projects, type Task, tasks } from '#service/areas/work/work-records.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { newestFirst } from '#service/records/listing.ts';
import { findReadable } from '#service/records/readable-records.ts';
import type { RecordKind } from '#service/records/record-kind.ts';
import { githubLinks } from './github-links.ts';
import { type Item, itemsAt, type Repository, repositoriesAt } from './github-stand-in.ts';

/**
 * Taking the first is enough because completing a flow refuses a second GitHub account while
 * another is live.
 */
export function findInstallation(company: CompanyContext): Connection | undefined {
  return liveConnections(company, 'github')[0];
}

export function repositoriesView(caller: MemberContext): GithubRepositories {
  const installation = findInstallation(caller);
  if (!installation) return { state: 'available', account: null, repositories: [] };
  const repositories = repositoriesAt(installation).map((repository) => ({
    ...repository,
    projects: linkedRecords(caller, installation, projects, repository.id),
  }));
  return { state: installation.state, account: installation.accountLabel, repositories };
}

export function projectView(caller: MemberContext, projectId: string): GithubProjectSummary {
  const installation = findInstallation(caller);
  const repositories = installation ? projectRepositories(caller, installation, projectId) : [];
  // Items follow from the project's repositories, not from links of their own, so closed and
  // merged ones are listed too.
  const items = itemsFor(caller, installation, (item) =>
    repositories.some(({ id }) => id === item.repositoryId),
  );
  // Drafts count as open. For `lighting-scenes` alone this gives one open issue, 20, and two open
  // pull requests, 21 and 22.
  const open = items.filter(({ state }) => state === 'open');
  return {
    connected: !!installation,
    state: installation?.state ?? 'available',
    canManage: may(caller, 'projects.update'),
    repositories,
    openIssues: open.filter(({ kind }) => kind === 'issue').length,
    openPullRequests: open.filter(({ kind }) => kind === 'pull_request').length,
    lastSyncedAt: installation?.lastSuccessAt ?? null,
    items,
  };
}

export function taskView(caller: MemberContext, task: Task): GithubTaskLinks {
  const installation = findInstallation(caller);
  // On a task the outside ids are item ids. Items linked earlier stay listed even if their
  // repository has since left the project.
  const linkedIds = installation ? linkedTo(caller, installation, task.id) : [];
  return {
    state: installation?.state ?? 'available',
    canLink: installation?.state === 'connected' && may(caller, 'tasks.update'),
    repositories: installation ? taskRepositories(caller, installation, task) : [],
    items: itemsFor(caller, installation, ({ id }) => linkedIds.includes(id)),
  };
}

/** A task takes items from the repositories of its project only. */
export function taskRepositories(
  company: CompanyContext,
  installation: Connection,
  { project_id }: Task,
): Repository[] {
  // A task outside any project has no repositories to take from.
  if (!project_id) return [];
  return projectRepositories(company, installation, project_id).filter(
    ({ available }) => available,
  );
}

function projectRepositories(company: CompanyContext, installation: Connection, projectId: string) {
  const ids = linkedTo(company, installation, projectId);
  return repositoriesAt(installation).filter(({ id }) => ids.includes(id));
}

/**
 * Gives repository ids for a project and item ids for a task; the caller must know which it asked
 * for.
 */
function linkedTo(company: CompanyContext, { id }: Connection, recordId: string): string[] {
  return githubLinks(company, { connectionId: id, recordId }).map(({ outsideId }) => outsideId);
}

function itemsFor(
  caller: MemberContext,
  installation: Connection | undefined,
  isWanted: (item: Item) => boolean,
): GithubItem[] {
  if (!installation) return [];
  // Items arrive grouped by repository, so they must be sorted by time. Item 22 of
  // `lighting-scenes`, 53 hours before the connection was made, would otherwise precede item 7 of
  // `room-planner`, at 2 hours.
  return newestFirst(itemsAt(installation).filter(isWanted), (item) => item.updatedAt).map(
    (item) => ({
      ...item,
      tasks: linkedRecords(caller, installation, tasks, item.id),
    }),
  );
}

function linkedRecords(
  caller: MemberContext,
  installation: Connection,
  kind: RecordKind,
  outsideId: string,
): Named[] {
  return githubLinks(caller, { connectionId: installation.id, outsideId }).flatMap(
    ({ recordId }) => {
      // Records that the caller may not read, or that are archived, are left out of the answer;
      // their links stay stored.
      const record = findReadable(caller, kind, recordId);
      return record && record.status !== 'archived' ? [{ id: record.id, name: record.name }] : [];
    },
  );
}
