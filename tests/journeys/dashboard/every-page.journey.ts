/*
 * Walks through the pages of a company and expects an empty list of faults, for different roles,
 * languages and themes. The same walk is repeated on services prepared to leave out optional
 * values or to send null for them, and in a company that has just signed up.
 */
import { ADMIN_SECTIONS } from '#core/administration/admin-sections.ts';
import { NAV_AREAS } from '#core/session/navigation-areas.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { signUpTigris } from '#tests/support/areas/welcome.ts';
import { Tour } from '#tests/support/tour/tour.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, test } = prepareVisits();
/**
 * Each preparation has its own `url` and `test`, and the two must be used together: a visitor from
 * `bare.test` belongs with `bare.url`.
 */
const bare = prepareVisits({ strictness: 'bare' });
const nulls = prepareVisits({ strictness: 'nulls' });
/** A company may have no word for its address. */
const HOME_BY_ID = `/app/${SAMPLE_COMPANY_ID}`;
const WHOLE_TOUR_MS = 30 * 60_000;
/**
 * Areas and administration pages are added up: 10 areas and sections of 3 and 4 pages would make
 * 17. The number grows with the lists by itself.
 */
const LISTED_PAGES = NAV_AREAS.length + ADMIN_SECTIONS.flatMap(({ pages }) => pages).length;

// Without a least number of pages, a tour that found hardly any links would report no faults and
// pass. The restricted person is offered fewer pages, hence the lower number.
test.for([
  { as: 'owner', language: 'en', theme: 'light', atLeast: LISTED_PAGES },
  { as: 'owner', language: 'ar', theme: 'dark', atLeast: LISTED_PAGES },
  { as: 'restricted', language: 'en', theme: 'dark', atLeast: 5 },
] as const)(
  'every page of the sample company stands for its $as, in $language',
  { timeout: WHOLE_TOUR_MS },
  async ({ atLeast, ...visitor }, { newVisitor, expect }) => {
    const tour = new Tour(await newVisitor(visitor), url('/app/sample'));
    expect(await tour.walk(atLeast)).toEqual([]);
  },
);

bare.test.for([
  { as: 'owner', atLeast: LISTED_PAGES },
  { as: 'restricted', atLeast: 5 },
] as const)(
  'every page stands for its $as without anything that a service may leave out',
  { timeout: WHOLE_TOUR_MS },
  async ({ as, atLeast }, { newVisitor, expect }) => {
    const tour = new Tour(await newVisitor({ as }), bare.url(HOME_BY_ID));
    expect(await tour.walk(atLeast)).toEqual([]);
  },
);

nulls.test(
  'every page stands for its owner with null for whatever is optional',
  {
    timeout: WHOLE_TOUR_MS,
  },
  async ({ newVisitor, expect }) => {
    const tour = new Tour(await newVisitor({ as: 'owner' }), nulls.url(HOME_BY_ID));
    expect(await tour.walk(LISTED_PAGES)).toEqual([]);
  },
);

test('every page stands in a company that has just signed up', { timeout: WHOLE_TOUR_MS }, async ({
  newVisitor,
  expect,
}) => {
  const page = await newVisitor();
  // The tour needs the company and the session that signing up leaves in this very page.
  await signUpTigris(page, url);

  expect(await new Tour(page, url('/app/tigris')).walk(LISTED_PAGES)).toEqual([]);
});
