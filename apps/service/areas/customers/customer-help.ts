/*
 * Gives the assistant its answers on customers and deals, through skills for the customer at hand,
 * the open pipeline and the newest customers. Each skill states the permission it needs and the
 * words it knows, and its answer builds text in English or Arabic with the helpers of the
 * question. The data comes from calls made with the asker's own context, among them the deal board
 * and customer360For. Stage and event names pass through labelOf on their way into the text.
 */
import type { Deal } from '#contracts/customers/customers.ts';
import type { Language } from '#contracts/language.ts';
import { EVENT_WORDS, eventKeyOf } from '#rules/customers/event-words.ts';
import { STAGE_WORDS, stageKeyOf } from '#rules/customers/stage-words.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { totalInWords } from '#service/areas/finance/currencies.ts';
import type { MemberContext } from '#service/frame/context.ts';
import {
  type AssistantHelp,
  type AssistantSkill,
  cite,
  listed,
  paragraphs,
  plainName,
  type Question,
  type Reply,
  replyList,
} from '#service/records/assistant-help.ts';
import { openRecord } from '#service/records/readable-records.ts';
import { OURS, words } from '#service/records/wish.ts';
import { customer360For } from './customer-360.ts';
import { customers } from './customers.ts';
import { boardFor } from './deals.ts';

const LATEST_EVENTS = 5;

/**
 * One table for both, so labelOf needs no hint of the kind. A key present in both would get the
 * stage's words, as they are spread last.
 */
const LABELS = defineTexts({ ...EVENT_WORDS, ...STAGE_WORDS });

const thisCustomer: AssistantSkill = {
  tool: 'get_customer',
  needs: 'crm.read',
  source: 'crm',
  about: 'customer',
  knows: words(`who doing customer client file recent activity open ticket deal unpaid
    عميل ملف آخر نشاط نشاطات تذاكر مفتوح مفتوحة صفقات`),
  answer: describeCustomer,
};

const pipeline: AssistantSkill = {
  tool: 'get_deal',
  needs: 'sales.read',
  source: 'crm',
  subject: words('deal pipeline صفقة صفقات'),
  knows: words('open sales customer مفتوح مفتوحة مبيعات عميل', OURS),
  names: ['customers'],
  answer(asker, { language, say, table, named }) {
    const board = boardFor(asker);
    // With no customer named in the question every deal is meant; with several, a deal of any of
    // them.
    const isMeant = (deal: Deal) =>
      named.length === 0 || named.some(({ id }) => id === deal.customer_id);
    const won = board.won.filter(isMeant);
    // Each deal takes its stage's name along, since the table shows it once the stages are
    // flattened. The list is then turned round so that the last stage leads: stages with deals 1,
    // 2 and then 3 come out as 3, 2, 1.
    const open = board.stages
      .flatMap(({ name: stage, deals }) =>
        deals.filter(isMeant).map((deal) => ({ ...deal, stage })),
      )
      .toReversed();
    // Count and sum come from the filtered list, so they agree with the table when a customer is
    // named.
    const total = `${open.length} (${totalInWords(asker, open, language)})`;
    const wonTotal = totalInWords(asker, won, language);
    return {
      text: paragraphs(
        open.length > 0
          ? say(
              `Open deals: ${total}. The furthest on:`,
              `الصفقات المفتوحة: ${total}. أكثرها تقدمًا:`,
            )
          : say('No deal is open.', 'لا توجد صفقات مفتوحة.'),
        table(open, {
          [say('Deal', 'الصفقة')]: ({ name }) => name,
          [say('Customer', 'العميل')]: ({ customer_name: name }) => name ?? '—',
          [say('Stage', 'المرحلة')]: ({ stage }) => labelOf(stageKeyOf(stage), language),
          [say('Value', 'القيمة')]: (deal) => totalInWords(asker, [deal], language),
        }),
        won.length > 0 && say(`Won this month: ${wonTotal}`, `المكسوبة هذا الشهر: ${wonTotal}`),
      ),
    };
  },
};

const newestCustomers: AssistantSkill = {
  tool: 'get_customer',
  needs: 'crm.read',
  source: 'crm',
  subject: words('customer client عميل عملاء'),
  knows: words('new newest جديد جديدة جدد أحدث هم', OURS),
  answer(asker, { recordId, says, say }) {
    // Asked beside a record, "who is the customer?" means its own.
    if (recordId && says(words('who من'))) return undefined;
    // Archived customers are neither counted nor listed. If all are archived, the answer is the
    // same as for none.
    const active = customers.all(asker).filter(({ status }) => status !== 'archived');
    if (active.length === 0) return { text: say('There are no customers yet.', 'لا عملاء بعد.') };
    // Turned round before listed gets it, so the last in the collection's order lead. The count in
    // the text is still that of all active customers.
    const newest = listed(active.toReversed());
    return {
      text: paragraphs(
        say(`Customers: ${active.length}. The newest:`, `عدد العملاء: ${active.length}. أحدثهم:`),
        replyList(newest.map(({ name }) => plainName(name))),
      ),
      citations: newest.map((one) => cite('customers', one)),
    };
  },
};

export const customerHelp: AssistantHelp = { skills: [thisCustomer, pipeline, newestCustomers] };

function describeCustomer(
  asker: MemberContext,
  { recordId, language, say, date }: Question,
): Reply {
  const customer = openRecord(asker, customers, recordId);
  const { summary, timeline } = customer360For(asker, customer.id);
  // Pairs of label and figure, in the order they are shown. A null figure drops its line.
  const figures = [
    [say('Open deals', 'الصفقات المفتوحة'), summary.openPipeline],
    [say('Won', 'الصفقات المكسوبة'), summary.wonTotal],
    [say('Unpaid', 'غير المدفوع'), summary.outstanding],
    [say('Overdue invoices', 'الفواتير المتأخرة'), summary.overdueInvoices || null],
    [say('Active projects', 'المشاريع النشطة'), summary.activeProjects],
    [say('Open conversations', 'المحادثات المفتوحة'), summary.openConversations],
  ] as const;
  // An empty array drops out of flatMap, while a string stays one whole entry. Counts are printed
  // as they are; money totals go through totalInWords.
  const lines = figures.flatMap(([label, value]) => {
    if (value === null) return [];
    return `${label}: ${typeof value === 'number' ? value : totalInWords(asker, value, language)}`;
  });
  // The timeline arrives newest first and already limited to events with words, so the first five
  // are the latest that can be named.
  const latest = timeline.slice(0, LATEST_EVENTS).map((event) => {
    const label = labelOf(eventKeyOf(event.event_type), language);
    const day = date(event.timestamp);
    return `${label}: ${plainName(event.aggregate_name)} (${day})`;
  });
  return {
    text: paragraphs(
      `**${plainName(customer.name)}**`,
      replyList(lines),
      say('Lately:', 'آخر النشاط:'),
      replyList(latest),
    ),
    citations: [cite('customers', customer)],
  };
}

/**
 * A key without a label is shown as it is. That matters for stages above all, since the events
 * that arrive here were filtered by EVENT_WORDS.
 */
function labelOf(key: string, language: Language): string {
  return LABELS.has(key) ? LABELS.text(language, key) : key;
}
