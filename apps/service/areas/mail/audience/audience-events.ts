import type { AutomationTrigger } from '#contracts/mail/automations/automations.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { keptInMemory } from '#service/store/memory.ts';

/** What may begin a journey of a contact. */
export type AudienceEvent = { contactId: string } & Exclude<AutomationTrigger, { type: 'date' }>;

type Listener = (company: CompanyContext, event: AudienceEvent) => void;

const listenersIn = keptInMemory(() => new Set<Listener>());

/** Heard inside the transaction that makes the change, so that neither is saved without the other. */
export function onAudienceEvent(host: AreaHost, listener: Listener): void {
  listenersIn(host).add(listener);
}

export function tellAudience(company: CompanyContext, event: AudienceEvent): void {
  for (const listener of listenersIn(company)) listener(company, event);
}
