/*
 * Builds a month of past tickets from phone calls and walk-ins, together with daily counts of
 * widget use. Each call is opened at its time and, if it has a solution, resolved and perhaps
 * closed later by the same agent. At the end every ticket of the company is saved once more at the
 * present time, so this belongs after the conversations, whose tickets are then included.
 */
import type { Priority } from '#contracts/support/tickets.ts';
import { countWidgetEvents } from '#service/areas/support/analytics/widget-events.ts';
import { ticketsOf } from '#service/areas/support/desk-records.ts';
import { asHandler, changeTicket, openTicket, saveTicket } from '#service/areas/support/tickets.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { type SampleKey, sampleActor, samplePerson } from '#service/sample/people.ts';
import { supportId } from './sample-setup.ts';

/** Below the numbers of the conversations' tickets. */
const LAST_NUMBER = 1000;
/**
 * Counted from the solution, not from the opening of the ticket.
 */
const CLOSED_AFTER_DAYS = 7;

/** Phone calls and walk-ins. Without `hours` to their solution they are still open. */
const CALLS: [
  daysAgo: number,
  subject: string,
  tag: string,
  agent: SampleKey,
  Priority,
  hours?: number,
][] = [
  [27, 'Wardrobe door rubs on its frame', 'repair', 'support', 'normal', 26],
  [24, 'Copy of the deposit receipt', 'billing', 'admin', 'low', 2],
  [21, 'Fabric samples for a majlis', 'samples', 'support', 'normal', 20],
  [18, 'Marble top arrived with a chip', 'warranty', 'manager', 'high', 70],
  [15, 'Move the curtain fitting to Thursday', 'delivery', 'support', 'normal', 1],
  [11, 'VAT number missing on an invoice', 'billing', 'admin', 'normal', 5],
  [9, 'Pendant lights flicker when dimmed', 'repair', 'manager', 'high', 30],
  [6, 'Access pass for the fitters', 'delivery', 'support', 'normal', 3],
  [5, 'Second rug in the same colour', 'samples', 'support', 'low', 28],
  [4, 'Refund of the sample deposit', 'billing', 'admin', 'normal', 6],
  [2.5, 'Reception desk drawer does not lock', 'repair', 'support', 'normal', 22],
  [1.7, 'Replace a cracked mirror in suite 12', 'warranty', 'manager', 'high'],
];

export function addSampleTickets(company: CompanyContext): void {
  CALLS.forEach(([daysAgo, subject, tag, agent, priority, hours], index) => {
    // Gives the agent's context a number of days after the call. For a call 27 days ago, after(1)
    // is 26 days ago.
    const after = (days: number) => ({
      ...sampleActor(company, agent, { daysAgo: daysAgo - days }),
      isReplay: true,
    });
    const { accountId: id, name } = samplePerson(agent);
    // The twelve calls get the numbers 989 to 1000 in list order. The list runs from oldest to
    // newest, so numbers rise with time; a new call has to keep that order.
    const ticket = openTicket(after(0), {
      number: LAST_NUMBER - CALLS.length + 1 + index,
      subject,
      priority,
      tags: [tag],
      channelType: 'manual',
      queueId: supportId(tag === 'billing' ? 'queue billing' : 'queue general'),
      assignee: asHandler({ id, name }),
    });
    if (hours === undefined) return;
    const resolved = changeTicket(after(hours / 24), ticket, { status: 'resolved' });
    // Closing happens only if its day has already come. The first call was solved after 26 hours,
    // so it would close 8.1 days after it was opened and, being 27 days old, is closed. The drawer
    // call, 2.5 days old, would close after 7.9 days and stays resolved.
    const closedAfter = hours / 24 + CLOSED_AFTER_DAYS;
    if (closedAfter < daysAgo) changeTicket(after(closedAfter), resolved, { status: 'closed' });
  });
  addWidgetEvents(company);
  // Brings each SLA up to the present, without ringing for what lies in the past.
  for (const ticket of ticketsOf(company).all()) saveTicket({ ...company, isReplay: true }, ticket);
}

function addWidgetEvents(company: CompanyContext): void {
  for (let daysAgo = 0; daysAgo < 30; daysAgo++) {
    // Varies the days without chance, so each run gives the same figures. From today backwards it
    // goes 0, 2, 4, 1, 3 and repeats, which moves the loads between 38 and 74. A search without a
    // result is counted only at 2, when there are two searches, so it never exceeds them.
    const swing = (daysAgo * 7) % 5;
    countWidgetEvents(sampleActor(company, 'support', { daysAgo }), supportId('widget website'), {
      loads: 38 + 9 * swing,
      opens: 2 + swing,
      starters: swing % 2,
      helpSearches: swing % 3,
      helpEmpty: Number(swing === 2),
      articleViews: swing % 2,
    });
  }
}
