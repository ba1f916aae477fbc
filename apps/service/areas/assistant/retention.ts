import { DAY_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { assistantSettingsOf } from './assistant-settings.ts';
import { messagesOf, threadsOf } from './threads.ts';

/** Deletes the conversations whose last message is older than the company keeps them. */
export function applyRetention(company: CompanyContext): void {
  const keptMs = assistantSettingsOf(company).retentionDays * DAY_MS;
  for (const { id, lastMessageAt } of threadsOf(company).where({}, { orderBy: 'lastMessageAt' })) {
    const inMs = Date.parse(lastMessageAt) + keptMs - company.clock.now();
    if (inMs > 0) {
      expiring.schedule(company, {}, { inMs, key: 'next' });
      return;
    }
    const messages = messagesOf(company);
    for (const message of messages.where({ threadId: id })) messages.remove(message.id);
    threadsOf(company).remove(id);
  }
  expiring.schedule(company, {}, { inMs: keptMs, key: 'next' });
}

export const expiring = defineJob<object>({
  name: 'assistant/expire-threads',
  run: (company) => applyRetention(company),
});
