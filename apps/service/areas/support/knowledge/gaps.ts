import { randomUUID } from 'node:crypto';
import { type KnowledgeGap, liveArticles } from '#contracts/support/knowledge.ts';
import type { GapResolution } from '#contracts/support/rule-calls.ts';
import { knowledgeGapsOf } from '#service/areas/support/setup-records.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { listArticles } from './articles.ts';
import { keywordsOf, languageOf } from './keywords.ts';

const RECENTLY_CLOSED = 10;

/** The open ones, the most asked first; then the last few that were closed. */
export function listGaps(company: CompanyContext): KnowledgeGap[] {
  const gaps = knowledgeGapsOf(company).where({}, { orderBy: 'lastSeenAt', descending: true });
  const open = gaps.filter(({ status }) => status === 'open');
  const closed = gaps.filter(({ status }) => status !== 'open').slice(0, RECENTLY_CLOSED);
  return [...open.sort((a, b) => b.occurrences - a.occurrences), ...closed];
}

/** The same words in another order are the same question. A dismissed one stays dismissed. */
export function noteGap(company: CompanyContext, question: string): void {
  const gistOf = (text: string) => [...keywordsOf(text)].sort().join(' ');
  const gist = gistOf(question);
  if (!gist) return;
  const gaps = knowledgeGapsOf(company);
  const known = gaps.all().find((gap) => gistOf(gap.question) === gist);
  gaps.save({
    id: known?.id ?? randomUUID(),
    question: known?.question ?? question,
    language: languageOf(question),
    status: known?.status === 'dismissed' ? 'dismissed' : 'open',
    occurrences: (known?.occurrences ?? 0) + 1,
    lastSeenAt: timestamp(company.clock),
    articleId: null,
  });
}

export function isLiveArticle(company: CompanyContext, articleId: string): boolean {
  return liveArticles(listArticles(company)).some(({ id }) => id === articleId);
}

export function resolveGap(company: CompanyContext, id: string, how: GapResolution): KnowledgeGap {
  const gaps = knowledgeGapsOf(company);
  if (how.action === 'dismiss') return gaps.update(id, { status: 'dismissed', articleId: null });
  if (!isLiveArticle(company, how.articleId)) {
    throw conflict('ARTICLE_NOT_LIVE', 'This article is not published, or is due for review.');
  }
  return gaps.update(id, { status: 'answered', articleId: how.articleId });
}
