/*
 * Lays out the finance page: a header with actions, the tabs the user's permissions allow, and the
 * drawer, editor and dialogs above them. The tab, the open invoice and a request for a new invoice
 * live in the address, while buttons open dialogs through local state. The tabs share one `books`
 * object, and changes made in the drawer, editor or currency dialog call its `refresh`.
 */
import { FileText, HandCoins, Hourglass, LayoutDashboard, Plus, Receipt } from 'lucide-react';
import { useState } from 'react';
import { OverflowMenu } from '#core/kit/menus/menu.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { PageSections } from '#core/kit/page/sections.tsx';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { useFinancePermissions } from './finance-hooks.ts';
import { useFinanceText } from './finance-texts.ts';
import { InvoiceDrawer } from './invoice-drawer.tsx';
import { InvoiceEditor } from './invoice-editor.tsx';
import { CurrenciesDialog } from './settings/currencies-dialog.tsx';
import { PaymentInstructionsDialog } from './settings/payment-instructions-dialog.tsx';
import { useFinanceBooks } from './tabs/finance-books.ts';
import { FinanceRecordsTab, InvoicesTab } from './tabs/list-tabs.tsx';
import { OverviewTab } from './tabs/overview-tab.tsx';
import { ReceivablesTab } from './tabs/receivables-tab.tsx';

export function Finance() {
  const { f } = useFinanceText();
  const may = useFinancePermissions();
  const books = useFinanceBooks();
  const [address, setAddress] = useAddressFilters({ tab: '', invoice: '', new: '' });
  // One value rather than a flag per dialog, so choosing one replaces another.
  const [dialog, setDialog] = useState<'editor' | 'currencies' | 'instructions' | null>(null);
  const tabs = useFinanceTabs();
  // An unknown or forbidden tab in the address falls back to the first allowed one: 'expenses' for
  // someone who may only read sales shows the overview. 'payments' is used only when no tab is
  // allowed.
  const tab = (tabs.find(({ value }) => value === address.tab) ?? tabs[0])?.value ?? 'payments';
  const openId = address.invoice;
  // `replace: false` asks for a separate history entry, so that going back can leave the invoice.
  // An empty id closes the drawer.
  const openInvoice = (invoice: string) => setAddress({ invoice }, { replace: false });
  // Creating also needs access to customer records, because an invoice is written for a customer.
  const mayWrite = may.createInvoice && may.crmRead;
  // The permission is checked again here because an address can be entered by hand, without the
  // button.
  const isAskedToWrite = address.new === 'invoice' && mayWrite;

  // Both sources must be cleared. The editor shows when either the local state or the address asks
  // for it, so resetting one alone could leave it open.
  function closeDialog() {
    setDialog(null);
    setAddress({ new: '' });
  }

  /** The draft may have been made without an answer, or while the editor was closed. */
  function closeEditor() {
    closeDialog();
    books.refresh();
  }

  // Closes the editor and refreshes the books before opening the new draft in the drawer, so the
  // two are not left open together.
  function showCreated({ id }: { id: string }) {
    closeEditor();
    openInvoice(id);
  }

  // Gives false without the permission, which React renders as nothing. The header shows it as
  // primary, the invoices tab as secondary.
  const newInvoice = (variant: 'primary' | 'secondary') =>
    mayWrite && (
      <Button variant={variant} icon={<Plus />} onClick={() => setDialog('editor')}>
        {f('newInvoice')}
      </Button>
    );
  const settings = may.financeAdmin && (
    <OverflowMenu
      label={f('moreActions')}
      items={[
        {
          key: 'currencies',
          label: f('currencySettings'),
          onSelect: () => setDialog('currencies'),
        },
        { key: 'bank', label: f('setInstructions'), onSelect: () => setDialog('instructions') },
      ]}
    />
  );
  const shared = { books, openId, onOpen: openInvoice };
  // The drawer's `key` is the invoice id, so switching invoices remounts it and drops the state of
  // the previous one. It also needs `salesRead`, whatever id the address holds.
  return (
    <Page>
      <PageHeader
        service
        title={f('navFinance')}
        lead={f('financeLead')}
        actions={
          <>
            {newInvoice('primary')}
            {settings}
          </>
        }
      />
      <PageSections<string>
        label={f('navFinance')}
        title={f('navFinance')}
        items={tabs}
        value={tab}
        onChange={(chosen) => setAddress({ tab: chosen })}
      >
        {tab === 'overview' && <OverviewTab {...shared} />}
        {tab === 'invoices' && <InvoicesTab {...shared} action={newInvoice('secondary')} />}
        {tab === 'payments' && <FinanceRecordsTab {...shared} kind="payments" />}
        {tab === 'expenses' && <FinanceRecordsTab {...shared} kind="expenses" />}
        {tab === 'receivables' && <ReceivablesTab {...shared} />}
      </PageSections>
      {openId && may.salesRead && (
        <InvoiceDrawer
          docked
          key={openId}
          id={openId}
          onClose={() => openInvoice('')}
          onChanged={books.refresh}
        />
      )}
      {(dialog === 'editor' || isAskedToWrite) && (
        <InvoiceEditor onClose={closeEditor} onCreated={showCreated} />
      )}
      {dialog === 'currencies' && (
        <CurrenciesDialog onClose={closeDialog} onSaved={books.refresh} />
      )}
      {dialog === 'instructions' && <PaymentInstructionsDialog onClose={closeDialog} />}
    </Page>
  );
}

function useFinanceTabs() {
  const { f } = useFinanceText();
  const { salesRead, financeRead } = useFinancePermissions();
  // The order matters twice: it is the order of display, and the first allowed entry is the
  // default tab. The last column is the permission; receivables need both.
  const tabs = [
    ['overview', f('tabOverview'), LayoutDashboard, salesRead || financeRead],
    ['invoices', f('tabInvoices'), FileText, salesRead],
    ['payments', f('tabPayments'), HandCoins, financeRead],
    ['expenses', f('tabExpenses'), Receipt, financeRead],
    ['receivables', f('tabReceivables'), Hourglass, salesRead && financeRead],
  ] as const;
  // `flatMap` filters and maps in one pass. Someone with only `financeRead` gets overview,
  // payments and expenses. Icons are created only for allowed tabs.
  return tabs.flatMap(([value, label, Icon, isAllowed]) =>
    isAllowed ? [{ value, label, icon: <Icon /> }] : [],
  );
}
