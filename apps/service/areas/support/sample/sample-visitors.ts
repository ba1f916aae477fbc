/*
 * Gives the sample website visitors who seem to move about. addSampleVisitors plays one finished
 * visit and three open ones in the past. From then on keepStrolling schedules a job for the next
 * step, in which one visitor opens a page, leaves or comes back. The job does not plan its
 * successor, so movement stops when nobody calls keepStrolling. Visitors are found again by their
 * handle, and their progress is read from the stored visit, not kept in memory.
 */
import { findIdentity } from '#service/areas/support/customer/customer-messages.ts';
import {
  visitorArrives,
  visitorLeaves,
  visitorOpensPage,
} from '#service/areas/support/customer/customer-visits.ts';
import { visitsOf } from '#service/areas/support/desk-records.ts';
import { widgetsOf } from '#service/areas/support/setup-records.ts';
import { DAY_MS, HOUR_MS, MINUTE_MS, SECOND_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { sampleActor } from '#service/sample/people.ts';
import { supportId } from './sample-setup.ts';

/**
 * With three visitors taking turns, each of them moves every 30 seconds.
 */
const STEP_MS = 10 * SECOND_MS;

/**
 * The order is the path each visitor follows: the number of pages already seen is the index of the
 * next.
 */
const PAGES = [
  ['', 'Cedar & Palm · Interiors'],
  ['projects', 'Our projects'],
  ['projects/marina-bay', 'Marina Bay Hotels: the lobby'],
  ['materials', 'Woods and fabrics'],
  ['prices', 'How we price'],
  ['contact', 'Visit the showroom'],
].map(([path, title = '']) => ({ url: `https://www.sample.example/${path}`, title }));

const STROLLERS = [
  {
    from: { handle: 'browser-reem', displayName: 'Reem Al Falasi' },
    country: 'AE',
    language: 'ar-AE',
    device: 'mobile',
    ip: '203.0.113.24',
    referrer: 'https://search.example/',
  },
  {
    from: { handle: 'browser-riyadh' },
    country: 'SA',
    language: 'ar-SA',
    device: 'desktop',
    ip: '198.51.100.71',
    referrer: null,
  },
  {
    from: { handle: 'browser-london' },
    country: 'GB',
    language: 'en-GB',
    device: 'tablet',
    ip: '192.0.2.158',
    referrer: 'https://design-weekly.example/gulf',
  },
] as const;

type Stroller = (typeof STROLLERS)[number];

const widgetId = () => supportId('widget website');

export function addSampleVisitors(company: CompanyContext): void {
  // An earlier visit that has ended, so the first visitor is a returning one. It comes before the
  // open visits to keep the order of time.
  browse(company, STROLLERS[0], { minutesAgo: 3 * 1440, pages: 3, leaves: true });
  STROLLERS.forEach((stroller, index) => {
    // The three arrive 7, 5 and 3 minutes ago and have seen 4, 3 and 2 pages, so they stand at
    // different points of the path.
    browse(company, stroller, { minutesAgo: 7 - 2 * index, pages: 4 - index, leaves: false });
  });
}

/** One of them moves on. Who has seen every page leaves, and returns at their next turn. */
export const strolling = defineJob({
  name: 'support/sample-stroll',
  run(company, { turn }: { turn: number }) {
    const stroller = STROLLERS[turn % STROLLERS.length] ?? STROLLERS[0];
    const identityId = findIdentity(company, 'web', stroller.from.handle)?.id ?? '';
    // Only a visit that has not ended counts; without one the visitor arrives anew on the first
    // page.
    const [visit] = visitsOf(company).where({ identityId, endedAt: null });
    if (!visit) return browse(company, stroller, { minutesAgo: 0, pages: 1, leaves: false });
    const isStale = company.clock.now() - Date.parse(visit.startedAt) > HOUR_MS;
    // After two pages the next is PAGES[2]; after all six there is none and the visitor leaves. A
    // visit begun more than an hour ago also ends, so one left over from a pause is not carried
    // on.
    const next = isStale ? undefined : PAGES[visit.pages.length];
    if (next) visitorOpensPage(company, visit.id, next);
    else visitorLeaves(company, visit.id);
  },
});

/** The sample's visitors move only while somebody watches them. */
export function keepStrolling(company: CompanyContext): void {
  if (!widgetsOf(company).find(widgetId())) return;
  // The next full step, strictly after now: at 25,000 ms the turn is 3, due at 30,000 ms. Calls
  // within one step get the same turn and the same key, so they name one job and not several.
  const turn = Math.floor(company.clock.now() / STEP_MS) + 1;
  const at = new Date(turn * STEP_MS).toISOString();
  strolling.schedule(company, { turn }, { at, key: String(turn) });
}

/** A page a minute. */
function browse(
  company: CompanyContext,
  stroller: Stroller,
  { minutesAgo, pages, leaves }: { minutesAgo: number; pages: number; leaves: boolean },
): void {
  // Minutes after the arrival, turned into the days that sampleActor expects.
  const after = (minutes: number) =>
    sampleActor(company, 'support', { daysAgo: ((minutesAgo - minutes) * MINUTE_MS) / DAY_MS });
  const [page, ...later] = PAGES.slice(0, pages);
  const visit = page && visitorArrives(after(0), { ...stroller, widgetId: widgetId(), page });
  if (!visit) return;
  for (const [index, next] of later.entries()) visitorOpensPage(after(index + 1), visit.id, next);
  // One minute after the last page. With three pages, opened at minutes 0, 1 and 2, the visitor
  // leaves at minute 3.
  if (leaves) visitorLeaves(after(pages), visit.id);
}
