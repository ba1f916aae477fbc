/*
 * Serves the integrations hub: a list of cards for bookings, connected providers and channel
 * providers, plus a short legacy summary that an older admin path also answers alone. Nothing is
 * stored here; the cards are computed from the other areas' records on each request. Reading takes
 * one permission, while canManage on a card tells whether the caller may also change things.
 */
import { DESTINATION_CALLS } from '#contracts/integrations/destination-calls.ts';
import {
  CHANNEL_PROVIDERS,
  type ChannelProvider,
  type IntegrationCard,
  type IntegrationHubSummary,
} from '#contracts/integrations/destinations.ts';
import { activeTypes, pageSettingsOf } from '#service/areas/bookings/booking-records.ts';
import { providerSummary } from '#service/areas/integrations/connections.ts';
import { subscriptionsIn } from '#service/areas/notifications/push-channel.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { activeMembers } from '#service/directory/members.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may, requires, requiresModule } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { destinationsOf, destinationView } from './destinations.ts';

const CONNECTED_PROVIDERS = ['google_drive', 'onedrive', 'github'] as const;
/** A card shows the first of these that one of its channels is in. */
const TELLING_STATES = ['error', 'connected', 'paused_by_company'] as const;

export function serveHub(company: AreaHost['company']): void {
  const serve = serving(company, DESTINATION_CALLS);
  serve(
    'GET integrations/hub',
    [requires('company.admin.read'), requiresModule('module.integrations')],
    (c) => {
      const canManage = may(c.var, 'integrations.admin');
      // The bookings card appears only if the company has that module; the other cards are there
      // even when nothing is connected.
      const cards = [
        ...(c.var.company.modules.includes('module.bookings') ? [bookingsCard(c.var)] : []),
        ...CONNECTED_PROVIDERS.map((key) => ({ ...providerSummary(c.var, key), key, canManage })),
        ...CHANNEL_PROVIDERS.map((key) => ({ ...channelSummary(c.var, key), key, canManage })),
      ];
      return { cards, legacy: legacyOf(c.var) };
    },
  );
  serve('GET admin/integrations', requires('company.admin.read'), (c) => legacyOf(c.var));
}

/**
 * Published types alone are not enough: with the page and the widget both off, visitors have no
 * way in, and the card says available. Healthy equals the total, as a type has no failing state.
 */
function bookingsCard(caller: MemberContext): IntegrationCard {
  const total = activeTypes(caller).filter(({ status }) => status === 'published').length;
  const { pageEnabled, widgetEnabled } = pageSettingsOf(caller);
  return {
    key: 'bookings',
    state: total > 0 && (pageEnabled || widgetEnabled) ? 'connected' : 'available',
    total,
    healthy: total,
    lastSuccessAt: null,
    lastErrorCode: null,
    canManage: may(caller, 'bookings.admin'),
  };
}

/**
 * Sums up one provider's channels. With one in error and two connected without an error code, the
 * state is error, the total 3 and healthy 2. Without channels the state is available and the total
 * 0.
 */
function channelSummary(
  caller: MemberContext,
  provider: ChannelProvider,
): Omit<IntegrationCard, 'key' | 'canManage'> {
  const channels = destinationsOf(caller).where({ provider }).map(destinationView);
  // The empty list drops channels that have not accepted anything yet, so the sort below sees only
  // timestamps and its last one is the latest.
  const accepted = channels.flatMap(({ lastAcceptedAt }) => lastAcceptedAt ?? []);
  return {
    state:
      TELLING_STATES.find((state) => channels.some((one) => one.state === state)) ?? 'available',
    total: channels.length,
    healthy: channels.filter(({ status, lastErrorCode }) => status === 'active' && !lastErrorCode)
      .length,
    lastSuccessAt: accepted.sort().at(-1) ?? null,
    lastErrorCode: channels.find(({ lastErrorCode }) => lastErrorCode)?.lastErrorCode ?? null,
  };
}

function legacyOf(caller: MemberContext): IntegrationHubSummary['legacy'] {
  const accounts = activeMembers(caller).map(({ accountId }) => accountsIn(caller).get(accountId));
  // Counts members, not devices: somebody with three subscriptions counts once.
  const pushed = accounts.filter(({ id }) => subscriptionsIn(caller).count({ accountId: id }) > 0);
  const linked = accounts.filter(({ googleEmail }) => googleEmail);
  // The first two say configured even at a count of 0, and email has no count.
  return [
    { key: 'google_sign_in', state: 'configured', count: linked.length },
    { key: 'push', state: 'configured', count: pushed.length },
    { key: 'email', state: 'local' },
  ];
}
