/*
 * Serves the mail overview, the recommendations and the note of what was seen of the welcome. The
 * two reads work out their answer from the company in the context. The write merges one step into
 * the mail settings and answers with the whole onboarding state.
 */
import {
  MAIL_OVERVIEW_CALLS,
  type OnboardingStep,
} from '#contracts/mail/campaigns/overview-calls.ts';
import { changeMailSettings, mailSettingsOf } from '#service/areas/mail/settings/mail-settings.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { recommendationsFor } from './deliverability.ts';
import { mailOverviewOf } from './overview.ts';

export function serveOverview({ company }: AreaHost): void {
  const serve = serving(company, MAIL_OVERVIEW_CALLS);
  const reads = requires('marketing.read');
  serve('GET mail/overview', reads, (c) => mailOverviewOf(c.var));
  serve('GET mail/deliverability', reads, (c) => ({
    recommendations: recommendationsFor(c.var).map((code) => ({ code })),
  }));
  // It holds for everybody, so that a colleague is not welcomed again.
  serve('PUT mail/settings/onboarding', requires('marketing.create'), (c, { input }) =>
    noteOnboarding(c.var, input),
  );
}

function noteOnboarding(company: CompanyContext, step: OnboardingStep) {
  // A dismissal arrives without a time and gets it from the company's clock; other steps are
  // stored as they come.
  const seen = 'dismissed' in step ? { dismissedAt: timestamp(company.clock) } : step;
  // Spread over the stored state, a step leaves those noted earlier in place.
  const onboarding = { ...mailSettingsOf(company).onboarding, ...seen };
  changeMailSettings(company, { onboarding });
  return { onboarding };
}
