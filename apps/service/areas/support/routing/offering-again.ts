import { MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';

const OFFERED_EVERY_MS = 10 * MINUTE_MS;

/** Tells whoever hands out conversations, which this must not know: they ask for it. */
export const offeringAgain = defineJob({
  name: 'support/offer-again',
  run: ({ events, organizationId }: CompanyContext, _: null) =>
    events.emit('supportWaits', { organizationId }),
});

/** An agent may have resolved something by then, or an AI Employee be on duty. */
export function offerAgain(company: CompanyContext): void {
  offeringAgain.schedule(company, null, { inMs: OFFERED_EVERY_MS, key: 'waiting' });
}
