/*
 * Puts together the channels page: one card per channel type, plus the dialogs and messages around
 * them. ChannelCards calls useChannels once and hands the same object to its children, so they
 * share one list, one running action and one error. ReturnFromMeta is driven by the page address,
 * the disconnect dialog by the channel held in "leaving", and the email dialog by local state.
 * Work that changes channels ends in a reload of the list.
 */
import { useState } from 'react';
import { SUPPORT_CHANNELS } from '#contracts/support/support.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { isUuid } from '#core/session/paths.ts';
import { SettingsErrorLine, SettingsNotice } from '#support/settings/kit/lines.tsx';
import { SupportConfirmDialog } from '#support/settings/kit/support-confirm-dialog.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { ChannelCard } from './channel-card.tsx';
import { type CreatedEmail, EmailChannelDialog, ForwardingPanel } from './email-channel.tsx';
import { MetaAssetDialog } from './meta-asset-dialog.tsx';
import { type Channels, useChannels } from './use-channels.ts';
import './channels.css';

/**
 * Serves both as the defaults for the address filters and as the value written back to clear them.
 */
const NO_RETURN = { meta: '', code: '' };

export function ChannelsPage() {
  const { sa } = useSupportAdminText();
  return (
    <AdminPageFrame path="support/channels" title={sa('pChannels')} lead={sa('channelsLead')}>
      <ChannelCards />
    </AdminPageFrame>
  );
}

function ChannelCards() {
  const channels = useChannels();
  const { list, action, inboxes } = channels;
  // One value for three stages: null is idle, "adding" opens the dialog, and a created channel
  // shows its forwarding panel in the email card. Dialog and panel can therefore never be open
  // together.
  const [email, setEmail] = useState<'adding' | CreatedEmail | null>(null);

  // Storing the created channel replaces "adding", which also closes the dialog. The reload then
  // brings the new channel into its card.
  function showForwarding(created: CreatedEmail) {
    setEmail(created);
    list.reload();
  }

  // While a channel is being disconnected, the dialog shows the same action's error, so the page's
  // line is held back to avoid telling it twice. Cards follow the order of SUPPORT_CHANNELS, and a
  // type without channels still gets a card with no rows.
  return (
    <>
      <ReturnFromMeta channels={channels} />
      <SettingsNotice message={action.notice} />
      {!channels.leaving && <SettingsErrorLine error={action.error} />}
      <ResourceView resource={list} keep>
        {(all) =>
          SUPPORT_CHANNELS.map((type) => (
            <ChannelCard
              key={type}
              type={type}
              rows={all.filter(({ channelType }) => channelType === type)}
              channels={channels}
              onAddEmail={() => setEmail('adding')}
            >
              {type === 'email' && email && email !== 'adding' && <ForwardingPanel {...email} />}
            </ChannelCard>
          ))
        }
      </ResourceView>
      {email === 'adding' && (
        <EmailChannelDialog
          inboxes={inboxes}
          onClose={() => setEmail(null)}
          onCreated={showForwarding}
          onLateFailure={channels.reportLate}
        />
      )}
      <DisconnectDialog channels={channels} />
    </>
  );
}

/** How the trip ended stands in the address: "cancelled", "failed" with a code, or a grant's id. */
function ReturnFromMeta({ channels: { inboxes, list, reportLate } }: { channels: Channels }) {
  const { sa, codeText } = useSupportAdminText();
  // The state is kept in the address, so a page reload shows the same outcome again until it is
  // dismissed.
  const [{ meta, code }, setReturn] = useAddressFilters(NO_RETURN);
  const dismiss = () => setReturn(NO_RETURN);

  function finish() {
    dismiss();
    list.reload();
  }

  // Anything other than the two fixed words must be a UUID to count as a grant; other text renders
  // nothing. Keying the dialog by the grant remounts it for a new one, so ticks made for an
  // earlier grant are not carried over.
  if (meta !== 'cancelled' && meta !== 'failed') {
    return (
      isUuid(meta) && (
        <MetaAssetDialog
          key={meta}
          grantId={meta}
          inboxes={inboxes}
          onClose={dismiss}
          onConnected={finish}
          onLateFailure={reportLate}
        />
      )
    );
  }
  const hasFailed = meta === 'failed';
  return (
    <Callout tone={hasFailed ? 'error' : 'info'}>
      <div className="sups-inline sups-return">
        <p>
          {sa(hasFailed ? 'metaFailed' : 'metaCancelled')}
          {hasFailed && code && (
            <>
              {` ${codeText(code)} `}
              <code dir="ltr">{code}</code>
            </>
          )}
        </p>
        <Button size="sm" onClick={dismiss}>
          {sa('dismiss')}
        </Button>
      </div>
    </Callout>
  );
}

/**
 * Open exactly while "leaving" holds a channel. Cancelling goes through askToDisconnect(null),
 * which also clears the action, so a failure shown here does not move to the page's error line
 * after closing.
 */
function DisconnectDialog({ channels }: { channels: Channels }) {
  const { sa } = useSupportAdminText();
  const { leaving, action } = channels;
  if (!leaving) return null;
  return (
    <SupportConfirmDialog
      title={sa('disconnectTitle')}
      lead={sa('disconnectLead', { name: leaving.displayIdentifier || leaving.name })}
      confirmLabel={sa('disconnect')}
      busy={action.busyKey === 'disconnect'}
      error={action.error}
      onConfirm={() => channels.disconnect(leaving)}
      onClose={() => channels.askToDisconnect(null)}
    />
  );
}
