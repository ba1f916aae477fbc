/*
 * Ties a booking to a customer record or loosens that tie. A linked customer is shown with buttons
 * to open or unlink it; otherwise suggestions and a search are offered to those who may update.
 * Suggestions and search results are drawn by the same buttons and end in the same link action on
 * the panel, which also says whether the search is open.
 */
import { useState } from 'react';
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { CUSTOMERS, tellCustomersApart } from '#core/resources/record-source.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { recordPath } from '#rules/records/record-paths.ts';
import type { PanelPartProps } from './use-booking-panel.ts';

/**
 * Anything shorter is not searched for at all.
 */
const LEAST_LETTERS = 2;
/**
 * Further matches are cut off without a hint; a longer search text is the way to reach them.
 */
const MOST_FOUND = 8;

export function CustomerSection({ booking, overview, panel }: PanelPartProps) {
  const { b } = useBookingsText();
  const { go } = useWorkspace();
  const { customer, suggestedCustomers } = booking;
  const { busy } = panel.runner;
  // Without this right a linked customer can still be opened, but not changed.
  const mayAct = overview.can.update;
  // An id links that customer, null unlinks the present one.
  const link = (customerId: string | null) => panel.act({ action: 'link_customer', customerId });
  if (customer) {
    return (
      <PanelSection title={b('customer')}>
        <div className="bk-row bk-spread">
          <strong>
            <bdi>{customer.name}</bdi>
          </strong>
          <SecondaryButton size="sm" onClick={() => go(recordPath('customers', customer.id))}>
            {b('openCustomer')}
          </SecondaryButton>
          {mayAct && (
            <Button size="sm" disabled={busy} onClick={() => link(null)}>
              {b('unlinkCustomer')}
            </Button>
          )}
        </div>
      </PanelSection>
    );
  }
  // The finder opens by panel.form, the same single value that opens the action forms, so it is
  // never open together with one of them.
  return (
    <PanelSection title={b('customer')}>
      <p className="app-note">{b('noCustomerLinked')}</p>
      {mayAct && suggestedCustomers.length > 0 && (
        <fieldset className="bk-group">
          <legend>{b('suggestedCustomers')}</legend>
          <CustomerButtons customers={suggestedCustomers} busy={busy} onPick={link} />
        </fieldset>
      )}
      {mayAct && (
        <div>
          <Button
            size="sm"
            aria-expanded={panel.form === 'customer'}
            onClick={() => panel.toggle('customer')}
          >
            {b('findCustomer')}
          </Button>
        </div>
      )}
      {panel.form === 'customer' && <BookingCustomerFinder busy={busy} onPick={link} />}
    </PanelSection>
  );
}

interface Picking {
  busy: boolean;
  onPick(customerId: string): void;
}

/**
 * The name may be missing; the buttons then show a dash in its place.
 */
type Customers = readonly { id: string; name?: string }[];

function BookingCustomerFinder(picking: Picking) {
  const { b } = useBookingsText();
  const { organizationId } = useWorkspace();
  const [typed, setTyped] = useState('');
  // Trimmed before the debounce, so a space typed at the end leaves q as it was and asks for no
  // new search.
  const q = useDebouncedValue(typed.trim());
  const found = useResource(async () => {
    // Null means not searched, an empty array means nothing found. Only the latter shows the note,
    // so one typed letter doesn't claim that there is no such customer.
    if (q.length < LEAST_LETTERS) return null;
    const { items } = await CUSTOMERS.search(organizationId, q);
    return items.slice(0, MOST_FOUND);
  }, [organizationId, q]);
  const customers = found.state === 'ready' ? found.data : undefined;
  return (
    <>
      <SearchInput
        autoFocus
        size="sm"
        label={b('findCustomer')}
        placeholder={b('findCustomerPlaceholder')}
        value={typed}
        onChange={setTyped}
      />
      {customers?.length === 0 && <p className="app-note">{b('noCustomerFound')}</p>}
      {!!customers?.length && <CustomerButtons customers={customers} {...picking} />}
    </>
  );
}

function CustomerButtons({ customers, busy, onPick }: Picking & { customers: Customers }) {
  const { organizationId } = useWorkspace();
  // Customers of the same name need a note to be told apart. The array itself is a dependency: one
  // built anew on each render would count as changed each time.
  const toldApart = useResource(
    () => tellCustomersApart(organizationId, customers),
    [organizationId, customers],
  );
  // Empty until the notes are there, so the buttons can be used at once with names alone. A name
  // with a note then reads as both, joined by a dot.
  const notes = new Map(toldApart.data?.map(({ id, note }) => [id, note]));
  return (
    <ul className="bk-found">
      {customers.map(({ id, name }) => (
        <li key={id}>
          <SecondaryButton size="sm" disabled={busy} onClick={() => onPick(id)}>
            <bdi>{[name || '—', notes.get(id)].filter(Boolean).join(' · ')}</bdi>
          </SecondaryButton>
        </li>
      ))}
    </ul>
  );
}
