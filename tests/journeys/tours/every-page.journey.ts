/*
 * Walks every listed page as different visitors, in two languages and themes, and once more in a
 * company without sample data.
 */
import { signUpTigris } from '#tests/support/areas/welcome.ts';
import { LISTED_PAGES, Tour, WHOLE_TOUR_MS } from '#tests/support/tour/tour.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, test } = prepareVisits();

test.for([
  { as: 'owner', language: 'en', theme: 'light', atLeast: LISTED_PAGES },
  { as: 'owner', language: 'ar', theme: 'dark', atLeast: LISTED_PAGES },
  { as: 'restricted', language: 'en', theme: 'dark', atLeast: 5 },
] as const)(
  'every page of the sample company stands for its $as, in $language',
  { timeout: WHOLE_TOUR_MS },
  async ({ atLeast, ...visitor }, { newVisitor, expect }) => {
    // `atLeast` guards against an empty success: a walk that reached too few pages would otherwise
    // find no faults either. The other values describe the visitor.
    const tour = new Tour(await newVisitor(visitor), url('/app/sample'));
    expect(await tour.walk(atLeast)).toEqual([]);
  },
);

test('every page stands in a company that has just signed up', { timeout: WHOLE_TOUR_MS }, async ({
  newVisitor,
  expect,
}) => {
  const page = await newVisitor();
  await signUpTigris(page, url);

  expect(await new Tour(page, url('/app/tigris')).walk(LISTED_PAGES)).toEqual([]);
});
