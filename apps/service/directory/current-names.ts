import type { AreaHost } from '#service/frame/area.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { Collection, Identified } from '#service/store/collection.ts';
import { companiesIn } from './companies.ts';

type RecordsOf = (company: CompanyContext) => Collection<Identified>;

/**
 * For records that name members and AI Employees beside their ids, and that people go on working
 * with: they say the name that somebody has now. What tells of a day, as logs and agreements do,
 * keeps that day's.
 */
export function keepNamesCurrent(host: AreaHost, ...collections: RecordsOf[]): void {
  host.events.on('renamed', ({ id, name }) => {
    host.clock.after(0, () => {
      for (const { id: organizationId } of companiesIn(host).all())
        for (const recordsOf of collections)
          rename(recordsOf({ ...host, organizationId }), id, name);
    });
  });
}

function rename(records: Collection<Identified>, renamedId: string, name: string): void {
  const isThem = (value: unknown) => {
    const { id, userId, agentId, name } = Object(value);
    return typeof name === 'string' && [id, userId, agentId].includes(renamedId);
  };
  for (const record of records.all()) {
    const before = JSON.stringify(record);
    if (!before.includes(renamedId)) continue;
    const after = JSON.stringify(record, (_, value) =>
      isThem(value) ? { ...value, name } : value,
    );
    if (after !== before) records.save(JSON.parse(after));
  }
}
