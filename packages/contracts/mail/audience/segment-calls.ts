/*
 * Checks the rule trees that define segments and lists the calls that preview, save and read them.
 * A tree passes two checks: its shape, to a fixed depth, and then whether each rule has the value
 * its operator needs. Preview and saving share that definition, so what can be previewed can also
 * be saved.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { Versioned } from '#contracts/fields.ts';
import {
  MAX_GROUP_DEPTH,
  MAX_RULES_IN_GROUP,
  SEGMENT_LENGTHS,
} from '#contracts/mail/mail-limits.ts';
import type { MailList } from '#contracts/mail/mail-list.ts';
import { PageQuery } from '#contracts/mail/page-query.ts';
import { visibleName } from '#contracts/names.ts';
import type { Contact } from './contacts.ts';
import {
  isRuleGroupComplete,
  SEGMENT_OPERATORS,
  type Segment,
  type SegmentDefinition,
  type SegmentFields,
  type SegmentPreview,
} from './segments.ts';

/**
 * `value` is optional here because some operators need none. Where one is needed, the later check
 * refuses a missing, null or empty value, while 0 and false count as values.
 */
const Rule = z.object({
  field: z.string().min(1).max(80),
  operator: z.enum(SEGMENT_OPERATORS),
  value: z
    .union([z.string().max(SEGMENT_LENGTHS.value), z.number(), z.boolean(), z.null()])
    .optional(),
});

/** As deep as the editor nests groups, so that no input can make the check itself run away. */
function groupWith(levels: number): z.ZodType<SegmentDefinition> {
  // Each level builds the schema of the one below, and at 0 only rules fit, which ends the
  // recursion. With `levels` 2, a group may hold groups that hold groups, and the innermost hold
  // rules alone.
  const item = levels > 0 ? z.union([groupWith(levels - 1), Rule]) : Rule;
  return z.object({ op: z.enum(['and', 'or']), rules: z.array(item).max(MAX_RULES_IN_GROUP) });
}

/** Any tree of rules that the editor can make, each rule with its value. */
export const CompleteDefinition = groupWith(MAX_GROUP_DEPTH).refine(
  isRuleGroupComplete,
  'A rule lacks its value',
);

const SegmentBody = z.object({
  name: visibleName({ max: SEGMENT_LENGTHS.name }),
  description: z.string().trim().max(SEGMENT_LENGTHS.description),
  definition: CompleteDefinition,
});

export const SEGMENT_CALLS = {
  'GET mail/segments': takes(PageQuery.extend({ q: z.string().trim().max(200).default('') })).gives<
    MailList<Segment>
  >(),
  'GET mail/segments/fields': gives<SegmentFields>(),
  'POST mail/segments/preview': takes(
    z.object({ definition: CompleteDefinition }),
  ).gives<SegmentPreview>(),
  'POST mail/segments': takes(SegmentBody).gives<Segment>(),
  'PUT mail/segments/:id': takes(SegmentBody.extend(Versioned.shape)).gives<Unread>(),
  'POST mail/segments/:id/archive': takes(Versioned).gives<Unread>(),
  'GET mail/segments/:id/contacts': takes(PageQuery).gives<MailList<Contact>>(),
};

export type SegmentCalls = typeof SEGMENT_CALLS;
