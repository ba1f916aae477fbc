import { KNOWLEDGE_LENGTHS } from '#contracts/support/support-limits.ts';

/** What an article is called at first that answers this question. */
export function titleFromQuestion(question: string): string {
  return question.trim().replace(/\s+/g, ' ').slice(0, KNOWLEDGE_LENGTHS.title);
}
