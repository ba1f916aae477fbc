/*
 * Stores an event for what happens to a company's records, and reads the events back as a
 * timeline. `logActivity` saves one and then tells the actor's areas; `timelineOf` finds it again
 * by the record's id. `momentsOf` stores nothing and builds its events from times that the caller
 * has.
 */
import { randomUUID } from 'node:crypto';
import type { TimelineEvent } from '#contracts/customers/customers.ts';
import type { ActivityEvent } from '#contracts/records/records.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { newestFirst } from './listing.ts';

interface StoredEvent extends ActivityEvent {
  aggregate_id: string;
}

const activityOf = companyCollection<StoredEvent>('activity', { indexes: [['aggregate_id']] });

export function logActivity(
  actor: ActorContext,
  eventType: string,
  record: { id: string; name: string },
  payload: ActivityEvent['payload'] = null,
): void {
  // The record's name is stored as it is now. Without an account the event counts as the system's,
  // with no person's id or name.
  activityOf(actor).save({
    id: randomUUID(),
    event_type: eventType,
    payload,
    aggregate_id: record.id,
    aggregate_name: record.name,
    actor_type: actor.account ? 'user' : 'system',
    actor_user_id: actor.account?.id ?? null,
    actor_name: actor.account?.name ?? null,
    timestamp: timestamp(actor.clock),
  });
  // Comes after the save, so an area that reads the record's timeline here finds this event.
  for (const area of actor.areas) area.onActivity?.(actor, eventType, record);
}

/** What happened to any of these records, newest first. */
export function timelineOf(company: CompanyContext, ...recordIds: string[]): ActivityEvent[] {
  const events = recordIds.flatMap((id) => activityOf(company).where({ aggregate_id: id }));
  return newestFirst(events, (event) => event.timestamp);
}

/** For a record whose history is kept elsewhere: one event for each of these times that is set. */
export function momentsOf(
  record: { id: string; name: string },
  times: Record<string, string | null | undefined>,
): TimelineEvent[] {
  const about = { aggregate_name: record.name, actor_type: 'user', actor_name: null } as const;
  // For record r1, a set `sent` and a null `paid` give one event, whose id is 'r1 sent' on every
  // call. The order is that of the keys, not of the times.
  return Object.entries(times).flatMap(([event_type, timestamp]) =>
    timestamp ? { ...about, id: `${record.id} ${event_type}`, event_type, timestamp } : [],
  );
}
