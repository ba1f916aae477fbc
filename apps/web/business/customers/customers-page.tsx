/*
 * Draws the customers page: the list of customers or the board of deals, a panel for the open
 * customer, and one dialog at a time from its own state. The address holds the open customer and
 * may ask for a new one, while useTabs copies the tab and the deal it names into state. Changes
 * travel by counters: whoever alters a deal or an invoice raises one, and its number is handed as
 * a version to those who show the same records. Rights decide which callbacks exist, and a missing
 * callback takes its button away.
 */
import { Building2, Handshake, Kanban, Plus } from 'lucide-react';
import { useMemo, useReducer, useState } from 'react';
import { useLocation } from 'react-router';
import { InvoiceDrawer } from '#business/finance/invoice-drawer.tsx';
import { InvoiceEditor, type InvoicePrefill } from '#business/finance/invoice-editor.tsx';
import type { Deal } from '#contracts/customers/customers.ts';
import { OverflowMenu } from '#core/kit/menus/menu.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { PageSections } from '#core/kit/page/sections.tsx';
import { useCompanyRecords } from '#core/resources/company-records.ts';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { useRecordStep } from '#core/routes/use-record-step.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { CurrenciesProvider } from './amounts.tsx';
import { useDealsApi } from './customer-hooks.ts';
import { type CustomerFilter, invoiceOfDeal } from './customer-rules.ts';
import { useCustomersText } from './customer-texts.ts';
import { DealsBoard } from './deals/deals-board.tsx';
import { NewDealDialog } from './deals/new-deal-dialog.tsx';
import { CustomerFilters, CustomerList } from './list/customer-list.tsx';
import { NewCustomerDialog } from './list/new-customer-dialog.tsx';
import { CustomerPanel } from './panel/customer-panel.tsx';

/**
 * One value for all of them, so opening one replaces another. A deal started from the header has
 * no customerId, one started from a customer's panel has.
 */
type OpenDialog =
  | { kind: 'customer' }
  | { kind: 'deal'; customerId?: string }
  | { kind: 'invoiceEditor'; prefill: InvoicePrefill }
  | { kind: 'invoice'; id: string };

/**
 * Only the change of the number matters, not how high it is.
 */
const useCounter = () => useReducer((count: number) => count + 1, 0);

