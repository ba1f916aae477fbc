/*
 * Keeps the facts an AI employee remembers and lets them lapse after the retention period. Expiry
 * is worked out on reading, so a lapsed memory is hidden first and removed only when forgetExpired
 * or forget runs.
 */
import type { AiEmployee, AiMemory } from '#contracts/assistant/ai-employees.ts';
import { aiEmployeesOf } from '#service/areas/assistant/ai-employees.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

/**
 * The end is not stored but derived from the last confirmation, so a new retention period applies
 * to all memories at once.
 */
type StoredMemory = Omit<AiMemory, 'expiresAt'> & { employeeId: string };

export const memoriesOf = companyCollection<StoredMemory>('ai-memories');

/** Each lasts the employee's retention period from when it was last confirmed. */
export function memoriesFor(
  company: CompanyContext,
  employeeId: string,
  { retentionDays }: Pick<AiEmployee['memory'], 'retentionDays'> = aiEmployeesOf(company).get(
    employeeId,
  ).memory,
): AiMemory[] {
  const keptMs = retentionDays * DAY_MS;
  return memoriesOf(company)
    .where({ employeeId }, { orderBy: 'lastConfirmedAt', descending: true })
    .flatMap(({ employeeId: _employee, ...memory }) => {
      // With 30 days, a fact confirmed on 1 January at noon UTC ends on 31 January at noon, and at
      // that very millisecond it is already left out.
      const endMs = Date.parse(memory.lastConfirmedAt) + keptMs;
      return endMs > company.clock.now()
        ? { ...memory, expiresAt: new Date(endMs).toISOString() }
        : [];
    });
}

/** Before the retention period changes. What ends by either is gone: a longer one brings none back. */
export function forgetExpired(
  company: CompanyContext,
  employeeId: string,
  next: AiEmployee['memory'],
): void {
  const { memory } = aiEmployeesOf(company).get(employeeId);
  // Going from 30 days to 90 still uses 30, so a memory 40 days old is removed rather than
  // revived. Going from 90 to 30 removes it too.
  const retentionDays = Math.min(memory.retentionDays, next.retentionDays);
  const kept = memoriesFor(company, employeeId, { retentionDays }).map(({ id }) => id);
  for (const { id } of memoriesOf(company).where({ employeeId })) {
    if (!kept.includes(id)) forget(company, employeeId, id);
  }
}

/** One that is forgotten already is no failure. */
export function forget(company: CompanyContext, employeeId: string, memoryId: string): void {
  for (const { id } of memoriesOf(company).where({ employeeId })) {
    if (memoryId === 'all' || memoryId === id) memoriesOf(company).remove(id);
  }
  company.store.emptyJournal();
}
