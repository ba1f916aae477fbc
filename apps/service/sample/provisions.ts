import type { Area } from '#service/frame/area.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { SAMPLE_COMPANY_ID } from './ids.ts';

/** The data file holds records that this version cannot go on with. */
export class OutdatedData extends Error {}

/** What a company has got from an area. */
interface Provision {
  /** The area's name. */
  id: string;
  edition: number;
  done: Step[];
}

type Step = 'setUpCompany' | 'addSample';

const provisionsOf = companyCollection<Provision>('provisions');

/** Before any area runs: it may read another's records, and would trip over their older form. */
export function checkEditions(company: CompanyContext): void {
  for (const { name, edition = 1, readsFrom = edition } of company.areas) {
    const stored = provisionsOf(company).find(name)?.edition ?? edition;
    if (stored < readsFrom || stored > edition) {
      throw new OutdatedData(`the area "${name}" has changed`);
    }
  }
}

/** Gives a company, new or old, what it has not yet got from each area. */
export function provideCompany(company: CompanyContext): void {
  for (const area of company.areas) provideArea(company, area);
}

function provideArea(company: CompanyContext, area: Area): void {
  const { name, edition = 1 } = area;
  const provision = provisionsOf(company).find(name) ?? { id: name, edition, done: [] };
  const isSample = company.organizationId === SAMPLE_COMPANY_ID;
  const steps: Step[] = isSample ? ['setUpCompany', 'addSample'] : ['setUpCompany'];
  const due = steps.filter((step) => area[step] && !provision.done.includes(step));
  if (provision.edition < edition) area.upgrade?.(company);
  for (const step of due) area[step]?.(company);
  provisionsOf(company).save({ ...provision, edition, done: [...provision.done, ...due] });
}
