/*
 * Registers the HTTP routes for canned replies, help articles and knowledge gaps. Writes to the
 * first two go through recordWrites, whose prepare hooks hold the rules that need a look at the
 * other records: a shortcut is used once, and the number of published articles is limited.
 * Creating an article can also close the gap it answers, which links these routes to the gap
 * functions.
 */
import type { Hono } from 'hono';
import { type ArticleInput, SUPPORT_RULE_CALLS } from '#contracts/support/rule-calls.ts';
import { recordWrites } from '#service/areas/support/settings/record-writes.ts';
import { cannedRepliesOf, helpArticlesOf, IN_USE } from '#service/areas/support/setup-records.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { demand, requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { listArticles, matchArticles } from './articles.ts';
import { isLiveArticle, listGaps, resolveGap } from './gaps.ts';

const MAX_PUBLISHED = 200;

const cannedWrites = recordWrites({
  kind: 'canned-reply',
  recordsOf: cannedRepliesOf,
  prepare(company, reply) {
    const { shortcut } = reply;
    // Only replies matching IN_USE compete for a shortcut, and a reply without one competes with
    // nobody.
    const same = shortcut ? cannedRepliesOf(company).where({ ...IN_USE, shortcut }) : [];
    // The reply's own record is passed over, or saving it with its shortcut unchanged would be
    // refused.
    if (same.some(({ id }) => id !== reply.id)) {
      throw conflict('SHORTCUT_TAKEN', 'Another reply has this shortcut.');
    }
    return reply;
  },
});

const articleWrites = recordWrites({
  kind: 'help-article',
  recordsOf: helpArticlesOf,
  prepare(company, article, before) {
    // Only the step into published is limited. With 200 published, the next one is refused, while
    // edits to those already out still pass.
    const isGoingOut = article.status === 'published' && before?.status !== 'published';
    const published = helpArticlesOf(company).count({ ...IN_USE, status: 'published' });
    if (isGoingOut && published >= MAX_PUBLISHED) {
      throw conflict('TOO_MANY_ARTICLES', 'Archive or unpublish another article first.');
    }
    return article;
  },
});

export function serveKnowledge(company: Hono<ServiceEnv>): void {
  const serve = serving(company, SUPPORT_RULE_CALLS);
  const reads = requires('support.read', 'support.approve', 'support.admin');
  const edits = requires('support.approve', 'support.admin');
  const [canned, articles] = ['support/canned-replies', 'support/help-articles'] as const;

  serve(`POST ${canned}`, edits, (c, { input }) => cannedWrites.create(c.var, input));
  serve(`PUT ${canned}/:id`, edits, (c, { id, input }) => cannedWrites.update(c.var, id, input));
  serve(`POST ${canned}/:id/archive`, edits, (c, { id }) => cannedWrites.archive(c.var, id));

  serve(`GET ${articles}`, reads, (c) => listArticles(c.var));
  serve(`POST ${articles}`, edits, (c, { input }) => createArticle(c.var, input));
  // answersGapId is split off so that it is not written into the article. updatedAt comes last and
  // therefore overrides anything sent under that name.
  serve(`PUT ${articles}/:id`, edits, (c, { id, input: { answersGapId, ...sent } }) =>
    articleWrites.update(c.var, id, { ...sent, updatedAt: timestamp(c.var.clock) }),
  );
  serve(`POST ${articles}/:id/archive`, edits, (c, { id }) => articleWrites.archive(c.var, id));
  serve(`POST ${articles}/test`, edits, (c, { input }) => matchArticles(c.var, input.question));

  // Gaps quote customers: they are for those who may read conversations.
  serve('GET support/knowledge-gaps', edits, (c) => {
    // Asked for in addition to the edit rights of the route, and before any gap is read.
    demand(c.var, 'support.read');
    return listGaps(c.var);
  });
  serve('POST support/knowledge-gaps/:id/resolve', edits, (c, { id, input }) => {
    demand(c.var, 'support.read');
    return resolveGap(c.var, id, input);
  });
}

/** A draft is kept, but answers nobody yet: its gap stays open. */
function createArticle(caller: MemberContext, { answersGapId, ...fields }: ArticleInput) {
  // The article is created first because the gap needs its id.
  const article = articleWrites.create(caller, { ...fields, updatedAt: timestamp(caller.clock) });
  // resolveGap throws for an article that is not live. Without this test, saving a draft would end
  // in a conflict although the article had already been created.
  if (answersGapId && isLiveArticle(caller, article.id)) {
    resolveGap(caller, answersGapId, { action: 'answer', articleId: article.id });
  }
  return article;
}
