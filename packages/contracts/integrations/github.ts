/*
 * Describes what is shown of a company's GitHub connection: its repositories, search hits, and the
 * issues and pull requests linked to work. An item extends a search hit, and the views of a
 * project and a task carry such items beside a reduced form of the repositories. Each of these
 * views also carries the state of the connection.
 */
import type { Named } from '#contracts/work/work.ts';
import type { ConnectionState } from './integrations.ts';

export const GITHUB_ITEM_KINDS = ['issue', 'pull_request'] as const;
export type GithubItemKind = (typeof GITHUB_ITEM_KINDS)[number];

export interface GithubRepository {
  id: string;
  fullName: string;
  projects: Named[];
  private: boolean;
  archived: boolean;
  available: boolean;
  /** In a project's view. */
  htmlUrl?: string;
}

export interface GithubRepositories {
  state: ConnectionState;
  account: string | null;
  repositories: GithubRepository[];
}

/**
 * GitHub numbers the issues and pull requests of a repository in one sequence, so repositoryId and
 * number identify a hit without its kind.
 */
export interface GithubSearchHit {
  repositoryId: string;
  number: number;
  title: string;
  state: 'open' | 'closed' | 'merged';
  draft: boolean;
}

export interface GithubItem extends GithubSearchHit {
  id: string;
  kind: GithubItemKind;
  /** Its full name. */
  repository: string;
  reviewState: string | null;
  updatedAt: string;
  assignees: string[];
  labels: string[];
  tasks: Named[];
  htmlUrl: string;
}

export interface GithubProjectSummary {
  connected: boolean;
  state: ConnectionState;
  canManage: boolean;
  /**
   * Leaves out the linked projects and the private and archived flags, so a view that needs those
   * must read GithubRepositories.
   */
  repositories: Pick<GithubRepository, 'id' | 'fullName' | 'htmlUrl' | 'available'>[];
  openIssues: number;
  openPullRequests: number;
  lastSyncedAt: string | null;
  items: GithubItem[];
}

export interface GithubTaskLinks {
  state: ConnectionState;
  canLink: boolean;
  /** Those that the task may link items from. */
  repositories: Pick<GithubRepository, 'id' | 'fullName'>[];
  items: GithubItem[];
}
