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
 * For every administrative change. It is saved with the change, and stays. The details begin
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
 * value, with that value where `isTold` says so.
 */
export function changedFields<Thing extends object>(
  before: Thing,
  changes: Partial<Thing>,
  isTold: (value: unknown) => boolean = () => true,
): string[] {
  const fields = Object.keys(changes) as (keyof Thing & string)[];
  return fields
    .filter((field) => field !== 'version')
    .filter((field) => !isDeepStrictEqual(changes[field] ?? '', before[field] ?? ''))
    .map((field) => `${field}=${isTold(changes[field]) ? (changes[field] ?? '') : ''}`);
}

/** Of settings that aren't a switch or a number, the name tells enough. */
export const isSwitchOrNumber = (value: unknown) =>
  typeof value === 'boolean' || typeof value === 'number';

/** For one of the company's pages of settings. */
export function logSettings<Settings extends object>(
  caller: MemberContext,
  action: `${string}.${string}`,
  page: `${string}:${string}`,
  before: Settings,
  changes: Partial<Settings>,
): void {
  logAudit(
    caller,
    action,
    page,
    caller.company.name,
    ...changedFields(before, changes, isSwitchOrNumber),
  );
}

/** For a name that has to go, the one thing that may change here. */
export function renameInAudit(company: CompanyContext, name: string, by: string): void {
  for (const { id } of auditOf(company).where({ reason: name }))
    auditOf(company).update(id, { reason: by });
}

/** Newest first. The query has `limit`, `cursor` and, as `action`, what the actions begin with. */
export function auditPage(
  company: CompanyContext,
  query: Record<string, string>,
): CursorPage<AuditEntry> {
  const action = query.action ? { from: query.action, upTo: query.action + LAST_CHARACTER } : {};
  return auditOf(company).page({ action }, { orderBy: 'createdAt', descending: true }, query);
}