export function Customers() {
  const { c } = useCustomersText();
  const may = useMay();
  const { organizationId } = useWorkspace();
  const [address, setAddress] = useAddressFilters({ customer: '', new: '', tab: '', deal: '' });
  const { tab, dealId, setTab, openDeal } = useTabs(address);
  const [search, setSearch] = useState('');
  const [filter, setFilter] = useState<CustomerFilter>('');
  const [dialog, setDialog] = useState<OpenDialog | null>(null);
  const [invoicesVersion, countInvoiceChange] = useCounter();
  // The board has a counter apart from dealsVersion. What it changes itself raises dealsVersion,
  // for the panel and the open deals, and doesn't come back to it as a new version.
  const [boardVersion, countNewDeal] = useCounter();
  const [dealsVersion, countDealChange] = useCounter();
  const customers = useCompanyRecords(organizationId, 'customers', search);
  const hasLoaded = customers.resource.state === 'ready' || customers.resource.isRefreshing;
  // An empty search result doesn't mean that there are no customers, so this is false while
  // anything is searched for. It is false before the first load has ended too, and the button for
  // a new deal isn't disabled on a guess.
  const lacksCustomers = hasLoaded && !search && customers.items.length === 0;
  const openDeals = useOpenDeals(dealsVersion);

  // Whoever may not read customers gets the board whatever the tab says. Without sales.read it is
  // the list, even when a link has asked for deals.
  const showsBoard = may('sales.read') && (tab === 'deals' || !may('crm.read'));
  const openId = address.customer;
  // A link can open the dialog as well, but only for those who could have opened it by its button.
  const isAskedToAdd = address.new === '1' && may('crm.create');
  const beside = useRecordStep(openId !== '');
  const openCustomer = (id: string) => {
    // The step back would open what a link has named, also once it was closed.
    setAddress({ new: '', tab: '', deal: '' });
    setAddress({ customer: id }, beside.step);
  };
  // Undefined where the right is missing, not a function that refuses: HeaderActions leaves out a
  // button that has no callback.
  const addCustomer = may('crm.create') ? () => setDialog({ kind: 'customer' }) : undefined;
  const addDeal = may('sales.create')
    ? (customerId?: string) => setDialog({ kind: 'deal', customerId })
    : undefined;
  const writeInvoice =
    may('sales.create') && may('crm.read')
      ? (prefill: InvoicePrefill) => setDialog({ kind: 'invoiceEditor', prefill })
      : undefined;

  /** The editor closes itself after it has given way to the new invoice. */
  const close = (kind: OpenDialog['kind']) => setDialog((now) => (now?.kind === kind ? null : now));

  // The dialog is drawn for its state or for the address, so both are cleared. With either one
  // left it would stay open.
  function closeNewCustomer() {
    close('customer');
    setAddress({ new: '' });
  }

  const actions = (
    <HeaderActions
      showsBoard={showsBoard}
      lacksCustomers={lacksCustomers}
      onNewCustomer={addCustomer}
      onNewDeal={addDeal}
    />
  );
  const tabs = [
    ...(may('crm.read')
      ? [{ value: 'customers', label: c('customers'), icon: <Building2 /> }]
      : []),
    ...(may('sales.read') ? [{ value: 'deals', label: c('pipeline'), icon: <Kanban /> }] : []),
  ];
  return (
    <CurrenciesProvider>
      <Page>
        <PageHeader
          service
          icon={<Building2 />}
          title={c('customers')}
          lead={c('customersLead')}
          actions={actions}
        />
        <PageSections<string>
          label={c('customers')}
          title={c('customers')}
          items={tabs}
          value={showsBoard ? 'deals' : 'customers'}
          onChange={setTab}
          toolbar={
            !showsBoard && (
              <CustomerFilters {...{ search, filter }} onSearch={setSearch} onFilter={setFilter} />
            )
          }
        >
          {showsBoard ? (
            <DealsBoard
              openId={dealId}
              onOpen={openDeal}
              version={boardVersion}
              lacksCustomers={lacksCustomers}
              onNewCustomer={addCustomer}
              onChanged={countDealChange}
              onOpenCustomer={openCustomer}
              onCreateInvoice={writeInvoice && ((deal) => writeInvoice(invoiceOfDeal(deal)))}
            />
          ) : (
            <CustomerList
              {...{ customers, search, filter, openId }}
              openDeals={openDeals}
              onOpen={openCustomer}
              onNew={addCustomer}
            />
          )}
        </PageSections>
        {openId && (
          <CustomerPanel
            key={openId}
            id={openId}
            dealsVersion={dealsVersion}
            invoicesVersion={invoicesVersion}
            onClose={() => beside.close(() => setAddress({ customer: '' }))}
            onChanged={customers.resource.reload}
            onCreateInvoice={writeInvoice}
            onOpenInvoice={(id) => setDialog({ kind: 'invoice', id })}
            onNewDeal={addDeal && (() => addDeal(openId))}
          />
        )}
        {(dialog?.kind === 'customer' || isAskedToAdd) && (
          <NewCustomerDialog onClose={closeNewCustomer} onCreated={customers.resource.reload} />
        )}
        {dialog?.kind === 'deal' && (
          <NewDealDialog
            customerId={dialog.customerId}
            onClose={() => close('deal')}
            onCreated={() => {
              countDealChange();
              // The dialog stands outside the board, which has to be told of a deal it did not
              // add.
              countNewDeal();
            }}
          />
        )}
        {dialog?.kind === 'invoiceEditor' && (
          <InvoiceEditor
            prefill={dialog.prefill}
            onClose={() => close('invoiceEditor')}
            onCreated={({ id }) => {
              countInvoiceChange();
              // When the editor then calls close('invoiceEditor'), the open kind is already
              // 'invoice'. It doesn't match, so the state is left alone and the new invoice stays
              // on the screen.
              setDialog({ kind: 'invoice', id });
            }}
          />
        )}
        {dialog?.kind === 'invoice' && (
          <InvoiceDrawer
            id={dialog.id}
            onClose={() => close('invoice')}
            onChanged={countInvoiceChange}
          />
        )}
      </Page>
    </CurrenciesProvider>
  );
}

