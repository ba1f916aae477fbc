/*
 * Shows the company's integrations as a set of service tiles, followed by the webhook card and a
 * plain list of other integrations. It all rests on one hub summary: opening a tile stores its
 * key, and the drawer shows the panel that fits that service. When a panel reports a change, the
 * summary is loaded again, which renews the tiles and the open drawer together.
 */
import { Link2 } from 'lucide-react';
import { useState } from 'react';
import { NameCell } from '#admin/console/console-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import { GithubSettingsCard } from '#business/integrations/github-settings-card.tsx';
import { useIntegrationsApi } from '#business/integrations/integration-hooks.ts';
import { INTEGRATION_TEXTS, useIntegrationText } from '#business/integrations/integration-texts.ts';
import { StorageConnectionsCard } from '#business/integrations/storage-connections-card.tsx';
import type {
  IntegrationCard,
  IntegrationHubSummary,
} from '#contracts/integrations/destinations.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWords } from '#core/texts/use-texts.ts';
import { DestinationsPanel } from './destinations-panel.tsx';
import { ServiceTile } from './service-tile.tsx';
import { SignWebhooksHubCard } from './sign-webhooks-hub-card.tsx';

/**
 * A state without an entry falls back to 'outline' where the chip is drawn.
 */
const LEGACY_TONES: Readonly<Record<string, Tone>> = {
  configured: 'info',
  not_configured: 'muted',
};

export function IntegrationsPage() {
  const { s } = useSettingsText();
  return (
    <AdminPageFrame path="integrations" lead={s('secLeadIntegrations')}>
      <IntegrationsHub />
    </AdminPageFrame>
  );
}

function IntegrationsHub() {
  const { ti } = useIntegrationText();
  const api = useIntegrationsApi();
  const hub = useResource(() => api.hub(), [api]);
  // Only the key is stored, not the card, because a stored card would go stale with the next
  // reload.
  const [openKey, setOpenKey] = useState<IntegrationCard['key'] | null>(null);
  // Looked up anew on each render, so the drawer follows the newest summary. It is undefined while
  // no key is set, and also if the card is gone after a reload; either way no drawer is drawn.
  const open = hub.data?.cards.find(({ key }) => key === openKey);
  return (
    <ResourceView resource={hub} keep>
      {({ cards, legacy }) => (
        <>
          <p className="app-lead">{ti('hubLead')}</p>
          <ul className="ad-tiles" aria-label={ti('services')}>
            {cards.map((card) => (
              <ServiceTile key={card.key} card={card} onOpen={() => setOpenKey(card.key)} />
            ))}
          </ul>
          <SignWebhooksHubCard />
          <OtherIntegrations legacy={legacy} />
          {open && (
            <Drawer
              size="lg"
              title={ti(`p_${open.key}`)}
              label={ti(`p_${open.key}`)}
              lead={ti(`d_${open.key}`)}
              closeLabel={ti('close')}
              onClose={() => setOpenKey(null)}
            >
              <ProviderPanel card={open} onChanged={hub.reload} />
            </Drawer>
          )}
        </>
      )}
    </ResourceView>
  );
}

/**
 * Picks the panel for the opened service. Only the destinations panel takes canManage; the GitHub
 * and storage cards are told whether the platform is ready instead.
 */
function ProviderPanel({ card, onChanged }: { card: IntegrationCard; onChanged(): void }) {
  const { key, state, canManage } = card;
  // False for the missing platform setup alone, so a service in 'paused_by_platform' still counts
  // as ready here.
  const platformReady = state !== 'needs_platform_setup';
  switch (key) {
    // Its tile has a link in place of the button that opens the drawer, so there is no panel to
    // show.
    case 'bookings':
      return null;
    case 'slack':
    case 'teams':
      return <DestinationsPanel provider={key} {...{ canManage, onChanged }} />;
    case 'github':
      return <GithubSettingsCard {...{ platformReady, onChanged }} />;
    // Takes every key not named above, so a new kind of service needs its own case unless it is a
    // storage provider.
    default:
      return (
        <StorageConnectionsCard
          provider={key}
          scope="company"
          returnTo="hub"
          {...{ platformReady, onChanged }}
        />
      );
  }
}

/**
 * The count is tested by type and not by truth, so a count of 0 is shown while an absent one
 * leaves the line empty.
 */
function OtherIntegrations({ legacy }: Pick<IntegrationHubSummary, 'legacy'>) {
  const { ti } = useIntegrationText();
  const word = useWords(INTEGRATION_TEXTS);
  return (
    <Card flush title={ti('otherIntegrations')}>
      <ul className="app-list ad-lines">
        {legacy.map(({ key, count, state }) => (
          <li key={key}>
            <Link2 />
            <NameCell name={word('l_', key)}>
              {typeof count === 'number' && `${ti('count')}: ${count}`}
            </NameCell>
            <Chip dot tone={LEGACY_TONES[state] ?? 'outline'}>
              {word('ls_', state)}
            </Chip>
          </li>
        ))}
      </ul>
    </Card>
  );
}
