/*
 * Checks the draft rules through their exported functions. A table of small changes to a valid
 * draft pins the issue each one raises, and a second test follows one draft through the hire and
 * update payloads.
 */
import { expect, test } from 'vitest';
import {
  type AiEmployeeDraft,
  type DraftIssues,
  hirePayload,
  newEmployeeDraft,
  updatePayload,
  validateEmployeeDraft,
} from './employee-draft-rules.ts';

/**
 * The name is filled because a new draft has none and would raise errNameRequired in every row.
 * Without hiring options, worldId and deskEntityId start empty, which the world rows rely on.
 */
const draft = (fields: Partial<AiEmployeeDraft>) => ({
  ...newEmployeeDraft(),
  name: 'Rami',
  ...fields,
});

test.each<[Partial<AiEmployeeDraft>, DraftIssues]>([
  [{ worldId: 'hq' }, {}],
  [{ name: ' ', languages: [] }, { identity: 'errNameRequired' }],
  [{ languages: [] }, { identity: 'errLanguageRequired' }],
  [{ scheduleMode: 'hours' }, { support: 'errHoursRequired' }],
  [{ scheduleMode: 'hours', channels: [] }, { support: 'errChannelRequired' }],
  [{ autonomy: 'autonomous_low_risk' }, { autonomy: 'errConsentRequired' }],
  [{ keywords: 'refund, a' }, { escalation: 'errKeywords' }],
  [{ worldEnabled: true }, { world: 'errWorldRequired' }],
  [{ worldEnabled: true, worldId: 'hq' }, { world: 'errPosition' }],
  [{ retentionDays: 366 }, { memory: 'errRetention' }],
])('%o has the issues %o', (fields, issues) => {
  // toEqual compares the whole object, so a row also fails when an additional area reports an
  // issue.
  expect(validateEmployeeDraft(draft(fields))).toEqual(issues);
});

test('what is blank or switched off is not sent, and an update keeps the VIP customers', () => {
  const typed = draft({
    title: ' ',
    purpose: ' ',
    keywords: 'refund,,، urgent',
    worldId: 'hq',
    delegationConsent: true,
  });
  const body = hirePayload(typed);
  expect(body).toMatchObject({
    title: 'AI Support Specialist',
    world: null,
    delegationConsent: false,
    escalation: { keywords: ['refund', 'urgent'] },
  });
  expect(body).not.toHaveProperty('purpose');
  const escalation = { ...body.escalation, vipCustomerIds: ['marina'] };
  expect(updatePayload(typed, { escalation, version: 4 })).toMatchObject({
    escalation,
    version: 4,
  });
});
