import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { LISTED_PAGES, Tour, WHOLE_TOUR_MS } from '#tests/support/tour/tour.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const bare = prepareVisits({ strictness: 'bare' });
const nulls = prepareVisits({ strictness: 'nulls' });
/** A company may have no word for its address. */
const HOME_BY_ID = `/app/${SAMPLE_COMPANY_ID}`;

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
