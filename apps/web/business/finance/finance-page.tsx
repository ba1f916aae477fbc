import { FileText, HandCoins, Hourglass, LayoutDashboard, Plus, Receipt } from 'lucide-react';
import { useRef, useState } from 'react';
import { useSearchParams } from 'react-router';
import { OverflowMenu } from '#core/kit/menus/menu.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { PageSections } from '#core/kit/page/sections.tsx';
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
  const [query, changeQuery] = useFinanceQuery();
  const [dialog, setDialog] = useState<'editor' | 'currencies' | 'instructions' | null>(null);
  const tabs = useFinanceTabs();
  const tab =
    (tabs.find(({ value }) => value === query.get('tab')) ?? tabs[0])?.value ?? 'payments';
  const openId = query.get('invoice') ?? '';
  const openInvoice = (invoice: string | null) => changeQuery({ invoice });
  const mayWrite = may.createInvoice && may.crmRead;
  const isAskedToWrite = query.get('new') === 'invoice' && mayWrite;

  function closeDialog() {
    setDialog(null);
    changeQuery({ new: null }, { replace: true });
  }

  /** The draft may have been made without an answer, or while the editor was closed. */
  function closeEditor() {
    closeDialog();
    books.refresh();
  }

  function showCreated({ id }: { id: string }) {
    closeEditor();
    openInvoice(id);
  }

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
        onChange={(chosen) => changeQuery({ tab: chosen }, { replace: true })}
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
          onClose={() => openInvoice(null)}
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
  const tabs = [
    ['overview', f('tabOverview'), LayoutDashboard, salesRead || financeRead],
    ['invoices', f('tabInvoices'), FileText, salesRead],
    ['payments', f('tabPayments'), HandCoins, financeRead],
    ['expenses', f('tabExpenses'), Receipt, financeRead],
    ['receivables', f('tabReceivables'), Hourglass, salesRead && financeRead],
  ] as const;
  return tabs.flatMap(([value, label, Icon, isAllowed]) =>
    isAllowed ? [{ value, label, icon: <Icon /> }] : [],
  );
}

/** Null removes a parameter. Several changes in one handler add up, which the router's do not. */
function useFinanceQuery() {
  const [query, setQuery] = useSearchParams();
  const ahead = useRef({ of: query, query });

  function change(changes: Record<string, string | null>, options?: { replace: boolean }) {
    const current = ahead.current.of === query ? ahead.current.query : query;
    const next = new URLSearchParams(current);
    for (const [name, value] of Object.entries(changes)) {
      if (value === null) next.delete(name);
      else next.set(name, value);
    }
    if (String(next) === String(current)) return;
    ahead.current = { of: query, query: next };
    setQuery(next, options);
  }

  return [query, change] as const;
}
