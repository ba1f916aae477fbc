import type { CompanyContext } from '#service/frame/context.ts';
import {
  IN_USE,
  inboxesOf,
  queuesOf,
  type StoredChannel,
  slasOf,
  THE_DEFAULT,
  widgetsOf,
} from './setup-records.ts';

/** Where a new conversation lands: by its widget or channel, else by the company's defaults. */
export function placeConversation(
  company: CompanyContext,
  { channel }: { channel: StoredChannel },
) {
  const widget = widgetsOf(company).where({ ...IN_USE, channelId: channel.id })[0]?.settings;
  const inbox = inUse(inboxesOf(company), widget?.inboxId ?? channel.inboxId);
  const queue = inUse(queuesOf(company), widget?.queueId ?? inbox?.defaultQueueId);
  const sla = inUse(slasOf(company), queue?.defaultSlaId);
  return { inboxId: inbox?.id ?? null, queueId: queue?.id ?? null, slaId: sla?.id ?? null };
}

/** The named record unless it is archived, else the default one. */
function inUse<Item extends { archived: boolean }>(
  records: { find(id: string): Item | undefined; where(fields: typeof THE_DEFAULT): Item[] },
  id: string | null | undefined,
): Item | undefined {
  const named = id ? records.find(id) : undefined;
  return named && !named.archived ? named : records.where(THE_DEFAULT)[0];
}
