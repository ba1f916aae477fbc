/*
 * Walks the pages of the sample company twice over, against a service that leaves out whatever it
 * may and against one that sends null instead. Each setup has its own service address and test
 * function, which must not be mixed.
 */
import { LISTED_PAGES, Tour, WHOLE_TOUR_MS } from '#tests/support/tour/tour.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const bare = prepareVisits({ strictness: 'bare' });
const nulls = prepareVisits({ strictness: 'nulls' });

bare.test.for([
  { as: 'owner', atLeast: LISTED_PAGES },
  { as: 'restricted', atLeast: 5 },
] as const)(
  'every page stands for its $as without anything that a service may leave out',
  { timeout: WHOLE_TOUR_MS },
  async ({ as, atLeast }, { newVisitor, expect }) => {
    const tour = new Tour(await newVisitor({ as }), bare.url('/app/sample'));
    // The walk returns what it found wrong, so an empty list is a pass.
    expect(await tour.walk(atLeast)).toEqual([]);
  },
);

nulls.test(
  'every page stands for its owner with null for whatever is optional',
  {
    timeout: WHOLE_TOUR_MS,
  },
  async ({ newVisitor, expect }) => {
    const tour = new Tour(await newVisitor({ as: 'owner' }), nulls.url('/app/sample'));
    expect(await tour.walk(LISTED_PAGES)).toEqual([]);
  },
);
