/*
 * Fills a company with sample segments, whose rules cover a plain condition, a span of days,
 * attributes and a nested group. `addSampleSegments` adds to each entry what a stored segment
 * needs besides its text and rules, passes it through `counted` and saves the result. The contacts
 * should be in place before it runs, so that there is somebody to count.
 */
import type { SegmentDefinition } from '#contracts/mail/audience/segments.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { counted, segmentsOf } from './segments.ts';

interface SampleSegment {
  name: string;
  description: string;
  /**
   * Age at setup, turned into `createdAt` and not stored itself.
   */
  daysAgo: number;
  definition: SegmentDefinition;
}

/** The oldest first, as they would have been made. */
const SEGMENTS: readonly SampleSegment[] = [
  {
    name: 'Quiet for three months',
    description: 'Nothing opened or clicked lately: a chance to win them back.',
    daysAgo: 150,
    definition: {
      op: 'and',
      rules: [
        { field: 'status', operator: 'equals', value: 'subscribed' },
        { field: 'last_activity_at', operator: 'not_within_days', value: 90 },
      ],
    },
  },
  {
    name: 'القرّاء النشطون بالعربية',
    description: 'تفاعلوا مع رسائلنا خلال آخر ستين يومًا.',
    daysAgo: 60,
    definition: {
      op: 'and',
      rules: [
        { field: 'locale', operator: 'equals', value: 'ar' },
        { field: 'last_activity_at', operator: 'within_days', value: 60 },
      ],
    },
  },
  {
    name: 'Likely to visit the showroom',
    description: '',
    daysAgo: 12,
    definition: {
      op: 'and',
      rules: [
        { field: 'attr:showroom_visits', operator: 'greater', value: 2 },
        {
          op: 'or',
          rules: [
            { field: 'tags', operator: 'has_tag', value: 'Furniture' },
            { field: 'attr:trade_account', operator: 'is_true' },
          ],
        },
      ],
    },
  },
];

export function addSampleSegments(company: CompanyContext): void {
  for (const { daysAgo, ...segment } of SEGMENTS) {
    // The id is made from the name, so two samples must not share one, and renaming a sample gives
    // it another id.
    const made = {
      id: sampleId(`mail segment ${segment.name}`),
      createdAt: timestamp(company.clock, -daysAgo * DAY_MS),
      cachedCount: null,
      cachedAt: null,
      version: 1,
      archived: false,
    };
    // `counted` gets the whole record, definition included, and what it returns is saved, not the
    // blank count from above.
    segmentsOf(company).save(counted(company, { ...made, ...segment }));
  }
}
