/*
 * Lists the linked files of one target, or of all targets when none is given, and runs what can be
 * done with them. Adding opens the drive picker for the chosen provider; removing first asks in a
 * confirm dialog; checking runs at once. Each of these leads back to reloading the same list.
 * Checks and removals share one runner, whereas the picker dialog has its own.
 */
import { Plus } from 'lucide-react';
import { useState } from 'react';
import type {
  ExternalFileLink,
  LinkTarget,
  StorageProvider,
} from '#contracts/integrations/integrations.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { PopupMenu } from '#core/kit/menus/menu.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { classNames } from '#core/kit/styles/class-names.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { DrivePickerDialog } from './drives/drive-picker-dialog.tsx';
import { LinkRow } from './drives/link-row.tsx';
import { useHasPermission, useIntegrationRunner, useIntegrationsApi } from './integration-hooks.ts';
import { useIntegrationText } from './integration-texts.ts';
import { Rows, RunnerLines } from './parts/rows.tsx';
import { useReloadOnReturn } from './parts/use-reload-on-return.ts';

export interface ExternalFilesProps {
  /** Without one: every link that the member may see. */
  target?: LinkTarget;
  /** For a side panel: without lead and frame. */
  compact?: boolean;
}

export function ExternalFilesSection({ target, compact }: ExternalFilesProps) {
  const { ti } = useIntegrationText();
  const api = useIntegrationsApi();
  const mayAdd = useHasPermission()('files.create');
  // The target's type and id are dependencies rather than the object, so a parent that builds an
  // equal target on each render does not cause a new request each time.
  const links = useResource(() => api.files.list(target), [api, target?.type, target?.id]);
  // Files picked in the Google window are linked without a call to onLinked, so the list depends
  // on this reload to show them.
  useReloadOnReturn(links.reload);
  const runner = useIntegrationRunner();
  // The chosen provider doubles as the open state of the picker dialog; null means closed.
  const [adding, setAdding] = useState<StorageProvider | null>(null);
  const [removing, setRemoving] = useState<ExternalFileLink | null>(null);

  // Clearing first keeps the message of an earlier action from standing beside the new dialog.
  function add(provider: StorageProvider) {
    runner.clear();
    setAdding(provider);
  }

  // The confirm dialog shows the runner's error as its own, so an old failure, say of a check,
  // would otherwise appear there before anything was confirmed.
  function askToRemove(link: ExternalFileLink) {
    runner.clear();
    setRemoving(link);
  }

  // On a falsy result the dialog stays open with the error and can be confirmed again. Only after
  // success does it close and the list reload.
  async function remove({ linkId }: ExternalFileLink) {
    if (!(await runner.run(() => api.files.remove(linkId), { key: 'remove' }))) return;
    setRemoving(null);
    links.reload();
  }

  // A check reloads the list whenever run resolves, without looking at the result, unlike a
  // removal. The target is named in the rows only when the section spans all targets.
  const row = (link: ExternalFileLink) => (
    <LinkRow
      key={link.linkId}
      link={link}
      showsTarget={!target}
      onCheck={() => runner.run(() => api.files.check(link.linkId)).then(links.reload)}
      onRemove={() => askToRemove(link)}
    />
  );

  // A member without the feature or the permission sees no section at all instead of an error. The
  // return has to stay below the hooks.
  if (links.state === 'notEnabled' || links.state === 'notPermitted') return null;
  // Adding needs both the permission and a target, since a new link must belong to some record;
  // the list over all targets therefore has no add menu. While a dialog is open the section hides
  // the runner's error, so a failed removal is reported once, inside the confirm dialog.
  return (
    <Card
      className={classNames('ig-stack', compact && 'ig-compact')}
      title={ti('externalFiles')}
      lead={!compact && ti('externalLead')}
      action={target && mayAdd && <AddMenu onChoose={add} />}
    >
      <RunnerLines runner={runner} hidesError={!!(adding || removing)} />
      <ResourceView resource={links} keep>
        {({ files }) =>
          files.length > 0 ? (
            <Rows>{files.map(row)}</Rows>
          ) : (
            <p className="app-note">{ti('noExternal')}</p>
          )
        }
      </ResourceView>
      {adding && target && (
        <DrivePickerDialog
          provider={adding}
          target={target}
          onClose={() => setAdding(null)}
          onLinked={links.reload}
        />
      )}
      {removing && (
        <ConfirmDialog
          danger
          title={ti('removeLink')}
          lead={ti('removeLinkBody')}
          confirm={ti('removeLink')}
          busy={runner.busyKey === 'remove'}
          error={runner.error}
          onConfirm={() => remove(removing)}
          onClose={() => setRemoving(null)}
        >
          <p className="ig-row-words">
            <b>
              <bdi>{removing.name}</bdi>
            </b>
          </p>
        </ConfirmDialog>
      )}
    </Card>
  );
}

/**
 * The menu's item keys only tell the entries apart; the value handed to onChoose is the provider
 * name the contracts use. In the trigger, open is taken out of the props so that it is not spread
 * onto the button with the aria attributes.
 */
function AddMenu({ onChoose }: { onChoose(provider: StorageProvider): void }) {
  const { ti } = useIntegrationText();
  return (
    <PopupMenu
      label={ti('addFromDrive')}
      items={[
        { key: 'google', label: ti('addFromDrive'), onSelect: () => onChoose('google_drive') },
        { key: 'onedrive', label: ti('addFromOneDrive'), onSelect: () => onChoose('onedrive') },
      ]}
      trigger={({ open: _open, toggle, ...aria }) => (
        <SecondaryButton size="sm" icon={<Plus />} onClick={toggle} {...aria}>
          {ti('addFromDrive')}
        </SecondaryButton>
      )}
    />
  );
}
