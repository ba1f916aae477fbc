/*
 * Keeps the record of a visitor's way through the website: arrival, pages opened, departure.
 * Arrival creates the visit and gives out its id, which later calls must bring along. Every change
 * passes through saveVisit, which signals the desk and stores the visit. Once endedAt is set,
 * later pages and departures change nothing.
 */
import { randomUUID } from 'node:crypto';
import type { VisitorSignal } from '#contracts/support/support.ts';
import { type StoredVisit, visitsOf } from '#service/areas/support/desk-records.ts';
import { sendSignal } from '#service/areas/support/notices/desk-stream.ts';
import { type StoredWidget, widgetsOf } from '#service/areas/support/setup-records.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { identify, type Sender } from './customer-messages.ts';

interface WebPage {
  url: string;
  title: string;
}

/**
 * The optional facts are those a caller may know about the browser. What is left out gets a
 * default on arrival.
 */
interface Arrival
  extends Partial<Pick<StoredVisit, 'country' | 'device' | 'ip' | 'referrer' | 'language'>> {
  widgetId: string;
  from: Sender;
  page: WebPage;
}

export function isTracking({ archived, visitorTracking, settings }: StoredWidget): boolean {
  return visitorTracking && !archived && settings.status === 'active';
}

/** Nothing is kept of a visitor whose widget does not track. */
export function visitorArrives(
  company: CompanyContext,
  { from, page, ...facts }: Arrival,
): StoredVisit | null {
  // Comes before identify, so that an untracked visitor does not leave an identity behind either.
  if (!isTracking(widgetsOf(company).get(facts.widgetId))) return null;
  const identityId = identify(company, 'web', from).id;
  const at = timestamp(company.clock);
  return saveVisit(company, 'arrived', {
    id: randomUUID(),
    identityId,
    visitNumber: visitsOf(company).count({ identityId }) + 1,
    country: null,
    device: 'desktop',
    ip: null,
    referrer: null,
    language: null,
    hidden: false,
    pages: [{ ...page, at }],
    startedAt: at,
    endedAt: null,
    ...facts,
  });
}

export function visitorOpensPage(company: CompanyContext, visitId: string, page: WebPage): void {
  const visit = visitsOf(company).get(visitId);
  const pages = [...visit.pages, { ...page, at: timestamp(company.clock) }];
  // Opening a page also shows that the visitor is looking again, so hidden is reset.
  if (!visit.endedAt) saveVisit(company, 'page', { ...visit, pages, hidden: false });
}

export function visitorLeaves(company: CompanyContext, visitId: string): void {
  const visit = visitsOf(company).get(visitId);
  // A repeated departure keeps the first end time.
  if (!visit.endedAt) saveVisit(company, 'left', { ...visit, endedAt: timestamp(company.clock) });
}

function saveVisit(company: CompanyContext, event: VisitorSignal['event'], visit: StoredVisit) {
  sendSignal(company, { type: 'support.visitor', visitId: visit.id, event });
  return visitsOf(company).save(visit);
}
