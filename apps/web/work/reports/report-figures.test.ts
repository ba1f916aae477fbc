/*
 * Checks the CSV text of a report line by line, the on-time rate, and the rule that marks a
 * project as at risk. One report literal feeds the first two tests, while the cases of the third
 * are built from a calm project with a few fields replaced.
 */
import { expect, test } from 'vitest';
import type { WorkReport } from '#contracts/work/work.ts';
import { type Delivery, isAtRisk, onTimeRate, workReportCsv } from './report-figures.ts';

const calm = { total: 3, completed: 2, in_progress: 0, blocked: 0, overdue: 0 };
/**
 * The spread replaces whole fields, so a case that changes one count has to spread `calm` into its
 * `tasks` to keep the others.
 */
const project = (fields: Partial<Delivery>): Delivery => ({
  id: 'p',
  name: 'Plain',
  tasks: calm,
  progress: null,
  due_on: null,
  last_update: null,
  ...fields,
});

const report: WorkReport = {
  from: '2024-04-08',
  to: '2024-05-08',
  tasks: {
    completed_in_range: 8,
    created_in_range: 1200,
    overdue: 2,
    blocked: 1,
    completed_on_time: 7,
  },
  trend: [],
  byStatus: {},
  projects: { active: 2, completed: 0 },
  delivery: [
    project({ name: 'Alpha "X", phase 2', progress: 0.666, due_on: '2024-06-01' }),
    project({ name: '=HYPERLINK(A1)' }),
  ],
};

test('the export quotes every cell, and no name runs as a formula', () => {
  expect(workReportCsv(report, 'en').split('\n')).toEqual([
    '\uFEFF"Period","2024-04-08","2024-05-08"',
    '"Tasks completed","8"',
    '"Created in the period","1200"',
    '"Overdue","2"',
    '"Blocked","1"',
    '',
    '"Project","Tasks","Completed","Blocked","Overdue","Progress","Due"',
    '"Alpha ""X"", phase 2","3","2","0","0","67%","2024-06-01"',
    `"'=HYPERLINK(A1)","3","2","0","0","",""`,
  ]);
});

test('without a completion there is no rate', () => {
  const idle = {
    ...report,
    tasks: { ...report.tasks, completed_in_range: 0, completed_on_time: 0 },
  };
  // 7 on time out of 8 completed gives 0.875. With 0 completed the answer has to be null, as 0 / 0
  // would give NaN.
  expect([onTimeRate(report), onTimeRate(idle)]).toEqual([0.875, null]);
});

test.each<[Partial<Delivery>, boolean]>([
  [{}, false],
  [{ tasks: { ...calm, overdue: 1 } }, true],
  [{ tasks: { ...calm, blocked: 1 } }, true],
  [{ last_update: { health: 'on_track', at: '', author: null } }, false],
  [{ last_update: { health: 'at_risk', at: '', author: null } }, true],
])('a project with %j is at risk: %s', (fields, atRisk) => {
  expect(isAtRisk(project(fields))).toBe(atRisk);
});
