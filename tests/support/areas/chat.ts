/*
 * Helps journeys through the chat from two sides. Some helpers find and press things on a page;
 * `postAs` and `addLongChat` write through the service, which is quicker for many messages and
 * lets them lie in the past.
 */
import { randomUUID } from 'node:crypto';
import type { Page } from 'playwright';
import { chatApi } from '#communications/chat/chat-api.ts';
import { ChatMessageInput } from '#contracts/communications/chat-forms.ts';
import { placeIn } from '#service/areas/chat/conversations.ts';
import { postMessage } from '#service/areas/chat/messages.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { type SampleKey, sampleActor, samplePerson } from '#service/sample/people.ts';
import type { Service } from '#service/service.ts';
import { signInTo } from '#service/testing/test-service.ts';
import { pageApiIn } from '#tests/support/sign-in.ts';

export const MESSAGES = '/app/sample/messages';

const MESSAGES_A_DAY = 100;

export const composerOf = (page: Page) => page.getByPlaceholder('Write a message…');

export const messageOf = (page: Page, text: string) =>
  page.locator('.app-chat-thread .app-chat-msg', { hasText: text });

/**
 * The name must be the whole text of an element in the row, so a last message that merely mentions
 * it does not match.
 */
export const rowOf = (page: Page, name: string) =>
  page.locator('.app-chat-row', { has: page.getByText(name, { exact: true }) });

export async function say(page: Page, text: string): Promise<void> {
  await composerOf(page).fill(text);
  await composerOf(page).press('Enter');
}

/**
 * Takes the last message with this text, as the same words may stand in the thread more than once.
 * The menu is looked for on the whole page, not inside the message.
 */
export async function chooseFor(page: Page, text: string, action: string): Promise<void> {
  await messageOf(page, text).last().hover();
  await messageOf(page, text).last().getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: action, exact: true }).click();
}

/** Sends as a sample person who has no page open. */
export function postAs(service: Service, key: SampleKey, id: string, body: string, daysAgo = 0) {
  const { accountId, name } = samplePerson(key);
  const company = { ...service, organizationId: SAMPLE_COMPANY_ID };
  // The sender's clock is set back by `daysAgo`, which may be a fraction.
  const sender = { ...sampleActor(company, key, { daysAgo }), account: { id: accountId, name } };
  const input = ChatMessageInput.parse({ body, clientId: randomUUID() });
  return postMessage(sender, placeIn(sender, id), input);
}

/** A group of the owner's, read to its end: "Note 1." to "Note {count}.", a hundred a day. */
export async function addLongChat(service: Service, count: number) {
  const owner = chatApi(SAMPLE_COMPANY_ID, pageApiIn(await signInTo(service, 'owner')));
  const userIds = [samplePerson('manager').accountId];
  const { id } = await owner.createGroup({ title: `${count} notes`, userIds });
  // One transaction holds all the messages, so they are stored together or not at all.
  const messages = await service.store.transaction(() =>
    Array.from({ length: count }, (_, index) => {
      const body = `Note ${index + 1}. ${'The samples are on their way. '.repeat(index % 4)}`;
      // With 250 notes the first lies 2.5 days back and the last 0.01 of a day, about 14 minutes.
      // None is in the future, and they keep their order.
      const daysAgo = (count - index) / MESSAGES_A_DAY;
      // The owner writes notes 1, 4, 7 and so on, the manager the two between.
      return postAs(service, index % 3 ? 'manager' : 'owner', id, body, daysAgo);
    }),
  );
  // Comes after the last post, so that the manager's notes count as read too.
  await owner.markRead(id);
  return { id, messageIds: messages.map((message) => message.id) };
}
