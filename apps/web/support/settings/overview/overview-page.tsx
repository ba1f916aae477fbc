/*
 * Shows how far support has been set up, from one overview that is loaded once and handed to the
 * cards. The counts in its `setup` part feed the figures, the steps and the channel list, while
 * the platform card reads the `meta` and `email` parts. The readiness card is given nothing from
 * it. Links to the settings pages close the page.
 */
import { Circle, LifeBuoy } from 'lucide-react';
import { Link } from 'react-router';
import type { SupportOverview } from '#contracts/support/readiness.ts';
import { SUPPORT_CHANNELS } from '#contracts/support/support.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card, StatCard } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { LevelIcon } from '#support/settings/kit/level-icon.tsx';
import { SettingsLink } from '#support/settings/kit/link-button.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { supportAreaPath } from '#support/support-links.ts';
import { ReadinessCard } from './readiness-card.tsx';

/**
 * Text keys by settings page. The order here is the order of the quick links, and a page added
 * here gets a link there too; the figures at the top take their labels from the same table.
 */
const PAGE_TITLES = {
  channels: 'pChannels',
  inboxes: 'pInboxes',
  queues: 'pQueues',
  slas: 'pSlas',
  hours: 'pHours',
  widgets: 'pWidgets',
  routing: 'pRouting',
  canned: 'pCanned',
  help: 'pHelp',
  agents: 'pAgents',
  settings: 'pSettings',
} as const;

/**
 * Each pair is a text key and a page. The page is used twice: as the target of the link and as the
 * name of the count that tells whether the step is done. The key also needs a partner ending in
 * "Lead" among the texts.
 */
const STEPS = [
  ['stepInbox', 'inboxes'],
  ['stepQueue', 'queues'],
  ['stepSla', 'slas'],
  ['stepChannel', 'channels'],
  ['stepWidget', 'widgets'],
] as const;

/**
 * The keys are the statuses that `ChannelCounts` works out, and they also complete the text keys
 * that begin with "chs_".
 */
const CHANNEL_TONES = {
  connected: 'success',
  needs_attention: 'warning',
  not_configured: 'muted',
} as const;

export function SupportOverviewPage() {
  const { sa } = useSupportAdminText();
  const api = useSupportApi();
  // The client is the only dependency, so the overview is loaded again when `useSupportApi` gives
  // another one.
  const resource = useResource(() => api.overview(), [api]);
  return (
    <AdminPageFrame path="support/overview" title={sa('overviewTitle')} lead={sa('overviewLead')}>
      <ResourceView resource={resource} keep>
        {(overview) => (
          <div className="sups-stack">
            <section className="app-stats" aria-label={sa('setupTitle')}>
              {(['inboxes', 'queues', 'slas', 'widgets'] as const).map((kind) => (
                <StatCard key={kind} label={sa(PAGE_TITLES[kind])} value={overview.setup[kind]} />
              ))}
            </section>
            <ReadinessCard />
            <div className="app-halves">
              <SetupSteps {...overview} />
              <ChannelCounts {...overview} />
            </div>
            <Platform {...overview} />
            <QuickLinks />
          </div>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

/**
 * A step counts as done from the first record of its kind. Finished steps stay in the list, and
 * their link then offers to manage the page instead of setting it up. The state is also written
 * out as hidden text, since the icon alone would not be read aloud.
 */
function SetupSteps({ setup }: SupportOverview) {
  const { sa } = useSupportAdminText();
  // Only connected channels count: with 1, 0 and 2 connected the sum is 3. Channels that were
  // added but are not connected leave the step open.
  const channels = Object.values(setup.channels).reduce((sum, { connected }) => sum + connected, 0);
  return (
    <Card title={sa('setupTitle')} lead={sa('setupLead')}>
      <ol className="sups-rows">
        {STEPS.map(([step, page]) => {
          // The sum has to come after the spread. It replaces the object of counts by type that
          // `setup` has under the same name, which would never compare as greater than 0.
          const isDone = { ...setup, channels }[page] > 0;
          return (
            <li key={step}>
              {isDone ? <LevelIcon level="success" /> : <Circle className="sups-level" />}
              <span className="sups-row-text">
                <b>{sa(step)}</b>
                <small className="app-note">{sa(`${step}Lead`)}</small>
                <span className="vk-visually-hidden">{sa(isDone ? 'done' : 'notDone')}</span>
              </span>
              <SettingsLink page={page} about={sa(step)}>
                {sa(isDone ? 'manage' : 'setUp')}
              </SettingsLink>
            </li>
          );
        })}
      </ol>
    </Card>
  );
}

/**
 * Lists each type in `SUPPORT_CHANNELS`, also those that nobody has set up, in the order of that
 * constant.
 */
function ChannelCounts({ setup }: SupportOverview) {
  const { sa } = useSupportAdminText();
  const manage = (
    <SettingsLink page="channels" about={sa('channelsTitle')}>
      {sa('manage')}
    </SettingsLink>
  );
  return (
    <Card title={sa('channelsTitle')} action={manage}>
      <ul className="sups-rows">
        {SUPPORT_CHANNELS.map((type) => {
          const { connected, total } = setup.channels[type];
          const without = total > 0 ? 'needs_attention' : 'not_configured';
          // One connected channel is enough: 1 of 3 gives "connected", 0 of 2 "needs_attention"
          // and 0 of 0 "not_configured". The line below the name still shows both numbers.
          const status = connected > 0 ? 'connected' : without;
          return (
            <li key={type}>
              <span className="sups-row-text">
                <b>{sa(`ch_${type}`)}</b>
                <small className="app-note">{sa('connectedOfTotal', { connected, total })}</small>
              </span>
              <Chip tone={CHANNEL_TONES[status]}>{sa(`chs_${status}`)}</Chip>
            </li>
          );
        })}
      </ul>
    </Card>
  );
}

/**
 * The first two lines are there in either state, as good news or as a warning. Outbound email is
 * mentioned only when it is unavailable.
 */
function Platform({ meta, email }: SupportOverview) {
  const { sa } = useSupportAdminText();
  return (
    <Card title={sa('platformTitle')}>
      <div className="sups-field">
        <Callout tone={meta.platformConfigured ? 'success' : 'warning'}>
          {sa(meta.platformConfigured ? 'metaAvailable' : 'metaUnavailable')}
        </Callout>
        <Callout tone={email.inboundAvailable ? 'success' : 'warning'}>
          {sa(email.inboundAvailable ? 'emailInboundAvailable' : 'emailInboundUnavailable')}
        </Callout>
        {!email.outboundAvailable && (
          <Callout tone="warning">{sa('emailOutboundUnavailable')}</Callout>
        )}
      </div>
    </Card>
  );
}

/**
 * The last link leaves the settings for the support area itself, whose path depends on the current
 * organization.
 */
function QuickLinks() {
  const { sa } = useSupportAdminText();
  const { organizationId } = useWorkspace();
  return (
    <Card title={sa('quickLinks')}>
      <nav className="sups-buttons" aria-label={sa('quickLinks')}>
        {Object.entries(PAGE_TITLES).map(([page, title]) => (
          <SettingsLink key={page} page={page}>
            {sa(title)}
          </SettingsLink>
        ))}
        <Link className="vk-btn vk-btn-primary vk-btn-sm" to={supportAreaPath(organizationId)}>
          <LifeBuoy />
          {sa('openWorkspace')}
        </Link>
      </nav>
    </Card>
  );
}
