/*
 * Reads the inbox's address parameters into a typed query and writes such a query back. Parsing
 * keeps known values and drops the rest without an error, so a mistyped link still opens a list.
 * Normalizing then settles view, bucket and sort and turns a legacy view into a bucket;
 * serializing goes the other way. The remaining functions pick fields from a settled query, for
 * the request and for the filter count.
 */
import {
  INBOX_BUCKETS,
  INBOX_SORTS,
  INBOX_VIEWS,
  type InboxBucket,
  type InboxSort,
  type InboxView,
} from '#contracts/support/conversations.ts';
import { type ChannelType, SUPPORT_CHANNELS } from '#contracts/support/support.ts';

import { type Priority, SLA_FILTERS, TICKET_PRIORITIES } from '#contracts/support/tickets.ts';
import { isUuid } from '#core/session/paths.ts';
import { SUPPORT_TAG_PATTERN } from '#rules/support/tag-rules.ts';

const SEARCH_LENGTH = 120;

/** The views of older links, and the bucket that each stands for. */
const LEGACY_BUCKETS = {
  open: 'open',
  waiting: 'waiting',
  resolved: 'closed',
  closed: 'closed',
  snoozed: 'snoozed',
} as const satisfies Record<string, InboxBucket>;

type LegacyView = keyof typeof LEGACY_BUCKETS;

const VIEWS = [...INBOX_VIEWS, ...(Object.keys(LEGACY_BUCKETS) as LegacyView[])];

export interface InboxQuery<View = InboxView> {
  view: View;
  bucket?: InboxBucket;
  sort?: InboxSort;
  channel?: ChannelType;
  inboxId?: string;
  queueId?: string;
  priority?: Priority;
  sla?: (typeof SLA_FILTERS)[number];
  tag?: string;
  unread?: true;
  q?: string;
}

type AnyView = InboxView | LegacyView;

function parseInboxQuery(
  params: URLSearchParams,
  defaultView: AnyView = 'open',
): InboxQuery<AnyView> {
  // A missing parameter reads as null, which equals none of the values, so absent and unknown both
  // end as undefined.
  const oneOf = <Value extends string>(key: string, values: readonly Value[]) =>
    values.find((value) => value === params.get(key));
  // The array is there for `find`: with the type guard it gives a UUID or undefined, without a
  // cast.
  const id = (key: string) => [params.get(key)].find(isUuid);
  const tag = params.get('tag')?.trim().toLowerCase() ?? '';
  // `unread=0` and a blank `q` both become undefined through `||`, so neither counts as set. `q`
  // is trimmed before it is cut, so leading spaces use up none of its length.
  return {
    view: oneOf('view', VIEWS) ?? defaultView,
    bucket: oneOf('status', INBOX_BUCKETS),
    sort: oneOf('sort', INBOX_SORTS),
    channel: oneOf('channel', SUPPORT_CHANNELS),
    inboxId: id('inbox'),
    queueId: id('queue'),
    priority: oneOf('priority', TICKET_PRIORITIES),
    sla: oneOf('sla', SLA_FILTERS),
    tag: SUPPORT_TAG_PATTERN.test(tag) ? tag : undefined,
    unread: params.get('unread') === '1' || undefined,
    q: params.get('q')?.trim().slice(0, SEARCH_LENGTH) || undefined,
  };
}

export function normalizeInboxQuery(params: URLSearchParams): InboxQuery {
  const { view, bucket, sort = 'waiting', ...filters } = parseInboxQuery(params, 'all');
  // An explicit `status` wins over the legacy view: `view=resolved` gives bucket `closed`, but
  // `view=resolved&status=open` gives `open`.
  if (isLegacy(view))
    return { view: 'all', bucket: bucket ?? LEGACY_BUCKETS[view], sort, ...filters };
  return { view, bucket: bucket ?? 'open', sort, ...filters };
}

/**
 * Bucket and sort are not written here; the caller adds them.
 */
function inboxQueryToParams(query: InboxQuery<AnyView>, defaultView: AnyView = 'open') {
  const { view, channel, inboxId: inbox, queueId: queue, priority, sla, tag, unread, q } = query;
  const values = {
    view: view !== defaultView && view,
    channel,
    inbox,
    queue,
    priority,
    sla,
    tag,
    unread: unread && '1',
    q,
  };
  return new URLSearchParams(
    Object.entries(values).flatMap(([key, value]) => (value ? [[key, value]] : [])),
  );
}

/** The shortest form: defaults are left out. */
export function serializeInboxQuery(query: InboxQuery): URLSearchParams {
  const { bucket, sort } = query;
  const params = inboxQueryToParams(query, 'all');
  // Can be left out, as `normalizeInboxQuery` puts `open` back.
  if (bucket && bucket !== 'open') params.set('status', bucket);
  if (sort && sort !== (bucket ? 'waiting' : 'recent')) params.set('sort', sort);
  return params;
}

/**
 * Names each field, so that the result has a fixed key order and no extras: the list hook compares
 * requests by their JSON text.
 */
export function inboxRequestQuery(query: InboxQuery): InboxQuery {
  const { view, bucket, sort, channel, inboxId, queueId, priority, sla, tag, unread, q } = query;
  return { view, bucket, sort, channel, inboxId, queueId, priority, sla, tag, unread, q };
}

/**
 * View, bucket, sort and search text do not count: a channel, a tag and a `q` make 2.
 */
export function countInboxFilters(query: InboxQuery): number {
  const { channel, inboxId, queueId, priority, sla, tag, unread } = query;
  return [channel, inboxId, queueId, priority, sla, tag, unread].filter(Boolean).length;
}

function isLegacy(view: AnyView): view is LegacyView {
  return view in LEGACY_BUCKETS;
}
