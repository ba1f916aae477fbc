/*
 * Checks which contacts a segment definition finds. Three people are run through the test that
 * `testOf` builds from a definition and a fixed set of facts, and the ids that remain are compared
 * in the order of `PEOPLE`. The fields come from the real `audienceFields`, so reading values and
 * turning times into days is covered too. Because `today` is fixed, the cases about days do not
 * depend on the clock.
 */
import { expect, test } from 'vitest';
import type { Contact, ContactAttribute } from '#contracts/mail/audience/contacts.ts';
import type { SegmentDefinition, SegmentRule } from '#contracts/mail/audience/segments.ts';
import { audienceFields } from './segment-fields.ts';
import { testOf } from './segment-matching.ts';

const ATTRIBUTES: ContactAttribute[] = [
  { id: '1', key: 'seats', name: 'Seats', type: 'number' },
  { id: '2', key: 'partner', name: 'Partner', type: 'boolean' },
  { id: '3', key: 'renewal', name: 'Renewal', type: 'date' },
];

/**
 * The ids in these sets must be those of `PEOPLE`. No zone is given for the fields, so days are
 * those of UTC.
 */
const FACTS = {
  fields: audienceFields(ATTRIBUTES),
  hasList: (list: string) => list === 'news',
  today: '2026-06-15',
  members: (list: string) => new Set(list === 'news' ? ['amal'] : []),
  // Both opened the campaign and only ben clicked, so "opened but not clicked" leaves amal.
  openers: (campaign: string) => new Set(campaign === 'spring' ? ['amal', 'ben'] : []),
  clickers: (campaign: string) => new Set(campaign === 'spring' ? ['ben'] : []),
};

/**
 * `known` is spread last, so it replaces any default. Unless a case says otherwise, the person is
 * subscribed, was created on 1 June and has never been active.
 */
function contact(id: string, known: Partial<Contact>): Contact {
  const at = '2026-06-01T08:00:00.000Z';
  const blank = { firstName: '', lastName: '', company: '', tags: [], attributes: {}, version: 1 };
  const origin = { source: 'manual', consent: { status: '', source: '', at: '', reference: '' } };
  const times = { createdAt: at, updatedAt: at, lastActivityAt: '' };
  const email = `${id}@example.com`;
  return { id, email, status: 'subscribed', ...blank, ...origin, ...times, ...known };
}

/**
 * They differ where the cases need it: ben has 3 seats, just not greater than 3, and his `partner`
 * is false, while gone has no attributes and so counts as unknown.
 */
const PEOPLE = [
  contact('amal', {
    company: 'Noor Trading',
    tags: ['VIP'],
    locale: 'ar',
    lastActivityAt: '2026-06-09T20:00:00.000Z',
    attributes: { seats: 12, partner: true, renewal: '2026-07-01' },
  }),
  contact('ben', { company: 'Beck', attributes: { seats: 3, partner: false } }),
  contact('gone', { status: 'unsubscribed', createdAt: '2026-05-01T08:00:00.000Z' }),
];

const rule = (field: string, operator: SegmentRule['operator'], value?: SegmentRule['value']) => ({
  field,
  operator,
  value,
});
/**
 * With no arguments this is a group without rules, which the first cases rely on.
 */
const all = (...rules: SegmentDefinition['rules']): SegmentDefinition => ({ op: 'and', rules });
const any = (...rules: SegmentDefinition['rules']): SegmentDefinition => ({ op: 'or', rules });

// Amal was last active on 9 June, 6 days before `today`: within 6 days, but not within 5. Her
// renewal on 1 July lies 16 days ahead, so it is not within the last 30. In the case with a nested
// group, the empty `all()` must be ignored; if it held for everybody, amal would be found too.
// Gone is left out by the definitions without rules, which stand for subscribed people, yet other
// rules do find that contact.
test.each([
  { of: 'no rules', definition: all(), found: ['amal', 'ben'] },
  { of: 'empty groups only', definition: any(all(), any()), found: ['amal', 'ben'] },
  { of: 'text in any case', definition: all(rule('company', 'contains', 'NOOR')), found: ['amal'] },
  {
    of: 'what a text is not, the unknown included',
    definition: all(rule('company', 'not_equals', 'beck')),
    found: ['amal', 'gone'],
  },
  { of: 'a number', definition: all(rule('attr:seats', 'greater', 3)), found: ['amal'] },
  {
    of: 'no, which is not unknown',
    definition: all(rule('attr:partner', 'is_false')),
    found: ['ben'],
  },
  { of: 'a missing value', definition: all(rule('attr:seats', 'not_exists')), found: ['gone'] },
  { of: 'a tag', definition: all(rule('tags', 'has_tag', 'vip')), found: ['amal'] },
  { of: 'a list', definition: all(rule('lists', 'not_in_list', 'news')), found: ['ben', 'gone'] },
  {
    of: 'opened but not clicked',
    definition: all(
      rule('campaigns', 'opened_campaign', 'spring'),
      rule('campaigns', 'not_clicked_campaign', 'spring'),
    ),
    found: ['amal'],
  },
  {
    of: 'a day',
    definition: all(rule('created_at', 'equals', '2026-06-01')),
    found: ['amal', 'ben'],
  },
  {
    of: 'before a day',
    definition: all(rule('created_at', 'before', '2026-06-01')),
    found: ['gone'],
  },
  {
    of: 'recent activity, up to the last day',
    definition: all(rule('last_activity_at', 'within_days', 6)),
    found: ['amal'],
  },
  {
    of: 'no recent activity, or none ever',
    definition: all(rule('last_activity_at', 'not_within_days', 5)),
    found: ['amal', 'ben', 'gone'],
  },
  {
    of: 'a day ahead, which is not among the last days',
    definition: all(rule('attr:renewal', 'within_days', 30)),
    found: [],
  },
  {
    of: 'any of two, one of them a group',
    definition: any(
      rule('status', 'equals', 'unsubscribed'),
      all(rule('attr:seats', 'less', 5), rule('tags', 'not_exists')),
      all(),
    ),
    found: ['ben', 'gone'],
  },
  {
    of: 'a deleted attribute, even by what it is not',
    definition: all(rule('attr:shoe_size', 'not_equals', '40')),
    found: [],
  },
])('$of finds $found', ({ definition, found }) => {
  const matches = testOf(definition, FACTS);
  expect(PEOPLE.filter(matches).map(({ id }) => id)).toEqual(found);
});
