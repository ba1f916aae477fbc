/*
 * Stores the sample's routing rules, help articles and unanswered questions, and gives the website
 * widget its first version. Ids are built from each entry's place in its list, so moving an entry
 * gives its content another id. The widget and the studio hours come from the basic setup, which
 * has to run before this.
 */
import type { RoutingRule } from '#contracts/support/routing.ts';
import { noteGap } from '#service/areas/support/knowledge/gaps.ts';
import { languageOf } from '#service/areas/support/knowledge/keywords.ts';
import { addVersion } from '#service/areas/support/settings/widgets/publishing.ts';
import { helpArticlesOf, routingRulesOf, widgetsOf } from '#service/areas/support/setup-records.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleActor } from '#service/sample/people.ts';
import { supportId } from './sample-setup.ts';

/**
 * Order matters, since later rules override earlier ones and a rule may end the run. A message
 * with both "leak" and "refund" becomes urgent by the first rule, goes to Billing by the second
 * with the tags repair and refund, and never reaches the third.
 */
const RULES: Pick<RoutingRule, 'name' | 'conditions' | 'actions' | 'stopProcessing'>[] = [
  {
    name: 'Water damage comes first',
    conditions: [{ field: 'keyword', op: 'contains', value: 'leak' }],
    actions: { priority: 'urgent', addTags: ['repair'] },
    stopProcessing: false,
  },
  {
    name: 'Refunds go to Billing',
    conditions: [{ field: 'keyword', op: 'contains', value: 'refund' }],
    actions: { queueId: supportId('queue billing'), addTags: ['refund'] },
    stopProcessing: true,
  },
  {
    name: 'Clients’ mail after hours',
    conditions: [
      { field: 'channel', op: 'is', value: 'email' },
      { field: 'known_customer', op: 'is', value: true },
      { field: 'business_hours', op: 'closed', value: supportId('hours studio') },
    ],
    actions: { priority: 'high' },
    stopProcessing: true,
  },
];

/**
 * The last number sets two dates: the review is due that many days from now, and the last update
 * lies 210 days before the review. With 120 the article was updated 90 days ago, with 200 only 10
 * days ago. With -12 the review has been overdue for 12 days and the text is 222 days old.
 */
const ARTICLES: [title: string, body: string, reviewInDays: number][] = [
  [
    'Delivery times and areas',
    'We deliver across the Emirates. Pieces in stock arrive within five working days; made-to-order furniture takes six to eight weeks.',
    120,
  ],
  [
    'Warranty and repairs',
    'Joinery carries a five-year warranty, upholstery two years. Send us photos of the damage and we will arrange a repair.',
    200,
  ],
  [
    'مواعيد التوصيل ومناطقه',
    'نوصّل إلى جميع الإمارات. تصل القطع المتوفرة خلال خمسة أيام عمل، ويستغرق الأثاث المصنوع حسب الطلب من ستة إلى ثمانية أسابيع.',
    120,
  ],
  ['Last season’s offer', 'Outdoor furniture is 15% off until the end of the season.', -12],
];

/**
 * Each entry is noted separately, so the question about instalments is noted three times and the
 * Arabic one once.
 */
const UNANSWERED = [
  'Can I pay in instalments?',
  'Can I pay in instalments?',
  'Can I pay in instalments?',
  'هل تستقبلون الأثاث القديم؟',
];

/** After the conversations, whose stories say themselves where they went. */
export function addSampleRules(company: CompanyContext): void {
  const record = (key: string) => ({ id: supportId(key), version: 1, archived: false });
  for (const [index, rule] of RULES.entries()) {
    // Gives 10, 20 and 30, which leaves room to put a rule between two others without renumbering.
    const position = (index + 1) * 10;
    routingRulesOf(company).save({ ...record(`rule ${index}`), ...rule, position, enabled: true });
  }
  for (const [position, [title, body, reviewInDays]] of ARTICLES.entries()) {
    helpArticlesOf(company).save({
      ...record(`article ${position}`),
      title,
      body,
      position,
      language: languageOf(title),
      status: 'published',
      reviewBy: timestamp(company.clock, reviewInDays * DAY_MS).slice(0, 10),
      updatedAt: timestamp(company.clock, (reviewInDays - 210) * DAY_MS),
    });
  }
  for (const question of UNANSWERED) noteGap(company, question);
  const widget = widgetsOf(company).get(supportId('widget website'));
  // Dated 40 days back, before the earliest of the widget's sample events, which reach back 29
  // days.
  addVersion(sampleActor(company, 'admin', { daysAgo: 40 }), widget, 'initial');
}
