import type { Area } from '#service/frame/area.ts';
import { requiresModule } from '#service/frame/route.ts';
import { agreementsOfCustomer } from './about-customer.ts';
import { agreementHelp } from './agreements/agreement-help.ts';
import { serveAgreements } from './agreements/agreement-routes.ts';
import { envelopeRecords } from './agreements/envelope-records.ts';
import { serveCeremony } from './ceremony/ceremony-routes.ts';
import { serveEnvelopes } from './envelope/envelope-routes.ts';
import { serveDrafts } from './prepare/draft-routes.ts';
import { servePublicLinkVisits } from './public/link-visit-routes.ts';
import { serveVerification } from './public/verification-routes.ts';
import { addSampleEnvelopes } from './sample/sample-envelopes.ts';
import { addSampleTemplates } from './sample/sample-templates.ts';
import { sealing } from './sealing/sealing-job.ts';
import { expiring } from './sending/lifecycle.ts';
import { reminding, warningOfExpiry } from './sending/reminders.ts';

export const signArea: Area = {
  name: 'sign',
  recordKinds: [envelopeRecords],
  assistant: agreementHelp,
  edition: 2,
  aboutCustomer: agreementsOfCustomer,
  jobs: [sealing, expiring, reminding, warningOfExpiry],
  mount({ company, api }) {
    company.use('/sign/*', requiresModule('module.sign'));
    serveAgreements(company);
    serveEnvelopes(company);
    serveDrafts(company);
    serveCeremony(api);
    serveVerification(api);
    servePublicLinkVisits(api);
  },
  addSample(company) {
    addSampleTemplates(company);
    addSampleEnvelopes(company);
  },
};
