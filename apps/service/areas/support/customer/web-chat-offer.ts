/*
 * Works out what the web chat offers a visitor: questions before the chat, starters, help
 * articles, and whether a message is accepted at all. The functions only read settings and stored
 * data and return plain values for the page to render. Opening hours matter twice, for the
 * questions and for mayWrite.
 */
import type { Language } from '#contracts/language.ts';
import { type HelpArticle, liveArticles } from '#contracts/support/knowledge.ts';
import type { ConversationStarter, WidgetSettings } from '#contracts/support/widget.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import type { StoredConversation } from '#service/areas/support/desk-records.ts';
import { listArticles, matchArticles } from '#service/areas/support/knowledge/articles.ts';
import type { StoredWidget } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { isChatClosed } from './customer-messages.ts';

const MOST_ARTICLES = 8;
/**
 * The order here is the order in which the questions appear.
 */
const QUESTIONS = ['name', 'email', 'phone'] as const;

export interface Question {
  name: (typeof QUESTIONS)[number];
  isRequired: boolean;
}

export interface Starter {
  kind: ConversationStarter['kind'];
  label: string;
  hint: string;
}

/** Whoever leaves a message while nobody is there may always say how to reach them. */
export function questionsOf({ prechat }: WidgetSettings, isClosed: boolean): Question[] {
  return QUESTIONS.flatMap((name) => {
    const mode = prechat.enabled ? prechat[name] : 'off';
    // With the questions switched off and the chat closed, name and email are still asked, both
    // optional, and phone is not. A mode of required is kept whether open or closed.
    const isAsked = mode !== 'off' || (isClosed && name !== 'phone');
    return isAsked ? { name, isRequired: mode === 'required' } : [];
  });
}

export function startersOf({ experience }: WidgetSettings, language: Language): Starter[] {
  // A label missing in one language is borrowed from the other, so that the button has words. A
  // hint is not borrowed and may stay empty.
  const worded = ({ labelEn, labelAr, hintEn, hintAr }: ConversationStarter) =>
    language === 'ar'
      ? { label: labelAr || labelEn, hint: hintAr }
      : { label: labelEn || labelAr, hint: hintEn };
  // Starters of kind message stay in any case. Each other kind needs the setting of the same name,
  // so a starter for a feature that is off disappears.
  return experience.starters
    .filter(({ kind }) => kind === 'message' || experience[kind])
    .map((starter) => ({ kind: starter.kind, ...worded(starter) }));
}

/** The first ones, for a visitor who has not searched yet. */
export function articlesToOffer(company: CompanyContext, language: Language): HelpArticle[] {
  // Filtered before the cut, so articles in another language do not use up the eight places.
  return liveArticles(listArticles(company))
    .filter((article) => article.language === 'any' || article.language === language)
    .slice(0, MOST_ARTICLES);
}

export function findArticles(company: CompanyContext, query: string): HelpArticle[] {
  const live = liveArticles(listArticles(company));
  // Going through the matches first keeps their order, and a match that is not live drops out.
  return matchArticles(company, query).flatMap(({ id }) => live.filter((one) => one.id === id));
}

/** While closed a widget may take no new conversations. Who is in one can finish it. */
export function mayWrite(
  company: CompanyContext,
  { channelId, settings }: StoredWidget,
  conversation: StoredConversation | undefined,
): boolean {
  // Closed and without the form, someone with an unfinished conversation may still write, while a
  // newcomer or someone whose conversation is finished may not.
  const isUnderWay = conversation && !isFinished(conversation);
  const takesMessages = settings.offlineBehavior === 'form' || !isChatClosed(company, channelId);
  return takesMessages || Boolean(isUnderWay);
}
