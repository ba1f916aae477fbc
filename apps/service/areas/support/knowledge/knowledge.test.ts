/*
 * These tests drive the support desk's help articles and knowledge gaps through a started test
 * service. The first follows one question: customers ask it, the AI hands over, a gap collects the
 * wordings, and publishing an article closes the gap and lets the AI answer. The second checks the
 * limit on published articles and the refusal of a shortcut already in use. Setup writes straight
 * to the records, while the actions under test go through the signed-in owner's calls.
 */
import { expect, test } from 'vitest';
import type { SupportRuleCalls } from '#contracts/support/rule-calls.ts';
import { receiveMessage } from '#service/areas/support/customer/customer-messages.ts';
import { conversationsOf, messagesOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { helpArticlesOf, queuesOf } from '#service/areas/support/setup-records.ts';
import { startTestService } from '#service/testing/test-service.ts';

const ARTICLE = {
  title: 'Gift cards',
  body: 'Ask at the showroom.',
  language: 'en',
  status: 'published',
  position: 0,
  reviewBy: null,
} as const;

async function start() {
  const service = await startTestService();
  return { service, desk: (await service.signIn('owner')).calls<SupportRuleCalls>() };
}

test('what the AI Employee cannot answer becomes a gap, and the article for it the answer', async () => {
  const { service, desk } = await start();
  queuesOf(service).update(supportId('queue general'), { routingMode: 'least_busy' });
  async function ask(handle: string, body: string) {
    const channelId = supportId('channel web');
    const { conversationId } = receiveMessage(service, { channelId, from: { handle }, body });
    // Replies are read only once the service clock has moved on 2000 ms. With no outbound message
    // the second item is undefined.
    await service.clock.advance(2000);
    const replies = messagesOf(service).where({ conversationId, direction: 'outbound' });
    return [conversationsOf(service).get(conversationId).aiState, replies[0]?.body];
  }
  // Reads the list afresh on each call, so a later call sees the new status. The pattern is
  // case-sensitive: it fits "Do you sell gift cards?" but not "Gift cards: do you sell?".
  const findGap = async () =>
    (await desk('GET support/knowledge-gaps')()).find((gap) => /gift/.test(gap.question));

  expect((await ask('a', 'Do you sell gift cards?\n\nAnn, Harbour Books'))[0]).toBe('handed_off');
  // The subject holds only the first paragraph, without the signature after the blank line.
  const [ticket] = ticketsOf(service).where({ subject: 'Do you sell gift cards?' });
  // Handing over does not count as a first response.
  expect(ticket?.sla.firstResponseAt).toBeNull();
  await ask('b', 'Gift cards: do you sell?');
  const gap = await findGap();
  // Two customers with different wordings add up to one gap, not two.
  expect(gap).toMatchObject({ status: 'open', occurrences: 2 });
  const expired = { action: 'answer', articleId: supportId('article 3') } as const;
  await expect(
    desk('POST support/knowledge-gaps/:id/resolve')(gap?.id ?? '', expired),
  ).rejects.toMatchObject({
    code: 'ARTICLE_NOT_LIVE',
  });

  // Naming the gap while creating the article is enough to close it; no resolve call follows.
  const { id } = await desk('POST support/help-articles')({ ...ARTICLE, answersGapId: gap?.id });
  expect(await findGap()).toMatchObject({ status: 'answered', articleId: id });
  expect(await ask('c', 'Do you sell gift cards?')).toEqual([
    'active',
    expect.stringContaining(ARTICLE.body),
  ]);
  expect(await desk('POST support/help-articles/test')({ question: 'outdoor season' })).toEqual([]);
  expect(
    await desk('POST support/help-articles/test')({ question: 'ما مواعيد توصيل الطلب؟' }),
  ).toMatchObject([{ id: supportId('article 2') }]);
});

test('no more than 200 articles are published, and no shortcut is given twice', async () => {
  const { service, desk } = await start();
  const model = helpArticlesOf(service).get(supportId('article 0'));
  // Saving copies directly to the records fills the store to 200 without passing the route that
  // enforces the limit.
  while (helpArticlesOf(service).count({}) < 200) {
    helpArticlesOf(service).save({ ...model, id: crypto.randomUUID() });
  }
  // At the limit, saving article 0 again and adding a draft both succeed; only publishing that
  // draft is refused.
  await desk('PUT support/help-articles/:id')(model.id, { ...ARTICLE, version: 1 });
  const { id } = await desk('POST support/help-articles')({ ...ARTICLE, status: 'draft' });
  await expect(
    desk('PUT support/help-articles/:id')(id, { ...ARTICLE, version: 1 }),
  ).rejects.toMatchObject({
    code: 'TOO_MANY_ARTICLES',
  });
  await expect(
    desk('POST support/canned-replies')({
      name: 'Hi',
      shortcut: 'hello',
      body: 'Hi',
      language: 'en',
      actions: {},
    }),
  ).rejects.toMatchObject({ code: 'SHORTCUT_TAKEN' });
});