/**
 * Gathers the deals of all the board's stages into one list for the customer list. It is empty
 * until there is data, and stays so without sales.read.
 */
function useOpenDeals(version: number): readonly Deal[] {
  const mayRead = useMay()('sales.read');
  const api = useDealsApi();
  // A hook may not be skipped, so the right is tested inside: without it the answer is null and
  // the service isn't asked.
  const board = useResource(async () => (mayRead ? api.board() : null), [api, mayRead]);
  useReloadOn(version, board);
  // Memoized with its fallback, so the list stays the same array until the data change. Two stages
  // with 3 and 2 deals give one list of 5.
  return useMemo(() => board.data?.stages.flatMap(({ deals }) => deals) ?? [], [board.data]);
}

/** A link that names a deal opens it on the board, also when it is followed again. */
function useTabs(address: { tab: string; deal: string }) {
  // Each navigation has a new key, even one to the address already shown.
  const { key } = useLocation();
  const linked = address.deal || null;
  // The address calls the board "pipeline", the state calls it "deals". A deal in the address is
  // enough without a tab.
  const isBoardWanted = linked !== null || address.tab === 'pipeline';
  const [view, setView] = useState({
    key,
    tab: isBoardWanted ? 'deals' : 'customers',
    dealId: linked,
  });
  // State set while rendering makes React start over before it draws the children, so the old tab
  // isn't shown in between. The key is stored in either case, or this would repeat without end. A
  // navigation that doesn't ask for the board keeps tab and deal: a customer opened from the board
  // leaves the board behind the panel.
  if (view.key !== key)
    setView({ ...view, key, ...(isBoardWanted && { tab: 'deals', dealId: linked }) });
  return {
    ...view,
    // The open deal is dropped with the tab, or a return to the board would open it again.
    setTab: (tab: string) => setView((was) => ({ ...was, tab, dealId: null })),
    openDeal: (dealId: string | null) => setView((was) => ({ ...was, dealId })),
  };
}

interface HeaderActionsProps {
  showsBoard: boolean;
  lacksCustomers: boolean;
  onNewCustomer?(): void;
  onNewDeal?(): void;
}

function HeaderActions(props: HeaderActionsProps) {
  const { showsBoard, lacksCustomers, onNewCustomer, onNewDeal } = props;
  const { c } = useCustomersText();
  // On the board a new deal is the main button, disabled while there is no customer to make it
  // for. On the list it moves into the menu and is left out in that case. Without the right to add
  // deals the board falls through to the button for a new customer.
  if (showsBoard && onNewDeal) {
    // Called through an arrow because the function behind it takes an optional customer id. Handed
    // over as it is, it would get the click event as that id.
    return (
      <PrimaryButton icon={<Plus />} disabled={lacksCustomers} onClick={() => onNewDeal()}>
        {c('newDeal')}
      </PrimaryButton>
    );
  }
  return (
    <>
      {onNewCustomer && (
        <PrimaryButton icon={<Plus />} onClick={onNewCustomer}>
          {c('newCustomer')}
        </PrimaryButton>
      )}
      {onNewDeal && !lacksCustomers && (
        <OverflowMenu
          label={c('moreActions')}
          items={[
            { key: 'deal', label: c('newDeal'), icon: <Handshake />, onSelect: () => onNewDeal() },
          ]}
        />
      )}
    </>
  );
}
