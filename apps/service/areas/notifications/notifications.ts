import { randomUUID } from 'node:crypto';
import type { Permission } from '#contracts/accounts/session.ts';
import type { NotificationRecord } from '#contracts/notifications/notifications.ts';
import { type NoticeTitle, noticeBody, noticeTitle } from '#rules/notifications/notice-titles.ts';
import { linkFor } from '#rules/people/area-permissions.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { findMember, onBehalfOf, permissionsOf } from '#service/directory/members.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { newestFirst } from '#service/records/listing.ts';
import { companyCollection } from '#service/store/collection.ts';
import { channelsFor, timezoneOf } from './chosen-channels.ts';
import { closedLinksFor } from './closed-links.ts';
import { mailMember, occasionOf } from './member-mail.ts';

export interface StoredNotification extends NotificationRecord {
  recipient_user_id: string;
  /** Kept for the push worker to fetch, and in no list. */
  isPushOnly?: boolean;
  absent_user_id?: string;
  absent_rights?: readonly Permission[];
}

/** Whose matter it is, as soon as they are back with the rights that it takes. */
interface Absence {
  accountId: string;
  rights: readonly Permission[];
}

export const notificationsOf = companyCollection<StoredNotification>('notifications', {
  indexes: [['recipient_user_id', 'created_at'], ['absent_user_id']],
});

/** Of a larger crowd, each page looks for itself within a minute, instead of all in one moment. */
const MOST_TOLD_AT_ONCE = 100;

/**
 * Nobody is told of what they did themselves. `link` is relative to the company's home, and kept
 * only where the reader may follow it. `period` is said in the reader's time zone.
 */
export function notify(
  actor: ActorContext,
  accountIds: readonly string[],
  news: {
    kind: string;
    title: string | NoticeTitle;
    body?: string;
    link?: string;
    period?: { startsAt: string; endsAt: string } | undefined;
    /** Who did it without an account. */
    outsider?: string | undefined;
    /** Also for somebody who has left: they find it when they come back. */
    awaitsReturn?: boolean;
    /** True only until somebody is back. */
    during?: Absence | undefined;
  },
): void {
  const actorName = actor.account?.name ?? news.outsider ?? null;
  const others = [...new Set(accountIds)].filter((id) => id !== actor.account?.id);
  const { locale } = companiesIn(actor).get(actor.organizationId);
  const said = typeof news.title === 'string' ? { title: news.title } : { facts: news.title };
  const title = noticeTitle({ title: '', ...said }, locale);
  for (const accountId of others) {
    const member = findMember(actor, accountId);
    // Whoever comes back has no use for other news of what was due while they were gone.
    if (!member && !news.awaitsReturn) continue;
    // Their rights are asked for again when they read it.
    const link = member ? linkFor(permissionsOf(actor, member), news.link) : (news.link ?? null);
    const channels = channelsFor(actor, accountId, news.kind);
    const { startsAt, endsAt } = news.period ?? {};
    const timeZone = timezoneOf(actor, accountId);
    const period = startsAt && endsAt ? { startsAt, endsAt, timeZone } : undefined;
    const when = noticeBody({ body: null, facts: { period } }, locale);
    if (channels.email) {
      const lines = [occasionOf(locale, news.kind, actorName), when, news.body];
      const text = lines.filter(Boolean).join('\n\n');
      mailMember(actor, accountId, { subject: title, text, path: link ?? undefined });
    }
    if (!channels.inApp && !channels.push) continue;
    notificationsOf(actor).save({
      id: randomUUID(),
      recipient_user_id: accountId,
      ...(!channels.inApp && { isPushOnly: true }),
      ...(news.during && {
        absent_user_id: news.during.accountId,
        absent_rights: news.during.rights,
      }),
      kind: news.kind,
      title,
      body: news.body ?? when,
      facts: { ...said.facts, ...(!news.body && { period }) },
      link,
      actor_name: actorName,
      actor_user_id: actor.account?.id ?? null,
      read_at: null,
      created_at: timestamp(actor.clock),
    });
  }
  if (others.length <= MOST_TOLD_AT_ONCE) tellNews(actor, others);
}

/** Their pages load again what colleagues may have changed, chats aside. */
export function tellNews(
  { events, organizationId }: CompanyContext,
  personIds: readonly string[],
): void {
  if (personIds.length === 0) return;
  const change = { conversationId: '' };
  events.emit('chatChanged', { organizationId, personIds: [...personIds], change });
}

/** For what has passed: nobody should find it in their list any more. */
export function withdrawNews(
  company: CompanyContext,
  link: string,
  hasPassed: (news: StoredNotification) => boolean,
): void {
  const notifications = notificationsOf(company);
  for (const news of notifications.where({ link })) {
    if (hasPassed(news)) notifications.remove(news.id);
  }
}

/** Nobody needs to do instead of somebody who is back what is theirs again. */
export function withdrawNewsOfAbsence(company: CompanyContext, accountId: string): void {
  const member = findMember(company, accountId);
  if (!member) return;
  const held = permissionsOf(company, member);
  const over = notificationsOf(company)
    .where({ absent_user_id: accountId })
    .filter(({ absent_rights = [] }) => absent_rights.every((right) => held.includes(right)));
  for (const { id } of over) notificationsOf(company).remove(id);
  tellNews(company, [...new Set(over.map((news) => news.recipient_user_id))]);
}

/** What `actorId` told them has been dealt with. */
export function markNewsRead(
  company: CompanyContext,
  accountIds: readonly string[],
  actorId: string,
): void {
  for (const accountId of accountIds) {
    const news = { recipient_user_id: accountId, actor_user_id: actorId };
    for (const { id } of notificationsOf(company).where(news).filter(isUnread)) {
      notificationsOf(company).update(id, { read_at: timestamp(company.clock) });
    }
  }
}

/**
 * Newest first, without those about an area that has been closed to them since. A message to one
 * person stands in their chat already, and needs no place in the bell.
 */
export function notificationsFor(company: CompanyContext, accountId: string): StoredNotification[] {
  return unlessPushOnly(company, accountId).filter(({ kind }) => kind !== 'chat_message');
}

/** With the messages to them alone, which nobody has seen who was away. */
export function unreadSince(company: CompanyContext, accountId: string, since: string) {
  return unlessPushOnly(company, accountId).filter(
    (one) => isUnread(one) && one.created_at > since,
  );
}

function unlessPushOnly(company: CompanyContext, accountId: string): StoredNotification[] {
  const kept = newsOpenTo(company, accountId).filter(({ isPushOnly }) => !isPushOnly);
  return newestFirst(kept, (notification) => notification.created_at);
}

/** Also those for the push worker alone. */
export function newsOpenTo(company: CompanyContext, accountId: string): StoredNotification[] {
  const reader = onBehalfOf(company, accountId);
  if (!reader) return [];
  const permissions = [...reader.permissions];
  const leadsToClosed = closedLinksFor(reader);
  return (
    notificationsOf(company)
      .where({ recipient_user_id: accountId })
      .filter(({ link }) => !link || linkFor(permissions, link) !== null)
      // What they have read they know.
      .filter((one) => !one.link || !isUnread(one) || !leadsToClosed(one.link))
  );
}

export function isUnread(notification: NotificationRecord): boolean {
  return notification.read_at === null;
}
