/*
 * Judges whether a company's support can take conversations and lists what stands in the way.
 * Widgets, queues, waiting conversations and knowledge are each looked at in turn, and every part
 * gives findings, with a falsy value where nothing is wrong. These are gathered, sorted by
 * severity and weighed together with the presence of a queue and a connected channel. Widgets are
 * also passed to the queue checks, because a queue matters more when an active widget falls back
 * to it. It only reads.
 */
import type { ReadinessCheck, SupportReadiness } from '#contracts/support/readiness.ts';
import { isAiAgent } from '#rules/support/agent-rules.ts';
import { listArticles } from '#service/areas/support/knowledge/articles.ts';
import { recipientsOf } from '#service/areas/support/routing/assignment.ts';
import { areHoursOpen, fallbackFor } from '#service/areas/support/routing/choosing-queue.ts';
import { unheldConversations } from '#service/areas/support/routing/reroute.ts';
import { lastActivityOf } from '#service/areas/support/settings/widgets/widget-view.ts';
import {
  channelsOf,
  IN_USE,
  knowledgeGapsOf,
  queuesOf,
  type StoredQueue,
  type StoredWidget,
  widgetsOf,
} from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/**
 * The position is the rank, most severe first. A level missing here would sort ahead of errors, as
 * indexOf gives -1.
 */
const LEVELS = ['error', 'warning', 'info'];

/** A check, or anything falsy in the place of one that passed. */
type Finding = ReadinessCheck | false | null | undefined;

/** Ready takes a channel to write on, a queue to land in, and no error. */
export function readinessOf(company: CompanyContext): SupportReadiness {
  const widgets = widgetsOf(company).where(IN_USE);
  const queues = queuesOf(company).where(IN_USE);
  // Falsy findings turn into empty lists and vanish in the flattening. The sort is stable, so
  // findings of one level keep the order of the parts above.
  const checks = [
    ...widgets.flatMap((widget) => checkWidget(company, widget)),
    ...queues.flatMap((queue) => checkQueue(company, queue, widgets)),
    ...checkWaiting(company),
    ...checkKnowledge(company),
  ]
    .flatMap((finding) => finding || [])
    .sort((a, b) => LEVELS.indexOf(a.level) - LEVELS.indexOf(b.level));
  const isSetUp = queues.length > 0 && channelsOf(company).count({ status: 'connected' }) > 0;
  // Warnings do not prevent readiness, but a company without a queue or a connected channel is not
  // ready even with an empty list.
  return { ready: isSetUp && checks.every(({ level }) => level !== 'error'), checks };
}

function checkWidget(company: CompanyContext, widget: StoredWidget): Finding[] {
  const { status, allowedDomains, directLinkEnabled } = widget.settings;
  const about = naming(widget);
  const draft: Finding = widget.draft && { key: 'widget_draft_pending', level: 'info', ...about };
  // A widget that is not active has no visitors to lose, so only its pending draft is worth a
  // mention.
  if (status !== 'active') return [draft];
  if (allowedDomains.length === 0) {
    // With a direct link the chat can still be reached without any domain, which makes this a
    // warning and not an error.
    const level = directLinkEnabled ? 'warning' : 'error';
    return [{ key: 'widget_no_domains', level, ...about }, draft];
  }
  const isUnused = !lastActivityOf(company, widget);
  return [isUnused && { key: 'widget_never_loaded', level: 'warning', ...about }, draft];
}

function checkQueue(
  company: CompanyContext,
  queue: StoredQueue,
  widgets: StoredWidget[],
): Finding[] {
  // Finds the first active widget whose conversations land in this queue when nothing else
  // decides. Its name goes into the findings, so the reader sees what is affected.
  const widget = widgets.find(
    ({ id, channelId, settings }) =>
      settings.status === 'active' &&
      fallbackFor(company, { channelId, widgetId: id }).queueId === queue.id,
  );
  const about = { queueId: queue.id, queueName: queue.name, ...(widget && naming(widget)) };
  const agents = recipientsOf(company, queue.id);
  // Must return before the online check, because `every` is true for an empty list and would also
  // report that nobody is online.
  if (agents.length === 0) {
    const level = widget || queue.isDefault ? 'error' : 'warning';
    return [{ key: 'queue_no_recipient', level, ...about }];
  }
  // Only a plain `false` counts as closed. Outside its hours a queue is expected to be empty, so
  // nobody being online is then no finding.
  const isClosed = queue.businessHoursId && areHoursOpen(company, queue.businessHoursId) === false;
  const isDeserted = !isClosed && agents.every(({ status }) => status !== 'online');
  // One reason is enough: the first AI agent that has one speaks for the queue.
  const detail = agents.find((agent) => isAiAgent(agent) && agent.aiReason)?.aiReason;
  return [
    queue.routingMode === 'manual' && { key: 'queue_manual_routing', level: 'info', ...about },
    isDeserted && { key: 'queue_nobody_online', level: 'warning', ...about },
    detail ? { key: 'ai_offline', level: 'warning', detail, ...about } : null,
  ];
}

function checkWaiting(company: CompanyContext): Finding[] {
  const queueIds = unheldConversations(company).map(({ queueId }) => queueId);
  // One finding for each queue. Waiting conversations in q1, q1 and no queue give two findings,
  // with counts 2 and 1, and the second names no queue.
  return [...new Set(queueIds)].map((queueId) => ({
    key: 'unassigned_conversations',
    level: 'warning',
    count: queueIds.filter((id) => id === queueId).length,
    ...(queueId && { queueId, queueName: queuesOf(company).get(queueId).name }),
  }));
}

function checkKnowledge(company: CompanyContext): Finding[] {
  // An expired article counts only while it is still published, as drafts are not in use.
  const overdue = listArticles(company).filter((one) => one.expired && one.status === 'published');
  const gaps = knowledgeGapsOf(company).count({ status: 'open' });
  return [
    overdue.length > 0 && { key: 'help_articles_expired', level: 'warning', count: overdue.length },
    gaps > 0 && { key: 'knowledge_gaps_open', level: 'info', count: gaps },
  ];
}

function naming({ id, settings }: StoredWidget) {
  return { widgetId: id, widgetName: settings.name };
}
