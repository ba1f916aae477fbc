/*
 * Lists one provider's destinations and owns the dialogs for adding, editing, reviewing and
 * removing them. A single open value holds which dialog is shown and for which destination, so two
 * can never be open at once. All rows and the removal share one runner, whose error appears above
 * the list, or inside the removal dialog while that is open. Changes reload both this list and,
 * through onChanged, the caller's data.
 */
import { Plus } from 'lucide-react';
import { useState } from 'react';
import {
  useIntegrationRunner,
  useIntegrationsApi,
} from '#business/integrations/integration-hooks.ts';
import { useIntegrationText } from '#business/integrations/integration-texts.ts';
import type { ChannelDestination, ChannelProvider } from '#contracts/integrations/destinations.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { DestinationDeliveries } from './destination-deliveries.tsx';
import { DestinationForm } from './destination-form.tsx';
import { type DestinationDialog, DestinationRow } from './destination-row.tsx';
import './destinations.css';

interface DestinationsPanelProps {
  provider: ChannelProvider;
  canManage: boolean;
  onChanged(): void;
}

/**
 * Adding has no destination and the other dialogs must have one, so checking the dialog name is
 * enough for TypeScript to allow access to it.
 */
type Open = { dialog: 'add' } | { dialog: DestinationDialog; destination: ChannelDestination };

export function DestinationsPanel({ provider, canManage, onChanged }: DestinationsPanelProps) {
  const { ti } = useIntegrationText();
  const api = useIntegrationsApi().destinations;
  const list = useResource(() => api.list(), [api]);
  const runner = useIntegrationRunner();
  const [open, setOpen] = useState<Open | null>(null);
  const close = () => setOpen(null);

  // Clears the shared runner first, or the error of an earlier action would turn up in a removal
  // dialog opened after it.
  function show(next: Open) {
    runner.clear();
    setOpen(next);
  }

  function reload() {
    list.reload();
    onChanged();
  }

  // Used when the deliveries dialog closes, since sending again may have changed what the row
  // shows. The form closes without it, having been given reload to call itself.
  function finish() {
    close();
    reload();
  }

  const add = canManage && (
    <PrimaryButton size="sm" icon={<Plus />} onClick={() => show({ dialog: 'add' })}>
      {ti('addChannel')}
    </PrimaryButton>
  );
  // The request covers every provider, so the list is narrowed here. Before the first answer it is
  // simply empty.
  const destinations = list.data?.destinations.filter((one) => one.provider === provider) ?? [];
  // The open value keeps the destination as it was when the dialog was opened. After a version
  // conflict the form needs the reloaded one: opened at version 3 and reloaded at 4, it gets 4. If
  // the destination is no longer in the list, the known one is used so that the form stays filled.
  const newestOf = (known: ChannelDestination) =>
    destinations.find(({ id }) => id === known.id) ?? known;

  return (
    <div className="st-stack">
      <Callout>{ti(`${provider}Steps`)}</Callout>
      {provider === 'teams' && <Callout tone="warning">{ti('teamsOwner')}</Callout>}
      {!open && <InlineError error={runner.error} />}
      <Card flush title={ti('channels')} lead={ti('channelsLead')} action={add}>
        <ResourceView resource={list} keep>
          {() =>
            destinations.length === 0 ? (
              <EmptyState title={ti('noChannels')} />
            ) : (
              <ul ref={keepFocusInList} className="app-list ad-channels">
                {destinations.map((destination) => (
                  <DestinationRow
                    key={destination.id}
                    {...{ destination, canManage, runner }}
                    onChanged={reload}
                    onShow={(dialog) => show({ dialog, destination })}
                  />
                ))}
              </ul>
            )
          }
        </ResourceView>
      </Card>
      <p className="app-note">{ti('acceptedNote')}</p>

      {(open?.dialog === 'add' || open?.dialog === 'edit') && (
        <DestinationForm
          provider={provider}
          destination={open.dialog === 'edit' ? newestOf(open.destination) : undefined}
          reload={reload}
          onClose={close}
        />
      )}
      {open?.dialog === 'recent' && (
        <DestinationDeliveries
          destination={open.destination}
          canManage={canManage}
          onClose={finish}
        />
      )}
      {open?.dialog === 'remove' && (
        <ConfirmDialog
          danger
          title={ti('removeChannel')}
          lead={ti('removeChannelBody')}
          confirm={ti('remove')}
          busy={runner.busyKey === 'remove'}
          error={runner.error}
          onConfirm={async () => {
            // Without a truthy result the dialog stays open, where the runner's error is shown and
            // the removal can be tried again.
            if (!(await runner.run(() => api.remove(open.destination.id), { key: 'remove' })))
              return;
            // Closes only the dialog that started this removal. The member may have closed it and
            // opened another while the request ran; that one is a different object, so it is left
            // alone.
            setOpen((now) => (now === open ? null : now));
            reload();
          }}
          onClose={close}
        >
          <strong>
            <bdi>{open.destination.name}</bdi>
          </strong>
        </ConfirmDialog>
      )}
    </div>
  );
}
