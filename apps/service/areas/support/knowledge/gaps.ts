/*
 * Collects customers' questions as knowledge gaps, lists and closes them, and removes a
 * conversation's wording again. noteGap merges questions with the same keywords into one record
 * whose askedIn tells which conversations asked; a gap without askedIn is tied to no customer.
 * That list decides who may see a gap, whose wording is shown and what is forgotten.
 * forgetInTitles and noteTitlesOf also find articles through it, so they have to run before
 * forgetGapsOf takes the conversation's entries away.
 */
import { randomUUID } from 'node:crypto';
import { type KnowledgeGap, liveArticles } from '#contracts/support/knowledge.ts';
import type { GapResolution } from '#contracts/support/rule-calls.ts';
import { titleFromQuestion } from '#rules/support/question-title.ts';
import { conversationsOf } from '#service/areas/support/desk-records.ts';
import { conversationTest } from '#service/areas/support/inbox-readers.ts';
import {
  borrowedTitlesOf,
  helpArticlesOf,
  knowledgeGapsOf,
  type StoredGap,
} from '#service/areas/support/setup-records.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { digest } from '#service/frame/secrets.ts';
import { renameInAudit } from '#service/records/audit.ts';
import { listArticles } from './articles.ts';
import { keywordsOf, languageOf } from './keywords.ts';

const RECENTLY_CLOSED = 10;
const MOST_ASKERS = 50;

/** The open ones, the most asked first; then the last few that were closed. */
export function listGaps(reader: MemberContext): KnowledgeGap[] {
  const mayRead = conversationTest(reader, reader.account.id);
  const gaps = knowledgeGapsOf(reader)
    .where({}, { orderBy: 'lastSeenAt', descending: true })
    .flatMap((gap) => {
      // The reader sees the wording from the first conversation open to them, since the stored
      // question may come from one that is not.
      const asked = gap.askedIn?.find(({ conversationId }) => {
        const conversation = conversationsOf(reader).find(conversationId);
        return conversation && mayRead(conversation);
      });
      // A gap whose conversations are all closed to the reader is dropped; one without askedIn is
      // shown as stored.
      return asked || !gap.askedIn
        ? shown({ ...gap, ...(asked && { question: asked.question }) })
        : [];
    });
  const open = gaps.filter(({ status }) => status === 'open');
  const closed = gaps.filter(({ status }) => status !== 'open').slice(0, RECENTLY_CLOSED);
  // The sort is stable, so gaps asked equally often stay in order of when they were last seen, the
  // latest first.
  return [...open.sort((a, b) => b.occurrences - a.occurrences), ...closed];
}

/** The same words in another order are the same question. A dismissed one stays dismissed. */
export function noteGap(company: CompanyContext, question: string, conversationId?: string): void {
  const gistOf = (text: string) => [...keywordsOf(text)].sort().join(' ');
  const gist = gistOf(question);
  // A question of filler words only, such as "How are you?", leaves no gist and is not noted.
  if (!gist) return;
  const gaps = knowledgeGapsOf(company);
  const known = gaps.all().find((gap) => gistOf(gap.question) === gist);
  // One of the company's own wording is nobody's.
  const isTheirs = conversationId && (!known || known.askedIn);
  // The first fifty entries are kept; later ones raise occurrences only.
  const askedIn = isTheirs
    ? [...(known?.askedIn ?? []), { conversationId, question }].slice(0, MOST_ASKERS)
    : undefined;
  // An answered gap opens again and loses its article, as the question has come back. The first
  // wording and the id stay.
  gaps.save({
    id: known?.id ?? randomUUID(),
    question: known?.question ?? question,
    language: languageOf(question),
    status: known?.status === 'dismissed' ? 'dismissed' : 'open',
    occurrences: (known?.occurrences ?? 0) + 1,
    lastSeenAt: timestamp(company.clock),
    articleId: null,
    ...(askedIn && { askedIn }),
  });
}

/** Others may have asked the same: then theirs is the question. */
export function forgetGapsOf(company: CompanyContext, conversationId: string): void {
  const gaps = knowledgeGapsOf(company);
  for (const { id, askedIn } of gaps.all()) {
    const others = askedIn?.filter((asked) => asked.conversationId !== conversationId);
    // Gaps without askedIn, and those this conversation never asked, are left untouched.
    if (!others || others.length === askedIn?.length) continue;
    const [next] = others;
    if (next) gaps.update(id, { askedIn: others, question: next.question });
    else gaps.remove(id);
  }
}

/** An article that still bears their question as its title takes its own first words instead. */
export function forgetInTitles(company: CompanyContext, conversationId: string): void {
  for (const { id, title, body } of articlesTitledBy(company, conversationId)) {
    helpArticlesOf(company).update(id, { title: titleFromQuestion(body) });
    renameInAudit(company, title, titleFromQuestion(body));
  }
}

/** So that erasing them later still finds the titles, which the company has published as its own. */
export function noteTitlesOf(company: CompanyContext, conversationId: string): void {
  // Only a digest of the title is stored, enough to recognise it later without keeping the
  // customer's words.
  for (const { id, title } of articlesTitledBy(company, conversationId))
    borrowedTitlesOf(company).save({ id, conversationId, titleDigest: digest(title) });
}

function articlesTitledBy(company: CompanyContext, conversationId: string) {
  const articles = helpArticlesOf(company);
  // Only gaps that no other conversation shares count here, and only articles whose title still
  // equals the one derived from the question.
  const asked = knowledgeGapsOf(company)
    .all()
    .filter(({ askedIn }) => askedIn?.every((one) => one.conversationId === conversationId))
    .flatMap(({ question }) => articles.where({ title: titleFromQuestion(question) }));
  const noted = borrowedTitlesOf(company)
    .where({ conversationId })
    .flatMap(({ id, titleDigest }) => {
      // A different digest means the article has been retitled since, so it no longer bears the
      // customer's words.
      const article = articles.find(id);
      return article && digest(article.title) === titleDigest ? [article] : [];
    });
  // An article can stand in both lists; the callers then write the same values twice.
  return [...asked, ...noted];
}

/**
 * Takes askedIn off, so that conversation ids and other askers' wording do not leave with the gap.
 */
function shown({ askedIn, ...gap }: StoredGap): KnowledgeGap {
  return gap;
}

export function isLiveArticle(company: CompanyContext, articleId: string): boolean {
  return liveArticles(listArticles(company)).some(({ id }) => id === articleId);
}

export function resolveGap(company: CompanyContext, id: string, how: GapResolution): KnowledgeGap {
  const gaps = knowledgeGapsOf(company);
  if (how.action === 'dismiss')
    return shown(gaps.update(id, { status: 'dismissed', articleId: null }));
  // Checked before the update, so a refused answer leaves the gap as it was.
  if (!isLiveArticle(company, how.articleId)) {
    throw conflict('ARTICLE_NOT_LIVE', 'This article is not published, or is due for review.');
  }
  return shown(gaps.update(id, { status: 'answered', articleId: how.articleId }));
}
