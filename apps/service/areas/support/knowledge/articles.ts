import { type HelpArticle, type HelpTryMatch, liveArticles } from '#contracts/support/knowledge.ts';
import { helpArticlesOf, IN_USE } from '#service/areas/support/setup-records.ts';
import { companyDay } from '#service/directory/company-day.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { keywordsOf, languageOf } from './keywords.ts';

const MAX_MATCHES = 5;
const EXCERPT_LENGTH = 240;
/** What a word counts that only the body has, beside one of the title. */
const BODY_WEIGHT = 0.6;

/** A review date passes when its day ends in the company's zone. */
export function listArticles(company: CompanyContext): HelpArticle[] {
  const today = companyDay(company);
  return helpArticlesOf(company)
    .where(IN_USE, { orderBy: 'position' })
    .map((article) => ({ ...article, expired: (article.reviewBy ?? today) < today }));
}

/** The live articles in the question's language that share words with it, the best first. */
export function matchArticles(company: CompanyContext, question: string): HelpTryMatch[] {
  const asked = [...keywordsOf(question)];
  return liveArticles(listArticles(company))
    .filter(({ language }) => language === 'any' || language === languageOf(question))
    .map(({ id, title, body }) => {
      const [inTitle, inBody] = [keywordsOf(title), keywordsOf(body)];
      const weigh = (word: string) => (inTitle.has(word) ? 1 : inBody.has(word) ? BODY_WEIGHT : 0);
      const score = asked.reduce((sum, word) => sum + weigh(word) / asked.length, 0);
      return { id, title, excerpt: [...body].slice(0, EXCERPT_LENGTH).join(''), score };
    })
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score)
    .slice(0, MAX_MATCHES);
}
