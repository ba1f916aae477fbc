/*
 * Checks what is sent to the calls for routing rules, canned replies, help articles and knowledge
 * gaps, and pairs each call with the type of its answer. Small field schemas are combined into
 * bodies, and the table at the end binds each body to a method and path. Create and update share
 * one body, to which the update adds `version`, so a rule changed there applies to both. Answers
 * are given as types only, with no schema beside them.
 */
import { z } from 'zod';
import { isDay } from '#contracts/calendar-days.ts';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { wholeIn } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import {
  ARTICLE_STATUSES,
  CONTENT_LANGUAGES,
  type HelpArticle,
  type HelpTryMatch,
  type KnowledgeGap,
  SHORTCUT_PATTERN,
} from './knowledge.ts';
import type { SupportOverview, SupportReadiness } from './readiness.ts';
import {
  CONDITION_FIELDS,
  CONDITION_OPERATORS,
  operatorsOf,
  type RerouteResult,
  type RoutingRule,
  type RoutingTestResult,
} from './routing.ts';
import { SUPPORT_CHANNELS, SUPPORT_TAG_PATTERN } from './support.ts';
import {
  ARTICLE_POSITIONS,
  KNOWLEDGE_LENGTHS,
  MAX_CONDITIONS,
  SETUP_LENGTHS,
} from './support-limits.ts';
import { TICKET_PRIORITIES } from './tickets.ts';

const name = visibleName({ max: SETUP_LENGTHS.name });
const version = z.int();
/**
 * A missing key means no value, while an empty string is refused, so a form must leave the key out
 * instead of sending "".
 */
const optional = z.string().min(1).max(253).optional();
const priority = z.enum(TICKET_PRIORITIES).optional();
const language = z.enum(CONTENT_LANGUAGES);
const tag = z.string().regex(SUPPORT_TAG_PATTERN);
/**
 * An empty list is refused as well: without tags the key is left out. This keeps `addTags: []`
 * from counting as a rule's only action.
 */
const addTags = z.array(tag).min(1).max(10).optional();

/**
 * The enum takes any operator of any field, so the first refinement checks the pair: `domain` with
 * `ends_with` passes, `channel` with `ends_with` does not. The second allows a boolean for
 * `known_customer` alone, so the text "true" fails there. A `business_hours` condition still needs
 * a text value, although its operator already says open or closed.
 */
const Condition = z
  .object({
    field: z.enum(CONDITION_FIELDS),
    op: z.enum(Object.values(CONDITION_OPERATORS).flat()),
    value: z.union([z.boolean(), z.string().trim().min(1).max(253)]),
  })
  .refine(({ field, op }) => operatorsOf(field).includes(op), 'Not an operator of this field')
  .refine(
    ({ field, value }) => (field === 'known_customer') === (typeof value === 'boolean'),
    'Not a value of this field',
  );

/**
 * Every action is optional, so `{}` would pass without the refinement. It counts keys after
 * parsing, when unknown ones are already dropped, so `{ foo: 1 }` fails too. An empty list of
 * conditions is valid and matches every conversation.
 */
const RuleBody = z.object({
  name,
  position: z.int().min(0),
  enabled: z.boolean(),
  stopProcessing: z.boolean(),
  conditions: z.array(Condition).max(MAX_CONDITIONS),
  actions: z
    .object({
      inboxId: optional,
      queueId: optional,
      teamId: optional,
      slaId: optional,
      priority,
      addTags,
    })
    .refine((actions) => Object.keys(actions).length > 0, 'A rule needs an action'),
});

/**
 * `language` is free text here, not one of the content languages, and `text` may be empty.
 */
const TestBody = z.object({
  channel: z.enum(SUPPORT_CHANNELS),
  channelId: optional,
  widgetId: optional,
  domain: optional,
  language: optional,
  brand: optional,
  knownCustomer: z.boolean(),
  text: z.string().max(2000),
});

/**
 * No shortcut is null, since the pattern refuses "". Unlike a rule's, these actions may be `{}`,
 * for a reply that only brings text.
 */
const CannedBody = z.object({
  name,
  shortcut: z.string().regex(SHORTCUT_PATTERN).nullable(),
  body: z.string().trim().min(1).max(KNOWLEDGE_LENGTHS.reply),
  language,
  actions: z.object({
    status: z.enum(['in_progress', 'waiting', 'resolved']).optional(),
    priority,
    addTags,
  }),
});

/**
 * `reviewBy` must be sent, with null for no review date. `answersGapId` is not a field of the
 * stored article's type; it names a knowledge gap along with the article.
 */
const ArticleBody = z.object({
  title: visibleName({ max: KNOWLEDGE_LENGTHS.title }),
  body: z.string().trim().min(1).max(KNOWLEDGE_LENGTHS.body),
  language,
  status: z.enum(ARTICLE_STATUSES),
  position: wholeIn(ARTICLE_POSITIONS),
  reviewBy: z.string().refine(isDay, 'Not a date').nullable(),
  answersGapId: optional,
});

/**
 * `action` selects the shape, so an answer without an `articleId` fails while a dismissal needs
 * nothing more.
 */
const Resolution = z.discriminatedUnion('action', [
  z.object({ action: z.literal('dismiss') }),
  z.object({ action: z.literal('answer'), articleId: z.string() }),
]);

export type ArticleInput = z.output<typeof ArticleBody>;
export type CannedInput = z.output<typeof CannedBody>;
export type GapResolution = z.output<typeof Resolution>;

/** Where conversations go, what they are answered with, and whether the desk is ready for them. */
export const SUPPORT_RULE_CALLS = {
  'GET support/overview': gives<SupportOverview>(),
  'GET support/readiness': gives<SupportReadiness>(),
  'POST support/reroute': takes(z.object({ queueId: optional })).gives<RerouteResult>(),

  'GET support/routing-rules': gives<RoutingRule[]>(),
  'POST support/routing-rules': takes(RuleBody).gives<Unread>(),
  'PUT support/routing-rules/:id': takes(RuleBody.extend({ version })).gives<Unread>(),
  'POST support/routing-rules/:id/archive': gives<Unread>(),
  'POST support/routing-rules/reorder': takes(
    z.object({ ids: z.array(z.string()) }),
  ).gives<Unread>(),
  'POST support/routing-rules/test': takes(TestBody).gives<RoutingTestResult>(),

  'POST support/canned-replies': takes(CannedBody).gives<Unread>(),
  'PUT support/canned-replies/:id': takes(CannedBody.extend({ version })).gives<Unread>(),
  'POST support/canned-replies/:id/archive': gives<Unread>(),

  'GET support/help-articles': gives<HelpArticle[]>(),
  'POST support/help-articles': takes(ArticleBody).gives<Unread>(),
  'PUT support/help-articles/:id': takes(ArticleBody.extend({ version })).gives<Unread>(),
  'POST support/help-articles/:id/archive': gives<Unread>(),
  'POST support/help-articles/test': takes(
    z.object({ question: z.string().trim().min(2).max(KNOWLEDGE_LENGTHS.question) }),
  ).gives<HelpTryMatch[]>(),

  'GET support/knowledge-gaps': gives<KnowledgeGap[]>(),
  'POST support/knowledge-gaps/:id/resolve': takes(Resolution).gives<Unread>(),
};

export type SupportRuleCalls = typeof SUPPORT_RULE_CALLS;
