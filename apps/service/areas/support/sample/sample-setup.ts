/*
 * Creates the ground that the rest of the sample stands on: opening hours, SLAs, an inbox with two
 * queues, channels, the website widget and canned replies. Records refer to one another through
 * supportId, which turns a readable name into an id, so a reference can be written before its
 * target is saved. Other sample code repeats the same names to find these records. Changing a name
 * here therefore means changing it wherever it is used.
 */
import type { ChannelType } from '#contracts/support/support.ts';
import { widgetSettingsSchema } from '#contracts/support/widget.ts';
import type { HoursInterval } from '#contracts/weekly-hours.ts';
import {
  businessHoursOf,
  cannedRepliesOf,
  channelsOf,
  inboxesOf,
  queuesOf,
  type StoredCannedReply,
  type StoredChannel,
  slasOf,
  widgetsOf,
} from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';

/** Such as "queue general", "channel web" or "conversation marina". */
export const supportId = (name: string) => sampleId(`support ${name}`);

/**
 * The key makes the id and is not stored itself; the name is what people read and can change
 * without touching any reference.
 */
const named = (key: string, name: string) => ({
  id: supportId(key),
  name,
  version: 1,
  archived: false,
});
const userId = (key: SampleKey) => samplePerson(key).accountId;

/**
 * The type also makes the channel's id, so each type may stand here only once. A second "web"
 * entry would get the id of the first.
 */
const CHANNELS: [ChannelType, StoredChannel['provider'], name: string, identifier: string][] = [
  ['web', 'velkari', 'Website', 'www.sample.example'],
  ['whatsapp', 'meta', 'Cedar & Palm on WhatsApp', '+971 4 555 0142'],
  ['instagram', 'meta', 'Cedar & Palm on Instagram', '@cedarandpalm'],
  ['email', 'email', 'Client care', 'care@sample.example'],
];

/**
 * The shortcut doubles as the key of the id, and so has to be unique among the replies.
 */
const CANNED: (Pick<StoredCannedReply, 'name' | 'body' | 'language' | 'actions'> & {
  shortcut: string;
})[] = [
  {
    name: 'Welcome',
    shortcut: 'hello',
    language: 'en',
    body: 'Thank you for writing to Cedar & Palm. I am looking into this now.',
    actions: {},
  },
  {
    name: 'ترحيب',
    shortcut: 'ahlan',
    language: 'ar',
    body: 'أهلاً بك، وشكراً لتواصلك معنا. أراجع طلبك الآن.',
    actions: {},
  },
  {
    name: 'Ask for photos',
    shortcut: 'photos',
    language: 'en',
    body: 'Could you send two or three photos, one of them from close up?',
    actions: { status: 'waiting', addTags: ['warranty'] },
  },
];

/**
 * Has to come before the conversations, rules, tickets and visitors of the sample, which look up
 * these channels, queues and the widget by id.
 */
export function addSampleSetup(company: CompanyContext): void {
  addTargets(company);
  addInboxAndQueues(company);
  addChannels(company);
  for (const reply of CANNED) {
    cannedRepliesOf(company).save({ ...named(`canned ${reply.shortcut}`, reply.name), ...reply });
  }
}

function addTargets(company: CompanyContext): void {
  // One interval shared by Monday to Thursday. Friday has its own short morning, and Saturday and
  // Sunday are left out of the schedule, which makes 39.5 open hours a week.
  const day: HoursInterval[] = [['09:00', '18:00']];
  const hours = businessHoursOf(company).save({
    ...named('hours studio', 'Studio hours'),
    timezone: 'Asia/Dubai',
    schedule: { mon: day, tue: day, wed: day, thu: day, fri: [['09:00', '12:30']] },
    closedDates: [],
  });
  // Common to both SLAs, so a change here reaches both.
  const policy = { pauseWhenWaiting: true, warningPercent: 80 };
  // Runs around the clock: 2880 minutes are two calendar days, as the description says. A queue
  // without an SLA of its own, such as General, names none, and this one is marked as the default.
  slasOf(company).save({
    ...named('sla standard', 'Standard'),
    ...policy,
    description: 'An answer within the hour, a solution within two days.',
    responseMinutes: 60,
    resolutionMinutes: 2880,
    priority: null,
    useBusinessHours: false,
    businessHoursId: null,
    isDefault: true,
  });
  // Its minutes count within the studio's hours, so the 1440 are 24 open hours: two full days of
  // nine hours and six hours of a third.
  slasOf(company).save({
    ...named('sla billing', 'Billing'),
    ...policy,
    description: 'Counted in the studio’s hours.',
    responseMinutes: 240,
    resolutionMinutes: 1440,
    priority: null,
    useBusinessHours: true,
    businessHoursId: hours.id,
    isDefault: false,
  });
}

function addInboxAndQueues(company: CompanyContext): void {
  // The default queue is saved only further down. Its id can be named already because it comes
  // from the key alone.
  const inbox = inboxesOf(company).save({
    ...named('inbox care', 'Client care'),
    description: 'Everything that clients and visitors write to us.',
    brand: 'Cedar & Palm',
    defaultQueueId: supportId('queue general'),
    isDefault: true,
    memberUserIds: [],
  });
  // The saved inbox's id ties both queues to it. These values are spread before each queue's own,
  // which would win if both named the same field.
  const queue = { inboxId: inbox.id, teamId: null, capacityPerAgent: 5, routingPriority: 100 };
  queuesOf(company).save({
    ...named('queue general', 'General'),
    ...queue,
    description: 'Deliveries, repairs and new enquiries.',
    defaultSlaId: null,
    businessHoursId: null,
    routingMode: 'manual',
    isDefault: true,
    members: [
      { userId: userId('support'), role: 'agent' },
      { userId: userId('manager'), role: 'manager' },
    ],
  });
  // Has its own SLA and hours, unlike General. The support person is a member of both queues,
  // while the manager's role falls to somebody else in each.
  queuesOf(company).save({
    ...named('queue billing', 'Billing'),
    ...queue,
    description: 'Invoices, deposits and refunds.',
    defaultSlaId: supportId('sla billing'),
    businessHoursId: supportId('hours studio'),
    routingMode: 'least_busy',
    isDefault: false,
    members: [
      { userId: userId('support'), role: 'agent' },
      { userId: userId('admin'), role: 'manager' },
    ],
  });
}

function addChannels(company: CompanyContext): void {
  for (const [channelType, provider, name, displayIdentifier] of CHANNELS) {
    // Starts as connected but without any traffic or health check, hence the nulls. Provider ids
    // are added to some of these channels in a later step.
    channelsOf(company).save({
      id: supportId(`channel ${channelType}`),
      name,
      channelType,
      provider,
      displayIdentifier,
      status: 'connected',
      inboxId: supportId('inbox care'),
      lastInboundAt: null,
      lastOutboundAt: null,
      lastWebhookAt: null,
      lastHealthAt: null,
      lastError: null,
      version: 1,
    });
  }
  // The settings pass through the schema, so they are checked like any others and a value it
  // refuses stops the setup here. The widget belongs to the web channel and leads to the same
  // inbox as the channels.
  widgetsOf(company).save({
    id: supportId('widget website'),
    channelId: supportId('channel web'),
    settings: widgetSettingsSchema.parse({
      name: 'Website',
      brandName: 'Cedar & Palm',
      welcomeMessage: 'Planning a space? Ask us anything.',
      inboxId: supportId('inbox care'),
      allowedDomains: ['www.sample.example'],
      typingMode: 'preview',
    }),
    draft: null,
    assets: {},
    visitorTracking: true,
    version: 1,
    archived: false,
  });
}
