/*
 * Defines how destinations and their deliveries are stored for a company, and turns a stored
 * destination into the view that callers get. The state is derived from the status on reading and
 * never stored, so the two cannot drift apart.
 */
import type {
  ChannelDestination,
  DestinationDelivery,
} from '#contracts/integrations/destinations.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

const STATES = { active: 'connected', paused: 'paused_by_company', error: 'error' } as const;

/** Nothing is posted outside, so of the webhook's secret address only the host is kept. */
export interface StoredDestination extends Omit<ChannelDestination, 'state'> {
  status: keyof typeof STATES;
}

export interface StoredDelivery extends Omit<DestinationDelivery, 'canRetry'> {
  destinationId: string;
  acceptedAt?: string;
}

export const destinationsOf = companyCollection<StoredDestination>('channel-destinations');

/**
 * The first index fits the list of recent deliveries, which filters by destination and orders by
 * creation.
 */
export const deliveriesOf = companyCollection<StoredDelivery>('channel-deliveries', {
  indexes: [
    ['destinationId', 'createdAt'],
    ['destinationId', 'acceptedAt'],
  ],
});

export function destinationView(stored: StoredDestination): ChannelDestination {
  return { ...stored, state: STATES[stored.status] };
}

/**
 * Counts those in error only; a paused destination was stopped by a member.
 */
export function countStoppedDestinations(company: CompanyContext): number {
  return destinationsOf(company).count({ status: 'error' });
}
