/*
 * Converts help articles between the API's shape and the editor's form, and checks the form's
 * values. A stored article or a gap becomes a form, articleProblems judges it, and articleInput
 * turns it into the request. The rest are small helpers for the gap list and match scores. Nothing
 * here keeps state.
 */
import { todayIso } from '#contracts/calendar-days.ts';
import type { HelpArticle, KnowledgeGap } from '#contracts/support/knowledge.ts';
import type { ArticleInput } from '#contracts/support/rule-calls.ts';
import { ARTICLE_POSITIONS, KNOWLEDGE_LENGTHS } from '#contracts/support/support-limits.ts';
import { isWholeIn } from '#contracts/whole-range.ts';
import { titleFromQuestion } from '#rules/support/question-title.ts';
import { isCalendarDate } from '#support/settings/field-rules.ts';

export interface HelpArticleForm
  extends Pick<HelpArticle, 'title' | 'body' | 'language' | 'status' | 'position'> {
  /**
   * An empty string means no review date; the API side uses null.
   */
  reviewBy: string;
}

export const EMPTY_ARTICLE_FORM: HelpArticleForm = {
  title: '',
  body: '',
  language: 'any',
  status: 'draft',
  position: 0,
  reviewBy: '',
};

export function articleToForm(article: HelpArticle): HelpArticleForm {
  const { title, body, language, status, position, reviewBy } = article;
  return { title, body, language, status, position, reviewBy: reviewBy ?? '' };
}

export function articleFormFromGap({
  question,
  language,
}: Pick<KnowledgeGap, 'question' | 'language'>): HelpArticleForm {
  const title = titleFromQuestion(question);
  // Unlike an empty article, which starts as a draft, an answer to a gap starts as published.
  return { ...EMPTY_ARTICLE_FORM, title, language, status: 'published' };
}

export function articleProblems(form: HelpArticleForm) {
  // Measured after trimming, as articleInput trims too: a title of three spaces has length 0 and
  // is unfit.
  const isUnfit = (field: 'title' | 'body') =>
    !isWholeIn(form[field].trim().length, { min: 1, max: KNOWLEDGE_LENGTHS[field] });
  return {
    title: isUnfit('title'),
    body: isUnfit('body'),
    position: !isWholeIn(form.position, ARTICLE_POSITIONS),
    reviewBy: form.reviewBy !== '' && !isCalendarDate(form.reviewBy),
  };
}

export function articleInput(form: HelpArticleForm, answersGapId?: string): ArticleInput {
  return {
    ...form,
    title: form.title.trim(),
    body: form.body.trim(),
    reviewBy: form.reviewBy || null,
    ...(answersGapId && { answersGapId }),
  };
}

export function isReviewDatePassed(date: string): boolean {
  // Compares the dates as text, and strictly, so an article due for review today has not passed
  // yet.
  return isCalendarDate(date) && date < todayIso();
}

export function splitGaps(gaps: readonly KnowledgeGap[]) {
  return {
    open: gaps.filter(({ status }) => status === 'open'),
    closed: gaps.filter(({ status }) => status !== 'open'),
  };
}

export function matchPercent(score: number): number {
  // Clamps before scaling: 0.876 gives 88, 1.3 gives 100, -0.2 gives 0, and NaN or an infinite
  // score gives 0.
  return Number.isFinite(score) ? Math.round(Math.min(1, Math.max(0, score)) * 100) : 0;
}
