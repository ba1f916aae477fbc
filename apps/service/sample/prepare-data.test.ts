/*
 * Starts the service several times over one temporary data directory, with small areas made up for
 * each test, and reads the notes collection to see which area steps ran. Notes serve as a log: a
 * step built with `adds` saves one under a given id, and `all` lists them in the order of first
 * saving, so the expected arrays also prove the order of the steps. A service is disposed of
 * before another opens the same directory.
 */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { companiesIn } from '#service/directory/companies.ts';
import type { Area } from '#service/frame/area.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { startServiceIn, temporaryDirectory } from '#service/testing/data-directory.ts';
import { provideCompany } from './provisions.ts';

const notesOf = companyCollection<{ id: string }>('notes');
const adds = (id: string) => (company: CompanyContext) => void notesOf(company).save({ id });
const notesIn = (company: CompanyContext) =>
  notesOf(company)
    .all()
    .map(({ id }) => id);

test('an area’s upgrade, later set-up and sample reach an older file, once', async () => {
  const directory = temporaryDirectory();
  const first = await startServiceIn(directory, { name: 'notes' });
  const sample = companiesIn(first).get(first.organizationId);
  companiesIn(first).save({ ...sample, id: 'other', slug: 'other' });
  // The area has no steps at this point, so its provision is stored with edition 1 and an empty
  // `done` list for this company.
  provideCompany({ ...first, organizationId: 'other' });
  adds('own')(first);
  await first.dispose();

  const steps = {
    upgrade: adds('upgrade'),
    setUpCompany: adds('set-up'),
    addSample: adds('sample'),
  };
  // With `readsFrom` 1 the stored edition 1 is accepted and upgraded; left out, it would default
  // to 3 and the file would be set aside.
  const later = { name: 'notes', edition: 3, readsFrom: 1, ...steps };
  const second = await startServiceIn(directory, later);
  expect(notesIn(second)).toEqual(['own', 'upgrade', 'set-up', 'sample']);
  // This company is not the sample, so it gets no `addSample`, and 'own' was saved in the other
  // one only.
  expect(notesIn({ ...second, organizationId: 'other' })).toEqual(['upgrade', 'set-up']);
  // Removed notes would come back if their steps ran again at the next start; the stored edition 3
  // and `done` list prevent it.
  for (const id of ['upgrade', 'sample']) notesOf(second).remove(id);
  await second.dispose();

  expect(notesIn(await startServiceIn(directory, later))).toEqual(['own', 'set-up']);
});

test('what belongs to every start comes after the sample', async () => {
  const area = { name: 'notes', addSample: adds('sample'), atSampleStart: adds('start') };
  expect(notesIn(await startServiceIn(temporaryDirectory(), area))).toEqual(['sample', 'start']);
});

const earlier: Area = { name: 'notes', addSample: adds('sample') };

/**
 * Throws a plain TypeError, which `prepareData` passes on, so its case passes only if the edition
 * check stops the old file before this step runs.
 */
function stumbleOverOldRecord(company: CompanyContext): void {
  if (notesOf(company).find('own')) throw new TypeError('It lacks a field.');
}

test.each<{ change: string; areas: Area[] }>([
  { change: 'a new edition', areas: [{ ...earlier, edition: 2 }] },
  {
    change: 'a new edition whose older records would trip another area',
    areas: [
      { name: 'more', addSample: stumbleOverOldRecord, atSampleStart: stumbleOverOldRecord },
      { ...earlier, edition: 2 },
    ],
  },
  {
    change: 'a sample that needs a deleted record',
    areas: [earlier, { name: 'more', addSample: (company) => void notesOf(company).get('sample') }],
  },
])('$change sets the older data aside whole, and says where', async ({ areas }) => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  onTestFinished(() => warn.mockRestore());
  const directory = temporaryDirectory();
  const first = await startServiceIn(directory, earlier);
  // `addSample` is already noted as done and will not restore this record, so in the third case
  // `get('sample')` finds nothing.
  notesOf(first).remove('sample');
  adds('own')(first);
  const file = first.bytes.keep(Buffer.from('a contract'));
  await first.dispose();

  expect(notesIn(await startServiceIn(directory, ...areas))).toEqual(['sample']);
  const kept = join(
    directory,
    readdirSync(directory).find((name) => name.startsWith('earlier')) ?? '',
  );
  expect(warn.mock.calls).toEqual([[expect.stringContaining(kept)]]);
  // Opening the folder with the earlier area shows that records and bytes moved together and can
  // still be read.
  const reopened = await startServiceIn(kept, earlier);
  expect([notesIn(reopened), String(reopened.bytes.read(file))]).toEqual([['own'], 'a contract']);
});
