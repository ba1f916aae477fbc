import { randomUUID } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';
import type { AuditEntry } from '#contracts/company/admin.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext, MemberContext } from '#service/frame/context.ts';
import type { CursorPage } from '#service/frame/cursor-pages.ts';
import { companyCollection } from '#service/store/collection.ts';

const LAST_CHARACTER = '\u{10ffff}';

const auditOf = companyCollection<AuditEntry & { id: string }>('audit', {
  indexes: [['createdAt']],
});

/**
 * For every administrative change. It is saved with the change, and never edited. The details begin
 * with the thing's name, which readers know it by.
 */
export function logAudit(
  actor: ActorContext,
  action: `${string}.${string}`,
  resource: `${string}:${string}`,
  ...details: (string | null | undefined)[]
): void {
  const createdAt = timestamp(actor.clock);
  const actorName = actor.account?.name;
  const reason = details.filter(Boolean).join(' · ') || undefined;
  auditOf(actor).save({ id: randomUUID(), action, resource, reason, actorName, createdAt });
}

/**
 * For `logAudit`, whose readers get it in their own words: each field that `changes` gives another
 * value, with that value.
 */
export function changedFields<Thing extends object>(
  before: Thing,
  changes: Partial<Thing>,
): string[] {
  const fields = Object.keys(changes) as (keyof Thing & string)[];
  return fields
    .filter((field) => (changes[field] ?? '') !== (before[field] ?? ''))
    .map((field) => `${field}=${changes[field] ?? ''}`);
}

/** The same for settings. Of what isn't a switch or a number, the name tells enough. */
export function changedSettings<Settings extends object>(
  before: Settings,
  changes: Partial<Settings>,
): string[] {
  const settings = Object.keys(changes) as (keyof Settings & string)[];
  return settings
    .filter((name) => name !== 'version')
    .filter((name) => !isDeepStrictEqual(changes[name] ?? null, before[name] ?? null))
    .map((name) => {
      const value = changes[name];
      return `${name}=${typeof value === 'boolean' || typeof value === 'number' ? value : ''}`;
    });
}

/** For one of the company's pages of settings. */
export function logSettings<Settings extends object>(
  caller: MemberContext,
  action: `${string}.${string}`,
  page: `${string}:${string}`,
  before: Settings,
  changes: Partial<Settings>,
): void {
  logAudit(caller, action, page, caller.company.name, ...changedSettings(before, changes));
}

/** Newest first. The query has `limit`, `cursor` and, as `action`, what the actions begin with. */
export function auditPage(
  company: CompanyContext,
  query: Record<string, string>,
): CursorPage<AuditEntry> {
  const action = query.action ? { from: query.action, upTo: query.action + LAST_CHARACTER } : {};
  return auditOf(company).page({ action }, { orderBy: 'createdAt', descending: true }, query);
}
