import type { GithubItem, GithubRepository } from '#contracts/integrations/github.ts';
import type { Connection } from '#service/areas/integrations/connections.ts';
import { HOUR_MS } from '#service/frame/clock.ts';

export const GITHUB_ACCOUNTS = [
  { id: 'design-studio', name: 'Design Studio' },
  { id: 'studio-labs', name: 'Studio Labs' },
];

export type Repository = Omit<GithubRepository, 'projects'>;
export type Item = Omit<GithubItem, 'tasks'>;

/** Every account holds the same. */
const REPOSITORIES: Record<string, Partial<Repository>> = {
  'lighting-scenes': {},
  'room-planner': {},
  website: { private: false },
  'catalogue-2019': { archived: true },
  'supplier-feed': { available: false },
};

const PULL = { kind: 'pull_request' } as const;

/** By repository, the last changed first. */
const ITEMS: Record<string, [number: number, title: string, more?: Partial<Item>][]> = {
  'lighting-scenes': [
    [
      18,
      'Evening scene for the lobby',
      { ...PULL, state: 'merged', reviewState: 'approved', assignees: ['ykarim'] },
    ],
    [
      21,
      'Dim the lounge by daylight',
      { ...PULL, reviewState: 'changes_requested', assignees: ['smitchell'] },
    ],
    [
      20,
      'Desk spots flicker below 10 percent',
      { labels: ['bug', 'on site'], assignees: ['ykarim'] },
    ],
    [22, 'Night mode for the corridor', { ...PULL, draft: true }],
    [15, 'Name the circuits as on the plan', { state: 'closed' }],
  ],
  'room-planner': [
    [7, 'Export furniture lists', { ...PULL, reviewState: 'review_required' }],
    [5, 'دعم الأسماء العربية في المخططات', { labels: ['enhancement'] }],
  ],
  website: [[31, 'Add the showroom’s opening hours', { labels: ['content'] }]],
};

export function repositoriesAt({ accountLabel }: Connection): Repository[] {
  return Object.entries(REPOSITORIES).map(([id, marks]) => ({
    id,
    fullName: `${accountLabel}/${id}`,
    htmlUrl: `https://code.example/${accountLabel}/${id}`,
    private: true,
    archived: false,
    available: true,
    ...marks,
  }));
}

export function itemsAt(connection: Connection): Item[] {
  return repositoriesAt(connection).flatMap(({ id, fullName, htmlUrl }) =>
    (ITEMS[id] ?? []).map(
      ([number, title, more], place): Item => ({
        id: `${id}-${number}`,
        repositoryId: id,
        repository: fullName,
        number,
        title,
        kind: 'issue',
        state: 'open',
        draft: false,
        reviewState: null,
        assignees: [],
        labels: [],
        updatedAt: new Date(
          Date.parse(connection.connectedAt) - (place * 17 + 2) * HOUR_MS,
        ).toISOString(),
        htmlUrl: `${htmlUrl}/${number}`,
        ...more,
      }),
    ),
  );
}
