import type { Area } from '#service/frame/area.ts';
import { liveArea } from '#service/live/live-area.ts';
import { accountsArea } from './accounts/accounts-area.ts';
import { adminArea } from './admin/admin-area.ts';
import { aiEmployeesArea } from './assistant/ai-employees-area.ts';
import { assistantArea } from './assistant/assistant-area.ts';
import { automationArea } from './automation/automation-area.ts';
import { bookingsArea } from './bookings/bookings-area.ts';
import { channelsArea } from './channels/channels-area.ts';
import { chatArea } from './chat/chat-area.ts';
import { companiesArea } from './companies/companies-area.ts';
import { consentArea } from './consent/consent-area.ts';
import { customersArea } from './customers/customers-area.ts';
import { desktopArea } from './desktop/desktop-area.ts';
import { filesArea } from './files/files-area.ts';
import { financeArea } from './finance/finance-area.ts';
import { googleArea } from './google/google-area.ts';
import { guestsArea } from './guests/guests-area.ts';
import { headsetsArea } from './headsets/headsets-area.ts';
import { hrArea } from './hr/hr-area.ts';
import { instantArea } from './instant/instant-area.ts';
import { integrationsArea } from './integrations/integrations-area.ts';
import { mailArea } from './mail/mail-area.ts';
import { mailboxArea } from './mailbox/mailbox-area.ts';
import { mediaArea } from './media/media-area.ts';
import { meetingsArea } from './meetings/meetings-area.ts';
import { membersArea } from './members/members-area.ts';
import { notificationsArea } from './notifications/notifications-area.ts';
import { outboxArea } from './outbox/outbox-area.ts';
import { privacyArea } from './privacy/privacy-area.ts';
import { publicOfficeArea } from './public-office/public-office-area.ts';
import { recordsArea } from './records/records-area.ts';
import { signArea } from './sign/sign-area.ts';
import { supportArea } from './support/support-area.ts';
import { visitorsArea } from './visitors/visitors-area.ts';
import { voiceArea } from './voice/voice-area.ts';
import { workArea } from './work/work-area.ts';
import { worldsArea } from './worlds/worlds-area.ts';

/** Routes are tried and samples made in this order: an area stands after those that it names. */
export const AREAS: readonly Area[] = [
  // First, because its refusal of outdated applications must come before every route.
  desktopArea,
  outboxArea,
  consentArea,
  accountsArea,
  companiesArea,
  membersArea,
  worldsArea,
  instantArea,
  liveArea,
  guestsArea,
  mediaArea,
  voiceArea,
  googleArea,
  headsetsArea,
  notificationsArea,
  privacyArea,
  hrArea,
  customersArea,
  financeArea,
  workArea,
  filesArea,
  signArea,
  integrationsArea,
  chatArea,
  meetingsArea,
  bookingsArea,
  aiEmployeesArea,
  supportArea,
  mailArea,
  mailboxArea,
  automationArea,
  assistantArea,
  // After the others' samples, whose past its channels should not be told of.
  channelsArea,
  visitorsArea,
  publicOfficeArea,
  adminArea,
  // Last, so that an area's own route for one kind of record wins over the generic one.
  recordsArea,
];
