/*
 * Gives support journeys the inbox's address, its reply box and a customer who writes.
 * `customerWrites` skips the website and hands its lines straight to the service, all in one
 * transaction.
 */
import type { Page } from 'playwright';
import { receiveMessage } from '#service/areas/support/customer/customer-messages.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import type { RunningApp } from '#tests/support/app.ts';

export const INBOX = '/app/sample/support/inbox';

export const deskOf = (service: RunningApp['service']) => ({
  ...service,
  organizationId: SAMPLE_COMPANY_ID,
});

export const replyBoxOf = (page: Page) => page.locator('.sup-composer textarea');

/** In the website chat, a line a second up to now. Gives the conversation's id. */
export function customerWrites(service: RunningApp['service'], name: string, ...lines: string[]) {
  const from = { handle: name, displayName: name };
  // Bound because it is called from another object below and would lose its clock.
  const after = service.clock.after.bind(service.clock);
  const now = service.clock.now();
  return service.store.transaction(() => {
    const messages = lines.map((body, index) => {
      // Each line gets a clock of its own. Of three lines, the first is dated two seconds ago, the
      // second one second ago, the last now.
      const clock = { after, now: () => now - 1000 * (lines.length - 1 - index) };
      return receiveMessage(
        { ...deskOf(service), clock },
        { channelId: supportId('channel web'), from, body },
      );
    });
    return messages[0]?.conversationId ?? '';
  });
}
