/*
 * Checks the set-up steps and the welcome rule against a company that has nothing yet. Each case
 * changes a small part of that empty overview and compares the states of the five steps, joined
 * into one string in their order.
 */
import { expect, test } from 'vitest';
import type { MailOverview } from '#contracts/mail/campaigns/overview.ts';
import { mailSetupSteps, setupComplete, welcomeOpen } from './home-rules.ts';

/**
 * Cases are spread over this at the top level, so a changed group replaces the whole group. That
 * is why the draft case repeats NEW.campaigns before it sets drafts.
 */
const NEW: MailOverview = {
  contacts: { total: 0, subscribed: 0, unsubscribed: 0, newLast30Days: 0 },
  campaigns: { drafts: 0, scheduled: 0, sending: 0, sentLast30Days: 0 },
  senders: { verified: 0, pending: 0 },
  domains: { verified: 0, pending: 0 },
  recent: [],
  usage: { sendingSuspended: false, suspendedReason: null },
  deliverability: {
    ...{ delivered: 0, bounced: 0, complaints: 0 },
    ...{ bounceRate: null, complaintRate: null },
  },
};
/**
 * Its status is "sent" while sentLast30Days stays 0, which stands for a campaign older than that
 * window.
 */
const SENT_LONG_AGO = {
  id: 'c',
  name: 'Spring',
  status: 'sent',
  sentAt: '',
  updatedAt: '',
} as const;

test.each([
  { when: 'nothing is there', overview: {}, states: 'todo todo todo locked locked' },
  {
    when: 'a sender waits for its mail',
    overview: { senders: { verified: 0, pending: 1 } },
    states: 'checking todo todo locked locked',
  },
  {
    when: 'there is a draft',
    overview: { campaigns: { ...NEW.campaigns, drafts: 1 } },
    states: 'todo todo done todo locked',
  },
  {
    when: 'a campaign went out 40 days ago',
    overview: { recent: [SENT_LONG_AGO] },
    states: 'todo todo done done done',
  },
])('when $when, the steps are $states', ({ overview, states }) => {
  const steps = mailSetupSteps({ ...NEW, ...overview });
  expect(steps.map(({ state }) => state).join(' ')).toBe(states);
  // No case has both a verified sender and contacts, so the set-up is unfinished even after a
  // campaign went out.
  expect(setupComplete({ ...NEW, ...overview })).toBe(false);
});

test('only an address that nobody asked about yet leads to adding a domain', () => {
  // The sender step comes first in the list, hence index 0.
  const target = (domains: MailOverview['domains']) =>
    mailSetupSteps({ ...NEW, domains })[0]?.target;
  expect(target({ verified: 0, pending: 0 })).toBe('domains?add=1');
  expect(target({ verified: 0, pending: 1 })).toBe('domains');
});

test('the welcome stays until both suggestions were followed, or it is dismissed', () => {
  // One of two suggestions followed, and not dismissed: the state from which either change closes
  // the welcome.
  const seen = { designSeen: true, sendingSeen: false, dismissedAt: null };
  expect(welcomeOpen({ onboarding: seen })).toBe(true);
  expect(welcomeOpen({ onboarding: { ...seen, sendingSeen: true } })).toBe(false);
  expect(welcomeOpen({ onboarding: { ...seen, dismissedAt: '2026-01-01' } })).toBe(false);
});
