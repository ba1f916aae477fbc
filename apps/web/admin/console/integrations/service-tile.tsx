/*
 * Draws one service of the integrations hub as a tile with its state, a line on how its
 * connections are doing, and a button or link in the footer. Bookings links to a page of its own
 * in the company; the other services call onOpen and leave it to the parent to show their panel.
 */
import { Link } from 'react-router';
import { useIntegrationDateTime } from '#business/integrations/integration-hooks.ts';
import {
  ConnectionStateChip,
  LastError,
  PROVIDER_ICONS,
} from '#business/integrations/integration-kit.tsx';
import { useIntegrationText } from '#business/integrations/integration-texts.ts';
import type { IntegrationCard } from '#contracts/integrations/destinations.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import '#core/kit/page/provider-card.css';

export function ServiceTile({ card, onOpen }: { card: IntegrationCard; onOpen(): void }) {
  const { ti } = useIntegrationText();
  const { organizationId } = useWorkspace();
  const { key, state, total, canManage } = card;
  const Icon = PROVIDER_ICONS[key];
  const isOffered = state === 'available' || state === 'needs_consent';
  // Existing connections outweigh the state: with a total of 2 the action is 'manage' even in
  // 'needs_consent', while a total of 0 gives 'connect' if the service is on offer and 'open' if
  // not. Members who cannot manage get 'open' below in any case, on a secondary button.
  const action = total > 0 ? 'manage' : isOffered ? 'connect' : 'open';
  return (
    <li className="app-card ad-tile" data-key={key} data-state={state}>
      <header>
        <span className="app-mark">
          <Icon />
        </span>
        <h3>{ti(`p_${key}`)}</h3>
        <ConnectionStateChip state={state} />
      </header>
      <p>{ti(`d_${key}`)}</p>
      <Standing card={card} />
      {(state === 'needs_platform_setup' || state === 'paused_by_platform') && (
        <p className="app-note">{ti(`h_${state}`)}</p>
      )}
      <footer>
        {key === 'bookings' ? (
          <Link
            className="vk-btn vk-btn-secondary vk-btn-sm"
            to={`${companyHomePath(organizationId)}/bookings`}
          >
            {ti('openBookings')}
          </Link>
        ) : (
          <Button
            size="sm"
            variant={total > 0 || !canManage ? 'secondary' : 'primary'}
            aria-description={ti(`p_${key}`)}
            onClick={onOpen}
          >
            {ti(canManage ? action : 'open')}
          </Button>
        )}
      </footer>
    </li>
  );
}

/**
 * Sums up the connections in one line, such as 2 healthy out of a total of 3, with the last
 * success if there was one.
 */
function Standing({ card }: { card: IntegrationCard }) {
  const { ti } = useIntegrationText();
  const dateTime = useIntegrationDateTime();
  const { key, state, total, healthy, lastSuccessAt, lastErrorCode } = card;
  // Comes before the check for zero, because bookings has a text for having none, where other
  // services show nothing.
  if (key === 'bookings') {
    return (
      <p className="app-note">
        {total > 0 ? ti('bookingsPublished', { n: total }) : ti('bookingsNone')}
      </p>
    );
  }
  if (total === 0) return null;
  return (
    <p className="app-note">
      {ti('workingCount', { healthy, total })}
      {lastSuccessAt && ` · ${ti('lastSuccess')}: ${dateTime(lastSuccessAt)}`}
      {state !== 'connected' && <LastError code={lastErrorCode} />}
    </p>
  );
}
