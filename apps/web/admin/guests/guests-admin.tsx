/*
 * Switches between the list of guest visits and the details of one, and lays the promotion dialog
 * over either. The filter decides what is loaded, `opened` decides which of the two views is
 * shown, and `promoted` decides whether the dialog is there. List, details and dialog report back
 * through callbacks that set this state or reload the visits.
 */
import { useState } from 'react';
import type { GuestVisit } from '#contracts/visitors/guests.ts';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useGuestText } from '#entry/visitors/guest-texts.ts';
import { GuestDetails } from './guest-details.tsx';
import { GuestList } from './guest-list.tsx';
import { PromoteGuestDialog } from './promote-guest-dialog.tsx';
import './guests-admin.css';

/**
 * Each pair is the filter's value and the key of its label. The type of the filter state is taken
 * from the first entries, so a new pair extends that type as well.
 */
const FILTERS = [
  ['all', 'guests'],
  ['requested', 'statusRequested'],
  ['active', 'statusActive'],
  ['ended', 'statusEnded'],
] as const;

export function GuestsAdmin() {
  const { g } = useGuestText();
  const { organizationId, membership } = useWorkspace();
  const { permissions } = membership;
  const [filter, setFilter] = useState<(typeof FILTERS)[number][0]>('all');
  // Holds the visit as it was in the list when pressed. A reload does not replace this object, so
  // a finished promotion closes the details instead of leaving the earlier state on view.
  const [opened, open] = useState<GuestVisit | null>(null);
  const [promoted, promote] = useState<GuestVisit | null>(null);
  // `all` is a choice of this screen and is sent as no filter, while `requested` goes out as it
  // is. The filter is among the dependencies, so changing it loads anew.
  const visits = useResource(
    () => productApi.guests(organizationId).all(filter === 'all' ? undefined : filter),
    [organizationId, filter],
  );

  // The dialog stands outside the choice between list and details. `onDone` closes the details but
  // leaves `promoted` set, so the dialog stays open with its result until it is closed.
  return (
    <section className="ga-guests" aria-label={g('guests')}>
      <header>
        <h3>{g('guests')}</h3>
        <p className="app-note">{g('guestsLead')}</p>
      </header>
      {opened ? (
        <GuestDetails
          visit={opened}
          canPromote={permissions.includes('guests.promote')}
          onBack={() => open(null)}
          onPromote={promote}
        />
      ) : (
        <>
          <SegmentedControl
            label={g('status')}
            value={filter}
            onChange={setFilter}
            items={FILTERS.map(([value, label]) => ({ value, label: g(label) }))}
          />
          <ResourceView resource={visits} keep>
            {({ items }) => (
              <GuestList
                {...{ organizationId, permissions, items }}
                onChanged={visits.reload}
                onOpen={open}
                onPromote={promote}
              />
            )}
          </ResourceView>
        </>
      )}
      {promoted && (
        <PromoteGuestDialog
          {...{ organizationId, permissions }}
          visit={promoted}
          onClose={() => promote(null)}
          onDone={() => open(null)}
          reload={visits.reload}
        />
      )}
    </section>
  );
}
