import type { SupportAgent } from '#contracts/support/support.ts';
import type { OfficeChat } from '#contracts/visitors/office-inside.ts';
import { isAiAgent } from '#rules/support/agent-rules.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatMinutes } from '#rules/texts/formats.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineTokens } from '#service/frame/tokens.ts';
import { conversationsOf, messagesOf, ticketsOf } from './desk-records.ts';
import { tellInThread } from './notices/thread-events.ts';
import { isCoveredFor } from './routing/assignment.ts';
import { passToTeam } from './routing/passing-to-team.ts';
import { IN_USE, queuesOf, widgetsOf } from './setup-records.ts';
import { asHandler, changeTicket } from './tickets.ts';

const NOTES = defineTexts({
  member: [
    '{visitor} writes from the office, at the desk of {name}.',
    'رسالة من {visitor} من داخل المكتب، عند مكتب {name}.',
  ],
  ai: [
    '{visitor} was at the desk of {name} in the office and asks for a person.',
    'طلب من {visitor} عند مكتب {name} للمتابعة مع موظف.',
  ],
  // No words are kept of what was spoken.
  spoken: ['They had talked for {length}.', 'سبقته محادثة صوتية لمدة {length}.'],
  asked: ['They had asked: {questions}', 'سبقته هذه الأسئلة: {questions}'],
});
const QUESTIONS = 3;
const QUESTION_LENGTH = 200;

/** What the office knows of a visitor who goes on in writing. */
export interface Handoff {
  visitorName: string;
  from: { kind: 'member' | 'ai'; name: string };
  /** By voice, with the AI that passes them on. */
  minutesTalked?: number;
  queueId: string | null;
  assigneeId: string | null;
  /** In the office, whether or not they are online at the support desk. */
  isAssigneeHere: boolean;
}

const handoffs = defineTokens<Handoff & { organizationId: string }>('office-handoff', {
  lifetimeMs: HOUR_MS,
});

export function findActiveWidget(company: CompanyContext, id: string | null) {
  const widget = widgetsOf(company).find(id ?? '');
  return widget && !widget.archived && widget.settings.status === 'active' ? widget : undefined;
}

/**
 * The address carries the writer's secret handle: browsers keep a frame's storage apart from that
 * of the same page in a tab, where the visitor goes on after the goodbye.
 */
export function chatAddressOf(
  company: CompanyContext,
  widgetId: string | null,
  handle: string,
): OfficeChat | null {
  const widget = findActiveWidget(company, widgetId);
  return widget
    ? { chatOrigin: company.secondOrigin, widgetPublicId: `${widget.id}.${handle}` }
    : null;
}

export function issueHandoff(company: CompanyContext, handoff: Handoff): string {
  return handoffs.issue(company, { ...handoff, organizationId: company.organizationId });
}

/** Good for one message. Without it, the message is an ordinary one. */
export function takeHandoff(company: CompanyContext, id: string): Handoff | undefined {
  const handoff = handoffs.take(company, id);
  return handoff?.organizationId === company.organizationId ? handoff : undefined;
}

/** Tells the team where the visitor came from, and brings the ticket to that desk's people. */
export function applyHandoff(company: CompanyContext, conversationId: string, handoff: Handoff) {
  const { visitorName: visitor, from, assigneeId, isAssigneeHere } = handoff;
  const { locale } = companiesIn(company).get(company.organizationId);
  const note = NOTES.text(locale, from.kind, { visitor, name: from.name });
  const summary = from.kind === 'ai' ? summaryOf(company, conversationId, handoff) : [];
  tellInThread(company, conversationId, 'office_handoff', [note, ...summary].join(' '));

  const conversation = conversationsOf(company).get(conversationId);
  const ticket = ticketsOf(company).get(conversation.ticketId);
  const queue = queuesOf(company)
    .where(IN_USE)
    .find(({ id }) => id === handoff.queueId);
  const queueId = queue?.id ?? ticket.queueId;
  const isThere = (id: string) =>
    (id === assigneeId && isAssigneeHere) || !isCoveredFor(company, queueId, id);
  const personId = [assigneeId, ticket.assignee?.userId].find((id) => id && isThere(id));
  if (personId) {
    const assignee = asHandler(accountsIn(company).get(personId));
    changeTicket(company, ticket, { queueId, assignee });
  } else if (ticket.assignee || queueId !== ticket.queueId) {
    const isWanted = (agent: SupportAgent) => !isAiAgent(agent);
    passToTeam(company, conversation, { queueId, isWanted });
  }
}

/** Visitors are told that the AI passes it on. Their newest message only asks for a person. */
function summaryOf(company: CompanyContext, conversationId: string, { minutesTalked }: Handoff) {
  const { locale } = companiesIn(company).get(company.organizationId);
  const written = { conversationId, kind: 'message', direction: 'inbound' } as const;
  const newest = { orderBy: 'sentAt', descending: true, limit: QUESTIONS + 1 } as const;
  const questions = messagesOf(company)
    .where(written, newest)
    .slice(1)
    .reverse()
    .map(({ body }) => isolateText(`“${body.slice(0, QUESTION_LENGTH)}”`));
  const length = minutesTalked && formatMinutes(minutesTalked, locale);
  return [
    length && NOTES.text(locale, 'spoken', { length }),
    questions.length > 0 && NOTES.text(locale, 'asked', { questions: questions.join(' ') }),
  ].filter(Boolean);
}
