/*
 * Puts the mail area together for the service: what it relies on, its background jobs, its routes
 * and its sample data. The parts do their own work elsewhere and are only listed here. One part
 * may stand in several lists: the store integrations have a job, routes and a sample. The host is
 * handed to each function that adds routes, and the company to each that adds samples.
 */
import type { Area } from '#service/frame/area.ts';
import { serveAiDesigner } from './ai-designer/ai-designer-routes.ts';
import { serveContacts } from './audience/contacts/contact-routes.ts';
import { addSampleContacts } from './audience/contacts/sample-contacts.ts';
import { serveSignupForms } from './audience/forms/form-routes.ts';
import { addSampleSignupForms } from './audience/forms/sample-forms.ts';
import { importing } from './audience/import/importing.ts';
import { serveContactLists } from './audience/lists/list-routes.ts';
import { addSampleContactLists } from './audience/lists/sample-lists.ts';
import { addSampleSegments } from './audience/segments/sample-segments.ts';
import { serveSegments } from './audience/segments/segment-routes.ts';
import { serveAutomations } from './automations/automation-routes.ts';
import { walking } from './automations/running/automation-run.ts';
import { watchingDates } from './automations/running/date-trigger.ts';
import { addSampleAutomations } from './automations/sample-automations.ts';
import { serveCampaigns } from './campaigns/campaign-routes.ts';
import { addSampleCampaigns } from './campaigns/sample/sample-campaigns.ts';
import { emptyingQueue, sendingMails, settlingMails } from './campaigns/sending/sending-job.ts';
import { startingCampaign } from './campaigns/sending/starting-job.ts';
import { serveDelivery } from './delivery/delivery-routes.ts';
import { reading } from './delivery/reading-job.ts';
import { serveDesigns } from './design/design-routes.ts';
import { serveDesignEditor } from './editor/editor-routes.ts';
import { serveMailIntegrations } from './integrations/integration-routes.ts';
import { addSampleMailIntegrations } from './integrations/sample-integrations.ts';
import { syncing } from './integrations/stores.ts';
import { serveOverview } from './overview/overview-routes.ts';
import { serveReports } from './reports/report-routes.ts';
import { addSampleConversions } from './reports/sample-conversions.ts';
import { addSampleSending } from './sending/sample-sending.ts';
import { serveSending } from './sending/sending-routes.ts';
import { serveBrand } from './settings/brand-routes.ts';
import { serveMedia } from './settings/media-routes.ts';
import { addSampleMailSettings } from './settings/sample-settings.ts';
import { serveMailSettings } from './settings/settings-routes.ts';
import { addSampleMailTemplates } from './templates/sample-templates.ts';
import { serveMailTemplates } from './templates/template-routes.ts';
import { mailWebhooks } from './transactional/mail-webhooks.ts';
import { addSampleTransactional } from './transactional/sample-transactional.ts';
import { serveTransactional } from './transactional/transactional-routes.ts';
import { mailRelyingOn } from './what-mail-relies-on.ts';

/**
 * The lists depend on each other. A route from serveMailIntegrations, for instance, marks a
 * store's run as running, and it is the job syncing that later marks it as completed or failed.
 * Taking out one without the other would leave such work half done.
 */
export const mailArea: Area = {
  name: 'mail',
  reliesOn: mailRelyingOn,
  jobs: [
    importing,
    reading,
    walking,
    watchingDates,
    startingCampaign,
    sendingMails,
    emptyingQueue,
    settlingMails,
    mailWebhooks.delivering,
    syncing,
  ],
  // Each function gets the same host and picks the routers it needs: the overview takes company
  // alone, the integrations also api and local.
  mount(host) {
    serveContacts(host);
    serveContactLists(host);
    serveSegments(host);
    serveSignupForms(host);
    serveDelivery(host);
    serveSending(host);
    serveMailSettings(host);
    serveBrand(host);
    serveMedia(host);
    serveDesigns(host);
    serveMailTemplates(host);
    serveDesignEditor(host);
    serveAiDesigner(host);
    serveCampaigns(host);
    serveAutomations(host);
    serveTransactional(host);
    // Adds three kinds of routes: the members' calls, the plug-in's call that comes with an API
    // key, and the page to which a browser returns from Shopify's consent.
    serveMailIntegrations(host);
    // Its figures are drawn from what other parts store, such as mails, sending domains and
    // senders. Its one write goes into the mail settings.
    serveOverview(host);
    serveReports(host);
  },
  // In this order: a sample may name what stands above it.
  addSample(company) {
    addSampleContacts(company);
    addSampleContactLists(company);
    addSampleSegments(company);
    addSampleSignupForms(company);
    addSampleSending(company);
    addSampleMailSettings(company);
    addSampleMailTemplates(company);
    addSampleCampaigns(company);
    addSampleConversions(company);
    addSampleAutomations(company);
    addSampleTransactional(company);
    // Adds contacts as well, the pending customers of its store, and passes over those whose
    // address the company already has. It saves finished runs itself instead of calling
    // connectStore, so the sample leaves no sync waiting.
    addSampleMailIntegrations(company);
  },
};
