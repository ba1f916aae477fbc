/*
 * Lists the recent deliveries of one destination in a dialog and lets a member who may manage it
 * send one again. The list is a resource tied to the destination's id. A retry goes through the
 * runner, which supplies the busy key and the error shown above the list, and then the list is
 * loaded again so that the row shows its new status.
 */
import { NameCell } from '#admin/console/console-parts.tsx';
import {
  useIntegrationDateTime,
  useIntegrationRunner,
  useIntegrationsApi,
} from '#business/integrations/integration-hooks.ts';
import { INTEGRATION_TEXTS, useIntegrationText } from '#business/integrations/integration-texts.ts';
import type {
  ChannelDestination,
  DestinationDelivery,
} from '#contracts/integrations/destinations.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWords } from '#core/texts/use-texts.ts';

/**
 * Keyed by plain string, so a status without an entry still compiles and gives the chip no tone at
 * all.
 */
const TONES: Readonly<Record<string, Tone>> = {
  queued: 'info',
  retrying: 'warning',
  accepted: 'success',
  failed: 'danger',
  held: 'muted',
};

interface DestinationDeliveriesProps {
  destination: ChannelDestination;
  canManage: boolean;
  onClose(): void;
}

export function DestinationDeliveries({
  destination,
  canManage,
  onClose,
}: DestinationDeliveriesProps) {
  const { ti } = useIntegrationText();
  const word = useWords(INTEGRATION_TEXTS);
  const api = useIntegrationsApi().destinations;
  // The id is among the dependencies because the request is made for it; leaving it out could keep
  // another destination's deliveries on screen.
  const recent = useResource(() => api.deliveries(destination.id), [api, destination.id]);
  const { run, busyKey, error } = useIntegrationRunner();
  // The delivery's id doubles as the runner's key, so busyKey disables the button of that one row
  // while the others stay usable. The reload does not look at what the run resolved with.
  const retry = (id: string) =>
    run(() => api.retry(destination.id, id), { key: id }).then(recent.reload);
  return (
    <Dialog
      size="lg"
      title={ti('recent')}
      lead={destination.name}
      closeLabel={ti('close')}
      onClose={onClose}
    >
      <InlineError error={error} />
      <ResourceView resource={recent} keep>
        {({ deliveries }) =>
          deliveries.length === 0 ? (
            <p className="app-note">{ti('noRecent')}</p>
          ) : (
            <ul className="app-list ad-channels ad-deliveries">
              {deliveries.map((delivery) => (
                <li key={delivery.id}>
                  <DeliveryFacts {...delivery} />
                  <Chip dot tone={TONES[delivery.status]}>
                    {word('ds_', delivery.status)}
                  </Chip>
                  {canManage && delivery.canRetry && (
                    <SecondaryButton
                      size="sm"
                      disabled={busyKey === delivery.id}
                      onClick={() => retry(delivery.id)}
                    >
                      {ti('sendAgain')}
                    </SecondaryButton>
                  )}
                </li>
              ))}
            </ul>
          )
        }
      </ResourceView>
    </Dialog>
  );
}

/**
 * Builds the line of facts under a delivery's name, which is its title or, when that is empty, the
 * word for its event. Optional parts bring their own separator, so a missing one leaves no stray
 * dot: three attempts and status 429 end in "3 · HTTP 429". The double negation on the status code
 * matters, since React would print a bare 0. Codes are set left to right to stay readable within
 * right-to-left text.
 */
function DeliveryFacts({
  title,
  eventKey,
  statusCode,
  errorCode,
  ...delivery
}: DestinationDelivery) {
  const { ti } = useIntegrationText();
  const word = useWords(INTEGRATION_TEXTS);
  const dateTime = useIntegrationDateTime();
  return (
    <NameCell name={title || word('e_', eventKey)}>
      {`${dateTime(delivery.createdAt)} · ${ti('attempts')}: ${delivery.attempts}`}
      {!!statusCode && ` · HTTP ${statusCode}`}
      {errorCode && (
        <>
          {' · '}
          <bdi dir="ltr">{errorCode}</bdi>
        </>
      )}
      {delivery.nextAttemptAt && ` · ${ti('nextAttempt')}: ${dateTime(delivery.nextAttemptAt)}`}
    </NameCell>
  );
}
