/*
 * Joins the parts of the sign area into the one object that the service frame takes in: its
 * routes, background jobs, records, sample data and what happens when a member leaves. The work
 * itself is done in the imported modules; here it is settled under which router each group of
 * routes hangs and how the area reacts to events from outside. Routes for the company's own use
 * are kept apart from those of signers and visitors.
 */
import type { Area } from '#service/frame/area.ts';
import { requiresModule } from '#service/frame/route.ts';
import { agreementsOfCustomer } from './about-customer.ts';
import { retaining } from './administration/retention.ts';
import { serveRetention } from './administration/retention-routes.ts';
import { serveSettings } from './administration/settings-routes.ts';
import { agreementHelp } from './agreements/agreement-help.ts';
import { serveAgreements } from './agreements/agreement-routes.ts';
import { envelopeRecords } from './agreements/envelope-records.ts';
import { serveEnvelopes } from './agreements/envelope-routes.ts';
import { serveCeremony } from './ceremony/ceremony-routes.ts';
import { serveBulkSends } from './distribution/bulk-routes.ts';
import { sendingBatch } from './distribution/bulk-sending.ts';
import { servePublicLinks } from './distribution/public-link-routes.ts';
import { awaitReturned, heldInSign, passOnAgreements } from './leaving-company.ts';
import { serveDrafts } from './prepare/draft-routes.ts';
import { servePublicLinkVisits } from './public/link-visit-routes.ts';
import { serveVerification } from './public/verification-routes.ts';
import { addSampleDistribution } from './sample/sample-distribution.ts';
import { addSampleEnvelopes } from './sample/sample-envelopes.ts';
import { addSampleTemplates } from './sample/sample-templates.ts';
import { addSampleWebhooks } from './sample/sample-webhooks.ts';
import { expiring } from './sending/envelope-steps.ts';
import { reminding, warningOfExpiry } from './sending/reminders.ts';
import { sealing } from './sending/sealing-job.ts';
import { serveWebhooks } from './webhooks/webhook-routes.ts';
import { signWebhooks } from './webhooks/webhooks.ts';

export const signArea: Area = {
  name: 'sign',
  recordKinds: [envelopeRecords],
  assistant: agreementHelp,
  aboutCustomer: agreementsOfCustomer,
  edition: 6,
  jobs: [
    sealing,
    expiring,
    reminding,
    warningOfExpiry,
    sendingBatch,
    retaining,
    signWebhooks.delivering,
  ],
  mount(host) {
    const { company, api } = host;
    host.events.on('memberChanged', ({ organizationId, accountId }) => {
      // The work is put on the clock with no delay instead of being done inside the event's own
      // handler. The event names its organization, which is added to the host to give the context
      // that `awaitReturned` needs.
      host.clock.after(0, () => awaitReturned({ ...host, organizationId }, accountId));
    });
    // Set up ahead of the company routes, so that the module is asked for before any of them
    // answers.
    company.use('/sign/*', requiresModule('module.sign'));
    serveAgreements(company);
    serveEnvelopes(company);
    serveDrafts(company);
    serveBulkSends(company);
    servePublicLinks(company);
    serveSettings(company);
    serveRetention(company);
    serveWebhooks(company);
    // These three hang on `api` and not on `company`, so the module check above isn't registered
    // for them.
    serveCeremony(api);
    serveVerification(api);
    servePublicLinkVisits(api);
  },
  memberLeft: passOnAgreements,
  // Gives numbers and not the records themselves, from the same lookup that finds what a member
  // holds.
  heldBy(company, member) {
    const { agreements, links } = heldInSign(company, member);
    return { agreements: agreements.length, signingLinks: links.length };
  },
  addSample(company) {
    // Run one after another, so a later part can find what an earlier one has added.
    addSampleTemplates(company);
    addSampleEnvelopes(company);
    addSampleDistribution(company);
    addSampleWebhooks(company);
  },
};
