/*
 * Declares the calls behind the mail overview, the deliverability advice and the onboarding hints.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import type { MailOverview, RecommendationCode } from './overview.ts';

/**
 * One request marks one step: `{ designSeen: true, dismissed: true }` fits none of the strict
 * objects and fails. Only true is accepted, so no step can be unmarked.
 */
const OnboardingStep = z.union([
  z.strictObject({ designSeen: z.literal(true) }),
  z.strictObject({ sendingSeen: z.literal(true) }),
  z.strictObject({ dismissed: z.literal(true) }),
]);
export type OnboardingStep = z.infer<typeof OnboardingStep>;

export const MAIL_OVERVIEW_CALLS = {
  'GET mail/overview': gives<MailOverview>(),
  'GET mail/deliverability': gives<{ recommendations: { code: RecommendationCode }[] }>(),
  'PUT mail/settings/onboarding': takes(OnboardingStep).gives<Unread>(),
};
export type MailOverviewCalls = typeof MAIL_OVERVIEW_CALLS;
