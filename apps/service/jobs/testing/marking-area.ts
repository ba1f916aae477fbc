/*
 * Gives tests an area with one job whose runs can be read back as marks in the store. A callback
 * is told of each stage and can delay, fail or kill the job there.
 */
import { randomUUID } from 'node:crypto';
import type { Area } from '#service/frame/area.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { companyCollection } from '#service/store/collection.ts';

const marksOf = companyCollection<{ id: string; text: string }>('marks');

export const marksIn = (company: CompanyContext) =>
  marksOf(company)
    .all()
    .map(({ text }) => text);

/** Its job leaves a mark for each run, and tells `pass` how far it has come. */
export function markingArea(
  pass: (moment: 'preparing' | 'writing', company: CompanyContext) => unknown = () => {},
) {
  const mark = (company: CompanyContext, text: string) =>
    marksOf(company).save({ id: randomUUID(), text });
  const job = defineJob({
    name: 'marks/mark',
    // Returning what `pass` gives lets a promise hold up the slow part.
    prepare: async (company, _text: string) => pass('preparing', company),
    run(company, text) {
      mark(company, text);
      // Called after the mark is saved but before the commit, so a throw here takes the mark back.
      pass('writing', company);
    },
    giveUp: (company, text) => mark(company, `gave up ${text}`),
  });
  const area: Area = { name: 'marks', jobs: [job] };
  return { area, job };
}
