/*
 * Lets the user pick which assets of a Meta grant become channels, then shows what was connected.
 * The dialog loads the grant by id, and assetSections turns it into rows. The choices live in one
 * array in MetaAssetDialog; each AssetLine finds its own entry there and sends back a new array on
 * a change. Connecting sends the grant id with that array, and the answer switches the drawer from
 * choosing to its closing view.
 */
import { useState } from 'react';
import type {
  ConnectedChannel,
  MetaAssetChoice,
  MetaGrant,
} from '#contracts/support/channel-calls.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Checkbox } from '#core/kit/page/fields.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { FieldGroup } from '#support/settings/kit/field-group.tsx';
import { SettingsErrorLine } from '#support/settings/kit/lines.tsx';
import type { Named } from '#support/settings/kit/settings-lookups.ts';
import { useSettingsAction } from '#support/settings/kit/use-settings-action.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { type AssetRow, assetSections } from './channel-rules.ts';

interface MetaAssetDialogProps {
  grantId: string;
  inboxes: readonly Named[];
  onClose(): void;
  onConnected(): void;
  onLateFailure(failure: unknown): void;
}

export function MetaAssetDialog({
  grantId,
  inboxes,
  onClose,
  onConnected,
  onLateFailure,
}: MetaAssetDialogProps) {
  const { sa } = useSupportAdminText();
  const api = useSupportApi().channels;
  const grant = useGrant(grantId);
  const action = useSettingsAction(onLateFailure);
  // Holds only the ticked assets, each with its inbox, in the form that metaSelect is sent. A null
  // inboxId means none was picked, and the select then shows the default inbox.
  const [assets, setAssets] = useState<MetaAssetChoice[]>([]);
  // Null while choosing. Once set, it decides the body, the footer and what closing does.
  const [connected, setConnected] = useState<ConnectedChannel[] | null>(null);

  // Sends the array as it stands at the click. If the request fails, "connected" stays null and
  // the ticks are kept for another try.
  const connect = () =>
    action.run(() => api.metaSelect({ grantId, assets }), { onDone: setConnected });

  // Nothing can be sent with no ticks or while a request is running. The button counts the ticks,
  // so two assets give a label with n = 2.
  const footer = connected ? (
    <PrimaryButton autoFocus onClick={onConnected}>
      {sa('done')}
    </PrimaryButton>
  ) : (
    <>
      <SecondaryButton onClick={onClose}>{sa('cancel')}</SecondaryButton>
      <PrimaryButton disabled={assets.length === 0 || action.busy} onClick={connect}>
        {action.busy ? sa('working') : sa('connectSelected', { n: assets.length })}
      </PrimaryButton>
    </>
  );
  // After connecting, closing the drawer must do the same as the done button. Plain onClose would
  // clear the address but not reload the list, and the new channels would be missing from the
  // page.
  return (
    <Drawer
      size="lg"
      title={sa('metaChooseTitle')}
      lead={sa('metaChooseLead')}
      footer={footer}
      closeLabel={sa('ibClose')}
      onClose={connected ? onConnected : onClose}
    >
      <div className="sups-stack">
        {connected ? (
          <ConnectedChannels channels={connected} />
        ) : (
          <ResourceView resource={grant} keep>
            {(loaded) => (
              <AssetSections grant={loaded} {...{ inboxes, assets }} onChange={setAssets} />
            )}
          </ResourceView>
        )}
        <SettingsErrorLine error={action.error} />
      </div>
    </Drawer>
  );
}

/** A grant that has run out is told in the settings' own words, which say what to do. */
function useGrant(grantId: string) {
  const { err } = useSupportAdminText();
  const api = useSupportApi().channels;
  const [failure, setFailure] = useState<unknown>();
  // The original failure is stored for err to translate, then thrown again so that the resource
  // still counts the load as failed. Swallowing it would pass undefined on as a loaded grant.
  const grant = useResource(
    () =>
      api.metaGrant(grantId).catch((cause: unknown) => {
        setFailure(cause);
        throw cause;
      }),
    [api, grantId],
  );
  // The resource decides whether there is an error, and the stored cause only supplies the words.
  // A cause left from an earlier attempt is therefore not shown once a later load succeeds.
  return { ...grant, error: grant.error && err(failure) };
}

interface ChoiceProps {
  inboxes: readonly Named[];
  assets: readonly MetaAssetChoice[];
  onChange(assets: MetaAssetChoice[]): void;
}

/**
 * A section without assets stays visible with a note, so the user can tell that none were found.
 * Row keys need to be unique only within their section.
 */
function AssetSections({ grant, ...choice }: ChoiceProps & { grant: MetaGrant }) {
  const { sa } = useSupportAdminText();
  return assetSections(grant, sa('quality')).map(({ heading, rows }) => (
    <FieldGroup key={heading} title={sa(heading)}>
      {rows.length === 0 && <p className="app-note">{sa('noneFound')}</p>}
      {rows.map((row) => (
        <AssetLine key={row.assetId} row={row} {...choice} />
      ))}
    </FieldGroup>
  ));
}

function AssetLine({ row, inboxes, assets, onChange }: ChoiceProps & { row: AssetRow }) {
  const { sa } = useSupportAdminText();
  const { channelType, assetId, title, line, obstacle } = row;
  // Type and id are compared together, so equal ids on two platforms count as two assets. The
  // result is the very object in the array, which tick and place rely on when they compare by
  // identity.
  const chosen = assets.find((one) => one.channelType === channelType && one.assetId === assetId);
  // Ticking appends an entry with no inbox. Unticking removes it along with its inbox, so ticking
  // again starts from the default.
  const tick = (isChosen: boolean) =>
    onChange(
      isChosen
        ? [...assets, { channelType, assetId, inboxId: null }]
        : assets.filter((one) => one !== chosen),
    );
  // Replaces only this row's entry and copies it instead of changing it, since the array is React
  // state. It is reachable only while the row is ticked.
  const place = (inboxId: string | null) =>
    onChange(assets.map((one) => (one === chosen ? { ...one, inboxId } : one)));
  // The line is split at the separator used in assetSections and each part isolated, so that a
  // phone number next to a right-to-left name keeps its own direction. The inbox select appears
  // only for a ticked asset.
  return (
    <div className="sups-asset" data-disabled={obstacle ? true : undefined}>
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the box is a button */}
      <label>
        <Checkbox
          label={title}
          checked={Boolean(chosen)}
          disabled={obstacle !== null}
          onChange={tick}
        />
        <span>
          <bdi>{title}</bdi>
          <small className="app-note">{line.split(' · ').map(isolateText).join(' · ')}</small>
          {obstacle && <small className="app-note">{sa(obstacle)}</small>}
        </span>
      </label>
      {chosen && (
        <RecordSelect
          label={sa('inbox')}
          options={inboxes}
          placeholder={sa('defaultInbox')}
          value={chosen.inboxId}
          onChange={place}
        />
      )}
    </div>
  );
}

/**
 * Lists what the server reported as connected, not what was ticked, so the count follows the
 * answer.
 */
function ConnectedChannels({ channels }: { channels: readonly ConnectedChannel[] }) {
  const { sa } = useSupportAdminText();
  return (
    <>
      <Callout tone="success">{sa('metaConnected', { n: channels.length })}</Callout>
      <ul className="sups-channels">
        {channels.map(({ id, name, displayIdentifier }) => (
          <li key={id}>
            <span>
              <bdi>{name}</bdi>
              <small className="app-note">
                <bdi dir="ltr">{displayIdentifier}</bdi>
              </small>
            </span>
          </li>
        ))}
      </ul>
    </>
  );
}
