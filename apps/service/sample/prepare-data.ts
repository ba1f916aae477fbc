/*
 * Fills or upgrades the data at service start by running the sample company, the edition checks
 * and the areas' steps inside one store transaction. When existing data proves outdated or refuses
 * a step, its records, its bytes and a copy of the data key go to a new folder beside the data
 * file, and the same run is repeated. Other failures are passed on to the caller.
 */
import { mkdtempSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { companiesIn } from '#service/directory/companies.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { SAMPLE_COMPANY_ID } from './ids.ts';
import { checkEditions, OutdatedData, provideCompany } from './provisions.ts';
import { provideSampleCompany } from './sample-company.ts';

/** Brings a data file up to date. One that cannot be is set aside whole, and a new one begun. */
export async function prepareData(
  context: ServiceContext,
  { dataFile, samplePassword }: { dataFile: string; samplePassword: string },
): Promise<void> {
  // Without a company there is no earlier data to keep, so a failure is then thrown on instead of
  // setting anything aside.
  const isNew = companiesIn(context).count() === 0;
  const provide = () => context.store.transaction(() => provideAll(context, samplePassword));
  try {
    await provide();
  } catch (failure) {
    // A later sample is refused when it builds on a record that somebody has changed or deleted.
    if (isNew || !(failure instanceof OutdatedData || failure instanceof Refusal)) throw failure;
    const reason = failure instanceof Refusal ? 'a new sample does not fit it' : failure.message;
    const folder = setAside(context, dataFile);
    console.warn(
      `Your earlier data cannot be used by this version: ${reason}.\n` +
        `All of it is kept in ${folder}, which the earlier version opens as VELKARI_DATA.\n` +
        'The sample company starts afresh.\n',
    );
    // This second run is not caught: if it fails too, the start fails.
    await provide();
  }
}

function provideAll(context: ServiceContext, samplePassword: string): void {
  // Has to come first, so that in a new file the sample company is among those listed below.
  provideSampleCompany(context, samplePassword);
  const contextOf = (organizationId: string) => ({ ...context, organizationId });
  const companies = companiesIn(context)
    .all()
    .map(({ id }) => contextOf(id));
  // All companies are checked before the first is provided, so no step runs on data that is about
  // to be set aside.
  for (const company of companies) checkEditions(company);
  for (const company of companies) provideCompany(company);
  for (const area of context.areas) area.atSampleStart?.(contextOf(SAMPLE_COMPANY_ID));
}

function setAside({ store, bytes, dataKey, clock }: ServiceContext, dataFile: string): string {
  const day = timestamp(clock).slice(0, 10);
  // The random ending from `mkdtempSync` keeps two folders of the same day apart.
  const folder = mkdtempSync(join(dirname(dataFile), `earlier-${day}-`));
  store.moveRecordsTo(join(folder, basename(dataFile)));
  bytes.moveAllTo(folder);
  // Copied rather than moved, since the running service goes on with the same `dataKey`.
  dataKey.copyTo(folder);
  return folder;
}
