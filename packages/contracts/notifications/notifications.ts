export interface NotificationRecord {
  id: string;
  /** Such as "task_assigned", or a dotted kind such as "sign.completed". */
  kind: string;
  title: string;
  body: string | null;
  /** @ours What both say in the company's language, for the page to say in its reader's. */
  facts?: NoticeFacts;
  /** A path below the company's home. */
  link: string | null;
  /** Null when the system caused it. */
  actor_name: string | null;
  actor_user_id: string | null;
  read_at: string | null;
  created_at: string;
}

interface NoticeFacts {
  /** The title's text, such as "approved", about a name or some days. */
  says?: string;
  about?: string;
  days?: readonly [first: string, last: string];
  /** In place of the body. */
  period?: { startsAt: string; endsAt: string; timeZone: string };
}

/** Unread items by the section that they belong to, such as "work/tasks". */
export type BadgeCounts = Readonly<Record<string, number>>;

export interface NotificationList {
  /** Newest first. */
  items: readonly NotificationRecord[];
  /** @ours For the older ones. */
  nextCursor?: string | null;
  unread: number;
  /** Only when asked for. */
  sections?: BadgeCounts;
}

/** What a visit marks as read: one record's page, or whole sections. */
export type VisitedSections = { path: string } | { sections: string[] };

export interface MarkedRead {
  updated: number;
}

const SECTION_SEGMENT = /^(?![0-9a-f]{8}-)[a-z][a-z0-9-]*$/;
const MOST_SECTION_SEGMENTS = 3;

/** The path without leading slashes; null for a link that would leave the application. */
export function inAppPath(link: string | null | undefined): string | null {
  if (!link || /^([a-z]+:|\/\/)/i.test(link)) return null;
  return link.replace(/^\/+/, '');
}

/** The section under which a link is counted. The page and the service must agree on it. */
export function sectionKeyOf(path: string | null | undefined): string | null {
  const segments = (inAppPath(path) ?? '').replace(/[?#].*/s, '').split('/', MOST_SECTION_SEGMENTS);
  const firstOther = segments.findIndex((segment) => !SECTION_SEGMENT.test(segment));
  return (firstOther < 0 ? segments : segments.slice(0, firstOther)).join('/') || null;
}
