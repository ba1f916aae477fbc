/*
 * These tests pin down how a draft and a pre-send result become journey steps, and how steps
 * become wizard rows. FULL is a complete draft and `checked` a result whose checks pass unless
 * named, so each case changes a single circumstance and looks at one step or row. `journeyOf`
 * joins the two with approval granted and no send instant.
 */
import { expect, test } from 'vitest';
import type { PreSendCheckKey, PreSendResult } from '#contracts/mail/campaigns/campaigns.ts';
import { defaultAbTest, toCampaignDraft } from '#rules/mail/campaign-draft-rules.ts';
import { campaignJourney, missingRows, rowForStep, rowState } from './readiness-rules.ts';

const BARE = { name: 'Spring', subject: 'Hello', preheader: '' };
const FULL = toCampaignDraft({
  ...BARE,
  senderId: 'sender',
  templateId: 'template',
  audience: { includeLists: ['list'] },
});

/**
 * The provider and suspension checks are in each result because the tenth step wants to find them
 * there, not merely not failing. The Set keeps a key single when a case names one of them as
 * failing: `checked('provider')` gives provider false and sending_suspended true.
 */
function checked(...failing: PreSendCheckKey[]): PreSendResult {
  const keys: PreSendCheckKey[] = ['provider', 'sending_suspended', ...failing];
  const checks = [...new Set(keys)].map((key) => ({ key, ok: !failing.includes(key) }));
  return { ok: failing.length === 0, checks };
}

/**
 * The default result stands in for undefined alone, so an explicit null gets through as "no answer
 * yet". With `instant` null, a scheduled draft lacks its time.
 */
function journeyOf(changes: Partial<typeof FULL>, result: PreSendResult | null = checked()) {
  const facts = { result, mayApprove: true, instant: null };
  return campaignJourney({ draft: { ...FULL, ...changes }, ...facts });
}

test('a draft takes what its record lacks from a new campaign', () => {
  expect(toCampaignDraft({ ...BARE, timezone: '', abTest: { variable: 'content' } })).toMatchObject(
    {
      timezone: 'UTC',
      sendTiming: 'now',
      kind: 'regular',
      abTest: { ...defaultAbTest(), variable: 'content' },
      audience: { includeLists: [], excludeSegments: [] },
    },
  );
});

/**
 * Only variant B is given, since that is the one the eighth step looks at.
 */
const twoVariants = (subject: string) => ({
  kind: 'ab_test' as const,
  abTest: { ...defaultAbTest(), variants: [{ key: 'b' as const, subject }] },
});

// Where a case fails two checks, it fixes which reason wins: content comes before unsubscribe, and
// provider before subject.
test.each([
  { step: 1, when: { name: '  ' }, reason: 'name' },
  { step: 2, when: { senderId: null }, reason: 'sender' },
  { step: 2, failing: ['domain_verified'], reason: 'senderUnverified' },
  {
    step: 3,
    when: { audience: { ...FULL.audience, includeLists: [], excludeLists: ['a'] } },
    reason: 'audience',
  },
  { step: 3, failing: ['recipients'], reason: 'noRecipients' },
  { step: 4, when: { templateId: null }, reason: 'design' },
  { step: 4, failing: ['unsubscribe', 'content'], reason: 'content' },
  { step: 4, failing: ['company_address'], reason: 'compliance' },
  { step: 8, when: twoVariants(''), reason: 'abVariant' },
  { step: 8, when: twoVariants(' ') },
  { step: 9, when: { sendTiming: 'scheduled' }, reason: 'timing' },
  { step: 9, when: { sendTiming: 'smart' } },
  { step: 10, failing: ['provider', 'subject'], reason: 'provider' },
  { step: 10, failing: ['sending_suspended'], reason: 'suspended' },
  { step: 10, failing: ['subject'], reason: 'checks' },
] as { step: number; when?: object; failing?: PreSendCheckKey[]; reason?: string }[])(
  'step $step with $when and failing $failing: $reason',
  ({ step, when = {}, failing = [], reason }) => {
    // A case without a reason expects a bare done step. Steps count from 1 and the journey from 0,
    // hence `step - 1` below.
    const expected = reason
      ? { state: 'missing', reason: `stepReason_${reason}` }
      : { state: 'done' };
    expect(journeyOf(when, checked(...failing))[step - 1]).toEqual(expected);
  },
);

// The recipients check fails here too, so this holds only while the zero selection is looked at
// first.
test('who chose a list without anybody in it is not told that people unsubscribed', () => {
  const none = { eligible: 0, duplicatesRemoved: 0, excluded: 0, unsubscribed: 0 };
  const audience = { ...none, selected: 0, suppressed: 0, invalid: 0 };
  const journey = journeyOf({}, { ...checked('recipients'), audience });
  expect(rowState('recipients', journey).reason).toBe('stepReason_nobodyYet');
});

test('without a result, what depends on the checks is pending, and nothing is missing', () => {
  const journey = journeyOf({}, null);
  expect(missingRows(journey)).toEqual([]);
  expect(rowState('recipients', journey).state).toBe('pending');
  expect(rowState('settings', journey).state).toBe('done');
});

// 10 lies past the table, and NaN and 1.5 match no index, so they lead to no row.
test('every step that can be edited leads to its row', () => {
  const steps = [0, 1, 2, 3, 4, 5, 6, 7, 9, 10, Number.NaN, 1.5];
  expect(steps.map(rowForStep)).toEqual([
    undefined,
    'settings',
    'sender',
    'recipients',
    'design',
    'subject',
    'subject',
    'settings',
    'settings',
    undefined,
    undefined,
    undefined,
  ]);
});
