/*
 * Types for help articles, unanswered questions and trial matches, with the filter that picks the
 * live articles. Its lists and pattern also feed the schemas in rule-calls.ts.
 */
import type { Open } from '#contracts/open-set.ts';

export const CONTENT_LANGUAGES = ['any', 'ar', 'en'] as const;
export const ARTICLE_STATUSES = ['draft', 'published'] as const;

export type ContentLanguage = (typeof CONTENT_LANGUAGES)[number];

export interface HelpArticle {
  id: string;
  title: string;
  body: string;
  language: ContentLanguage;
  status: (typeof ARTICLE_STATUSES)[number];
  position: number;
  reviewBy: string | null;
  /** Its review date has passed. */
  expired: boolean;
  updatedAt: string;
  version: number;
}

/** A question for which the AI Employee had no answer. */
export interface KnowledgeGap {
  id: string;
  question: string;
  language: ContentLanguage;
  status: Open<'open' | 'answered' | 'dismissed'>;
  occurrences: number;
  lastSeenAt: string;
  articleId: string | null;
}

export interface HelpTryMatch {
  id: string;
  title: string;
  excerpt: string;
  /** From 0 to 1. */
  score: number;
}

/**
 * Trusts `expired` as delivered and does not compare `reviewBy` with today, so an article loaded
 * earlier stays live until it is loaded again.
 */
export function liveArticles(articles: readonly HelpArticle[]): HelpArticle[] {
  return articles.filter(({ status, expired }) => status === 'published' && !expired);
}

/**
 * One to 40 characters: "hi-2" passes, "-hi" and "Hi" do not.
 */
export const SHORTCUT_PATTERN = /^[a-z0-9][a-z0-9_-]{0,39}$/;
