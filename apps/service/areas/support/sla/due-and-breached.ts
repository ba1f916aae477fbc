import { randomUUID } from 'node:crypto';
import type { SlaState, SupportTicket } from '#contracts/support/tickets.ts';
import type { Span } from '#contracts/weekly-hours.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { dueAfter, type SlaTargets } from '#service/areas/support/business-hours.ts';
import { THE_SYSTEM, ticketEventsOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { agentsOf, tellAgents } from '#service/areas/support/notices/desk-notices.ts';
import { announceChange } from '#service/areas/support/notices/desk-stream.ts';
import { businessHoursOf, queuesOf } from '#service/areas/support/setup-records.ts';
import type { DeskContext } from '#service/areas/support/tickets.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob, type Job } from '#service/jobs/job.ts';
import { companyCollection } from '#service/store/collection.ts';
import { targetsOf } from './choosing-policy.ts';

interface SlaClock {
  /** The ticket's. */
  id: string;
  /**
   * As they were when the ticket got its policy: editing a policy breaches nothing afterwards.
   * Only its opening hours are those of now, until the ticket is finished.
   */
  targets: SlaTargets | null;
  stops: Span[];
  stoppedAt: number | null;
  /** The marks that are in the ticket's history already. */
  told: string[];
}

/** A moment at which a target comes into danger, or is missed. */
interface Mark {
  type: 'sla_at_risk' | 'sla_breached';
  resolution: boolean;
  at: number;
}

const clocksOf = companyCollection<SlaClock>('support-sla-clocks');

export const slaAlarm: Job<{ id: string }> = defineJob({
  name: 'support/sla',
  run(company, { id }: { id: string }) {
    const { conversationId } = ticketsOf(company).save(
      withSla(company, ticketsOf(company).get(id)),
    );
    announceChange(company, { conversationId, ticketId: id, reason: 'ticket' });
  },
});

/** A day that is closed afterwards stops the clocks of open tickets, too. */
export function rewindClocks(company: CompanyContext, hoursId: string): void {
  for (const { id, targets } of clocksOf(company).all()) {
    if (targets?.hours?.id !== hoursId) continue;
    const ticket = ticketsOf(company).get(id);
    if (!isFinished(ticket)) ticketsOf(company).save(withSla(company, ticket));
  }
  announceChange(company, { conversationId: null, ticketId: null, reason: 'ticket' });
}

/** The ticket with its SLA as of now. Tells of what has passed, and sets the alarm for the rest. */
export function withSla(desk: DeskContext, ticket: SupportTicket): SupportTicket {
  const { id } = ticket;
  const clock = windClock(desk, ticket);
  const marks = marksOf(ticket, clock);
  const answeredAt = ticket.sla.firstResponseAt && Date.parse(ticket.sla.firstResponseAt);
  const reading = clock.stoppedAt ?? desk.clock.now();
  const passed = marks.filter(
    ({ at, resolution }) => at <= ((!resolution && answeredAt) || reading),
  );
  const running = marks.filter(({ resolution }) => resolution || !answeredAt);

  tellOfMarks(desk, ticket, passed, clock.told);
  clocksOf(desk).save({ ...clock, told: passed.map(keyOf) });
  const next = running.find((mark) => !passed.includes(mark));
  if (next && clock.stoppedAt === null) slaAlarm.schedule(desk, { id }, { at: iso(next), key: id });
  else slaAlarm.cancel(desk, id);

  const state = stateOf(ticket, clock, passed, running);
  const dueAt = (resolution: boolean) => {
    const due = marks.find(
      (mark) => mark.type === 'sla_breached' && mark.resolution === resolution,
    );
    // Nobody knows yet when a paused target will be due.
    return due && !(state === 'paused' && running.includes(due)) ? iso(due) : null;
  };
  const due = { firstResponseDueAt: dueAt(false), resolutionDueAt: dueAt(true) };
  return { ...ticket, sla: { ...ticket.sla, state, ...due } };
}

/** It stands still while the ticket is finished and, if the policy says so, while it waits. */
function windClock(desk: DeskContext, ticket: SupportTicket): SlaClock {
  const { id, slaId, status } = ticket;
  const now = desk.clock.now();
  const last = clocksOf(desk).find(id) ?? {
    id,
    targets: null,
    stops: [],
    stoppedAt: null,
    told: [],
  };
  const kept = isFinished(ticket) ? last.targets : withHoursOfNow(desk, last.targets);
  const targets = kept?.id === slaId ? kept : targetsOf(desk, slaId);
  if (isFinished(ticket) || (status === 'waiting' && targets?.pauseWhenWaiting))
    return { ...last, targets, stoppedAt: last.stoppedAt ?? now };
  const ended: Span[] = last.stoppedAt === null ? [] : [[last.stoppedAt, now]];
  return { ...last, targets, stops: [...last.stops, ...ended], stoppedAt: null };
}

function withHoursOfNow(company: CompanyContext, targets: SlaTargets | null): SlaTargets | null {
  if (!targets?.hours) return targets;
  return { ...targets, hours: businessHoursOf(company).get(targets.hours.id) };
}

/** The earliest first. A ticket entered by hand has nobody to respond to. */
function marksOf({ createdAt, channelType }: SupportTicket, { targets, stops }: SlaClock): Mark[] {
  if (!targets) return [];
  const mark = (type: Mark['type'], resolution: boolean, minutes: number): Mark[] => {
    const at = dueAfter(Date.parse(createdAt), minutes, targets.hours, stops);
    return at === null ? [] : [{ type, resolution, at }];
  };
  const both = (resolution: boolean, minutes: number) => [
    ...mark('sla_at_risk', resolution, (minutes * targets.warningPercent) / 100),
    ...mark('sla_breached', resolution, minutes),
  ];
  return [
    ...(channelType === 'manual' ? [] : both(false, targets.responseMinutes)),
    ...both(true, targets.resolutionMinutes),
  ].sort((one, other) => one.at - other.at);
}

function stateOf(
  ticket: SupportTicket,
  clock: SlaClock,
  passed: Mark[],
  running: Mark[],
): SlaState {
  if (!clock.targets) return 'none';
  if (passed.some(({ type }) => type === 'sla_breached')) return 'breached';
  if (isFinished(ticket)) return 'met';
  if (clock.stoppedAt !== null) return 'paused';
  return passed.some((mark) => running.includes(mark)) ? 'at_risk' : 'healthy';
}

/** Each is dated when it passed. Of several at once, only the last rings. */
function tellOfMarks(desk: DeskContext, ticket: SupportTicket, passed: Mark[], told: string[]) {
  const fresh = passed.filter((mark) => !told.includes(keyOf(mark)));
  // Nobody's doing: also the colleague whose change brought it to light is told.
  const system = { ...desk, account: undefined };
  for (const { type, resolution, at } of fresh) {
    const event = { type, at: iso({ at }), actor: THE_SYSTEM, payload: { resolution } };
    ticketEventsOf(desk).save({ id: randomUUID(), ticketId: ticket.id, ...event });
  }
  const last = fresh.at(-1);
  if (!last || isFinished(ticket)) return;
  if (last.type === 'sla_at_risk')
    return tellAgents(system, 'sla_risk', ticket, agentsOf(desk, ticket));
  const queue = ticket.queueId ? queuesOf(desk).find(ticket.queueId) : undefined;
  const managers = (queue?.members ?? []).filter(({ role }) => role === 'manager');
  const userIds = new Set([...agentsOf(desk, ticket), ...managers.map(({ userId }) => userId)]);
  tellAgents(system, 'sla_breach', ticket, [...userIds]);
}

function keyOf({ type, resolution }: Mark): string {
  return `${type} ${resolution ? 'resolution' : 'response'}`;
}

function iso({ at }: { at: number }): string {
  return new Date(at).toISOString();
}
