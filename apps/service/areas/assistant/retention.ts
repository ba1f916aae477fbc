import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { forgetProposalsOf } from './approvals.ts';
import { assistantSettingsOf } from './assistant-settings.ts';
import { messagesOf, type StoredThread, threadsOf } from './threads.ts';

const keptMs = (company: CompanyContext) => assistantSettingsOf(company).retentionDays * DAY_MS;

/** Now, and whenever another one is due. */
export function applyRetention(company: CompanyContext): void {
  deleteExpired(company);
  planNextDeletion(company);
}

export const expiring = defineJob<object>({
  name: 'assistant/expire-threads',
  run: deleteExpired,
  planNext: planNextDeletion,
});

/** The conversations whose last message is older than the company keeps them. */
function deleteExpired(company: CompanyContext): void {
  for (const { id } of threadsOlderThan(company, keptMs(company))) {
    const messages = messagesOf(company);
    for (const message of messages.where({ threadId: id })) messages.remove(message.id);
    forgetProposalsOf(company, id);
    threadsOf(company).remove(id);
  }
  company.store.emptyJournal();
}

export function threadsOlderThan(company: CompanyContext, ms: number): StoredThread[] {
  return threadsOf(company).where({ lastMessageAt: { upTo: timestamp(company.clock, -ms) } });
}

function planNextDeletion(company: CompanyContext): void {
  const [oldest] = threadsOf(company).where({}, { orderBy: 'lastMessageAt', limit: 1 });
  const since = oldest ? Date.parse(oldest.lastMessageAt) : company.clock.now();
  const inMs = since + keptMs(company) - company.clock.now();
  // What could not be deleted is tried again the next day.
  expiring.schedule(company, {}, { inMs: inMs > 0 ? inMs : DAY_MS, key: 'next' });
}
