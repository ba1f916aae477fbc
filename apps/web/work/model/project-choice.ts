/*
 * Feeds a project picker: searches by text and finds a single project by id.
 */
import type { Named } from '#contracts/work/work.ts';
import type { RecordSource } from '#core/resources/record-source.ts';
import { workApi } from './work-api.ts';

const OFFERED_AT_ONCE = 50;

/** The active ones, by name. */
export const PROJECTS: RecordSource<Named> = {
  async search(organizationId, q) {
    const filter = { status: 'active', sort: 'name', limit: OFFERED_AT_ONCE, q } as const;
    const { items } = await workApi(organizationId).projects(filter);
    // A full page counts as having more: 50 items do, 49 don't.
    return { items, hasMore: items.length === OFFERED_AT_ONCE };
  },
  find: (organizationId, id) => workApi(organizationId).project(id),
};
