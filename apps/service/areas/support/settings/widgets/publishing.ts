/*
 * Takes a website chat widget through its life: created, drafted, published, restored and
 * archived. Callers get a widget from `openWidget`, which also checks the version they saw, and
 * pass it on as `before`. Changes then run through `changeWidget`, which saves, writes the audit
 * entry and, where settings or archiving are touched, brings the widget's channel into line.
 * Creating, publishing and restoring also add a numbered copy of the settings to the version
 * history.
 */
import { randomUUID } from 'node:crypto';
import {
  type WidgetSettings,
  type WidgetVersion,
  widgetSettingsSchema,
} from '#contracts/support/widget.ts';
import { demandReference } from '#service/areas/support/settings/record-writes.ts';
import {
  businessHoursOf,
  channelsOf,
  inboxesOf,
  queuesOf,
  type StoredWidget,
  widgetsOf,
} from '#service/areas/support/setup-records.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict, notFound, Refusal } from '#service/frame/refusals.ts';
import { revise } from '#service/frame/versions.ts';
import { logAudit } from '#service/records/audit.ts';
import { companyCollection } from '#service/store/collection.ts';

/**
 * The name has to stand at the start or after a dot, followed by one ending of letters and perhaps
 * a port. A subdomain with `:3000` matches, while a longer word that merely ends in the name does
 * not.
 */
const OWN_DOMAIN = /(^|\.)velkari\.[a-z]+(:\d+)?$/;

type StoredVersion = Omit<WidgetVersion, 'current'> & {
  id: string;
  widgetId: string;
  /** As they were published, which may be a form that is no longer read. */
  settings: unknown;
};

const versionsOf = companyCollection<StoredVersion>('support-widget-versions');

/** With `seenVersion`, only if nobody has changed it since. */
export function openWidget(company: CompanyContext, id: string, seenVersion?: number) {
  const widget = widgetsOf(company).get(id);
  if (widget.archived) throw notFound();
  // Called for its check alone: the revised copy is dropped and the widget is returned as it was
  // read.
  if (seenVersion !== undefined) revise(widget, seenVersion, {});
  return widget;
}

export function createWidget(caller: MemberContext, settings: WidgetSettings): StoredWidget {
  // Comes before the first save, so refused settings leave neither a widget nor a channel behind.
  demandSound(caller, settings);
  const widget = widgetsOf(caller).save({
    id: randomUUID(),
    channelId: randomUUID(),
    settings,
    draft: null,
    assets: {},
    visitorTracking: false,
    version: 1,
    archived: false,
  });
  logAudit(caller, 'support_setup.created', `widget:${widget.id}`, settings.name);
  followWithChannel(caller, widget);
  addVersion(caller, widget, 'initial');
  return widget;
}

export function changeWidget(
  caller: MemberContext,
  before: StoredWidget,
  changes: Partial<StoredWidget>,
): StoredWidget {
  const widget = widgetsOf(caller).save(revise(before, before.version, changes));
  logAudit(
    caller,
    `support_setup.${widget.archived ? 'archived' : 'updated'}`,
    `widget:${widget.id}`,
    widget.settings.name,
  );
  // A change of draft alone leaves the channel as it is. `before` goes along so that a moved inbox
  // can be told from an unchanged one.
  if (changes.settings || changes.archived) followWithChannel(caller, widget, before);
  return widget;
}

export function saveDraft(caller: MemberContext, widget: StoredWidget, settings: WidgetSettings) {
  // Compared with the live settings, not with an earlier draft: only a reference that is live now
  // counts as already there.
  demandSound(caller, settings, widget.settings);
  return changeWidget(caller, widget, { draft: { settings } });
}

/** Takes the place of the live settings, and of any draft. */
export function publish(caller: MemberContext, before: StoredWidget, settings: WidgetSettings) {
  demandSound(caller, settings, before.settings);
  const widget = changeWidget(caller, before, { settings, draft: null });
  addVersion(caller, widget, 'publish');
  return widget;
}

/** Leaves the widget on or off as it is now. */
export function restore(caller: MemberContext, before: StoredWidget, number: number) {
  const stored = versionsOf(caller)
    .where({ widgetId: before.id })
    .find((version) => version.number === number);
  if (!stored) throw notFound();
  // Old versions are kept as they were, so they are read again with today's schema, and one that
  // no longer fits ends in a refusal instead of reaching the live widget.
  const { data } = widgetSettingsSchema.safeParse(stored.settings);
  if (!data) throw conflict('VERSION_UNUSABLE', 'This version was stored in an older form.');
  // The status comes last so that it wins over the stored one: restoring a version from when the
  // widget was active does not switch it on again.
  const settings = { ...data, status: before.settings.status };
  const widget = changeWidget(caller, before, { settings, draft: null });
  addVersion(caller, widget, 'restore', number);
  return widget;
}

/** The newest first. */
export function listVersions(company: CompanyContext, widgetId: string): WidgetVersion[] {
  // The order is what makes `current` right: the highest number comes first, at index 0.
  return versionsOf(company)
    .where({ widgetId }, { orderBy: 'number', descending: true })
    .map(({ id, widgetId, settings, ...version }, index) => ({ ...version, current: index === 0 }));
}

export function addVersion(
  actor: ActorContext,
  { id: widgetId, settings }: StoredWidget,
  source: WidgetVersion['source'],
  restoredFrom: number | null = null,
): void {
  versionsOf(actor).save({
    id: randomUUID(),
    widgetId,
    number: versionsOf(actor).count({ widgetId }) + 1,
    settings,
    source,
    restoredFrom,
    createdAt: timestamp(actor.clock),
    createdByName: actor.account?.name ?? '',
  });
}

function demandSound(company: CompanyContext, settings: WidgetSettings, before?: WidgetSettings) {
  demandReference(inboxesOf(company), settings.inboxId, before?.inboxId);
  demandReference(queuesOf(company), settings.queueId, before?.queueId);
  demandReference(businessHoursOf(company), settings.businessHoursId, before?.businessHoursId);
  // `host` includes a port if the origin names one, so the comparison holds for an address with a
  // port too.
  const { host } = new URL(company.origin);
  if (settings.allowedDomains.some((domain) => domain === host || OWN_DOMAIN.test(domain))) {
    throw new Refusal(400, 'DOMAIN_IS_VELKARI', 'Enter the address of your own website.');
  }
}

/** Each widget has a channel of its own, which takes messages only while the widget is on. */
function followWithChannel(company: CompanyContext, widget: StoredWidget, before?: StoredWidget) {
  const { name, status, allowedDomains, inboxId } = widget.settings;
  const known = channelsOf(company).find(widget.channelId);
  // The order of the fields matters. The nulls are for a new channel, `known` puts back what an
  // existing one has gathered, and the fields after it follow the widget. The inbox changes only
  // if the widget's own choice did: a channel detached when inbox A was archived stays detached
  // while the settings still say A, and moves once they say B. For the identifier,
  // `*.shop.example` becomes `shop.example`.
  channelsOf(company).save({
    id: widget.channelId,
    channelType: 'web',
    provider: 'velkari',
    lastInboundAt: null,
    lastOutboundAt: null,
    lastWebhookAt: null,
    lastHealthAt: null,
    lastError: null,
    ...known,
    name,
    displayIdentifier: allowedDomains[0]?.replace('*.', '') ?? '',
    status: status === 'active' && !widget.archived ? 'connected' : 'disconnected',
    inboxId: known && inboxId === before?.settings.inboxId ? known.inboxId : inboxId,
    version: (known?.version ?? 0) + 1,
  });
}
