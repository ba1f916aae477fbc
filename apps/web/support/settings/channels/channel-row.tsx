/*
 * Draws one support channel as a list item and wires its controls to the shared object from
 * useChannels. ChannelRow reads the channel record for status, activity and last error, and looks
 * up the latest connection test by channel id. InboxChoice and RowButtons call back into that
 * object, which runs the request and reloads the list, so the row keeps no state of its own.
 * TechnicalDetails only reads the record. Which controls appear depends on the channel's type,
 * provider and status.
 */
import type { SupportChannel } from '#contracts/support/desk-setup.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { SupportTimeCell } from '#support/settings/kit/lines.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { supportTextKey } from '#support/support-texts.ts';
import { MetaButton, WidgetsLink } from './channel-buttons.tsx';
import { lastActivityOf } from './channel-rules.ts';
import type { Channels } from './use-channels.ts';

/**
 * The Record type makes the compiler demand a tone for each status in the contract, so a status
 * added there fails the build here until it gets one.
 */
const STATUS_TONES: Record<SupportChannel['status'], Tone> = {
  connected: 'success',
  not_configured: 'muted',
  needs_attention: 'warning',
  disconnected: 'muted',
  provider_unavailable: 'danger',
};

/**
 * Maps a provider to the key of its label. The lookup in TechnicalDetails has a fallback, so a
 * provider value outside this table still gets a label.
 */
const PROVIDERS = {
  meta: 'providerMeta',
  email: 'providerEmail',
  velkari: 'providerVelkari',
} as const;

interface ChannelRowProps {
  channel: SupportChannel;
  channels: Channels;
}

export function ChannelRow({ channel, channels }: ChannelRowProps) {
  const { sa } = useSupportAdminText();
  // Two separate sources feed the messages below: lastError comes with the channel from the
  // server, while the test result lives in page state and is undefined until this channel has been
  // tested. Both can show at once.
  const { lastError } = channel;
  const result = channels.results[channel.id];
  return (
    <li>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout */}
      <div className="sups-channel-head" role="group" aria-label={channel.name}>
        <div className="sups-field">
          <b>
            <bdi>{channel.name}</bdi>
          </b>
          <small className="app-note">
            <bdi dir="ltr">{channel.displayIdentifier}</bdi>
          </small>
        </div>
        <div className="sups-field">
          <div>
            <Chip dot tone={STATUS_TONES[channel.status]}>
              {sa(supportTextKey('chs', channel.status))}
            </Chip>
          </div>
          <small className="app-note">
            {sa('lastActivity')}: <SupportTimeCell value={lastActivityOf(channel)} />
          </small>
        </div>
        <InboxChoice channel={channel} channels={channels} />
      </div>
      <RowButtons channel={channel} channels={channels} />
      {lastError && (
        <p className="sups-problem" role="status">
          {sa('lastError')}: <code dir="ltr">{lastError.code}</code> —{' '}
          <bdi>{lastError.message}</bdi> <SupportTimeCell value={lastError.at} />
        </p>
      )}
      {result && (
        <div role="status">
          <Callout tone={result.ok ? 'success' : 'warning'}>
            {sa(result.ok ? 'testOk' : 'testFailed')} <bdi>{result.detail}</bdi>
          </Callout>
        </div>
      )}
      <TechnicalDetails channel={channel} />
    </li>
  );
}

/**
 * A web channel shows its inbox as plain text, with the default inbox's label when inboxName is
 * null or undefined. Other types get a select that saves as soon as a choice is made, through
 * channels.move.
 */
function InboxChoice({ channel, channels }: ChannelRowProps) {
  const { sa } = useSupportAdminText();
  if (channel.channelType === 'web') {
    return (
      <p className="app-note">
        {sa('inbox')}: <bdi>{channel.inboxName ?? sa('defaultInbox')}</bdi>
      </p>
    );
  }
  // The busy key must match the one that move builds in useChannels. While channel 7 is being
  // moved the key is "inbox:7", so its select is locked and those of the other rows stay open. A
  // disconnected channel cannot be moved at all.
  return (
    <RecordSelect
      actsAtOnce
      label={sa('inbox')}
      options={channels.inboxes}
      placeholder={sa('defaultInbox')}
      value={channel.inboxId}
      onChange={(inboxId) => channels.move(channel, inboxId)}
      disabled={
        channel.status === 'disconnected' || channels.action.busyKey === `inbox:${channel.id}`
      }
    />
  );
}

/**
 * Testing is offered for each channel. Web channels get a link to the widgets in place of a
 * disconnect button, and the others lose that button once they are disconnected.
 */
function RowButtons({ channel, channels }: ChannelRowProps) {
  const { sa } = useSupportAdminText();
  const { id, channelType, provider, status, lastError } = channel;
  // Must equal the key that test passes in useChannels, so that only the button of the row under
  // test changes its label and locks.
  const isTesting = channels.action.busyKey === `test:${id}`;
  // A stored error counts even when the status is fine: a Meta channel that is "connected" but has
  // a lastError is still offered the reconnect button.
  const isAiling = status !== 'connected' || Boolean(lastError);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout
    <div className="sups-inline" role="group" aria-label={channel.name}>
      <SecondaryButton size="sm" disabled={isTesting} onClick={() => channels.test(channel)}>
        {sa(isTesting ? 'testing' : 'testConnection')}
      </SecondaryButton>
      {provider === 'meta' && isAiling && (
        <MetaButton label={sa('reconnect')} channels={channels} />
      )}
      {channelType === 'web' && <WidgetsLink />}
      {channelType !== 'web' && status !== 'disconnected' && (
        <Button size="sm" className="sups-danger" onClick={() => channels.askToDisconnect(channel)}>
          {sa('disconnect')}
        </Button>
      )}
    </div>
  );
}

/**
 * Builds label and value pairs for a folded list. Some entries are conditional and may come out as
 * false or another falsy value instead of an item.
 */
function TechnicalDetails({ channel }: { channel: SupportChannel }) {
  const { sa } = useSupportAdminText();
  // Identifiers are kept left to right inside right-to-left text. An empty or absent one shows a
  // dash, so its label does not stand alone.
  const code = (label: string, text?: string) => ({
    label,
    value: <bdi dir="ltr">{text || '—'}</bdi>,
  });
  const time = (label: string, at: string | null) => ({
    label,
    value: <SupportTimeCell value={at} />,
  });
  // An entry that does not apply evaluates to something falsy, and the flatMap below turns it into
  // an empty array, which removes it. For a web channel without an account id, seven entries
  // shrink to five: the account and webhook lines go.
  const items = [
    { label: sa('provider'), value: sa(PROVIDERS[channel.provider] ?? 'providerVelkari') },
    channel.channelType === 'email'
      ? code(sa('forwardingAddress'), channel.forwardingAddress)
      : code(sa('externalId'), channel.externalAssetId),
    channel.externalAccountId && code(sa('accountId'), channel.externalAccountId),
    time(sa('lastInbound'), channel.lastInboundAt),
    time(sa('lastOutbound'), channel.lastOutboundAt),
    channel.channelType !== 'web' && time(sa('lastWebhook'), channel.lastWebhookAt),
    time(sa('lastCheck'), channel.lastHealthAt),
  ];
  return (
    <details>
      <summary>{sa('technicalDetails')}</summary>
      <KeyValueList items={items.flatMap((item) => item || [])} />
    </details>
  );
}
