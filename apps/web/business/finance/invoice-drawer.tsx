/*
 * Shows one invoice, docked as a side panel or as a drawer, with buttons for what may be done with
 * it. The detail is loaded by id, and useInvoiceActions turns it and the member's permissions into
 * a list of actions. A click puts one action into state, and its dialog is rendered beside the
 * frame. When that dialog reports a change, the action is cleared, the detail is loaded again and
 * the caller is told. Both frames take the same props, so the body and footer do not depend on
 * where the invoice is shown.
 */
import { type ComponentType, type ReactNode, useState } from 'react';
import type { InvoiceDetail } from '#contracts/finance/finance.ts';
import { Button, type ButtonProps } from '#core/kit/overlay/buttons.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import { PanelHead } from '#core/kit/panels/panel-parts.tsx';
import { SidePanel } from '#core/kit/panels/side-panel.tsx';
import { useNews } from '#core/live/use-news.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { isInvoiceSendable } from '#rules/finance/open-and-overdue-invoices.ts';
import { IssueDialog, SendDialog, VoidDialog } from './drawer/action-dialogs.tsx';
import { InvoiceBody } from './drawer/invoice-body.tsx';
import { PaymentDialog } from './drawer/payment-dialog.tsx';
import type { ActionDialogProps } from './drawer/use-invoice-action.ts';
import { useFinanceApi, useFinancePermissions } from './finance-hooks.ts';
import { type FinanceKey, useFinanceText } from './finance-texts.ts';
import { InvoiceNumber } from './invoice-parts.tsx';
import { PaymentInstructionsDialog } from './settings/payment-instructions-dialog.tsx';
import './drawer/invoice-drawer.css';

export interface InvoiceDrawerProps {
  id: string;
  docked?: boolean;
  onClose(): void;
  /**
   * Called after a change made in an action dialog. Saving payment instructions reloads the detail
   * but does not call it.
   */
  onChanged?(): void;
}

/**
 * Carries the detail it was offered for, so an open dialog keeps working on that detail while the
 * resource gets a newer one.
 */
interface InvoiceAction {
  label: FinanceKey;
  variant: ButtonProps['variant'];
  Dialog: ComponentType<ActionDialogProps>;
  detail: InvoiceDetail;
}

/** Give it the invoice's id as `key` too, where that can change while it is open. */
export function InvoiceDrawer({ id, docked, onClose, onChanged }: InvoiceDrawerProps) {
  const { f } = useFinanceText();
  const api = useFinanceApi();
  const resource = useResource(() => api.invoiceDetail(id), [api, id]);
  // A colleague records a payment. During a reload, the buttons would not act.
  useNews(async () => {
    // Held before the request goes out, so that the setter can tell by identity whether the data
    // was replaced while the answer was under way.
    const shown = resource.data;
    // A failed request becomes null, and the detail on show simply stays.
    const newest = await api.invoiceDetail(id).catch(() => null);
    // What was changed here meanwhile is newer than this answer.
    if (newest) resource.set((now) => (now === shown ? newest : now));
  });
  const actions = useInvoiceActions(resource.data);
  const [action, setAction] = useState<InvoiceAction | null>(null);
  const [isSettingInstructions, setSettingInstructions] = useState(false);

  // Clearing the action takes the dialog away before the reload, so it never stays open over a
  // detail that its own change has made old.
  function showChange() {
    setAction(null);
    resource.reload();
    onChanged?.();
  }

  // The label can serve as key because useInvoiceActions offers no label twice: cancelDraft and
  // voidInvoice exclude each other.
  const buttons = actions.map((each) => (
    <Button
      key={each.label}
      variant={each.variant}
      // Not `disabled`: the button gets the focus back from its dialog during the reload.
      aria-busy={resource.isRefreshing}
      onClick={() => resource.isRefreshing || setAction(each)}
    >
      {f(each.label)}
    </Button>
  ));
  // Both are undefined until the detail has come; the frames then show no number, and no note
  // appears.
  const { number, status } = resource.data?.invoice ?? {};
  // Reaches the footer only when there are no buttons, as for a draft opened by a member who may
  // not approve it and has no payment to record.
  const note = status === 'draft' && <p className="app-note">{f('awaitsApproval')}</p>;
  const Frame = docked ? DockedFrame : ModalFrame;
  return (
    <>
      <Frame number={number} footer={buttons.length > 0 ? buttons : note} onClose={onClose}>
        <ResourceView resource={resource} keep>
          {(detail) => (
            <InvoiceBody detail={detail} onSetInstructions={() => setSettingInstructions(true)} />
          )}
        </ResourceView>
      </Frame>
      {action && (
        <action.Dialog
          detail={action.detail}
          onClose={() => setAction(null)}
          onChanged={showChange}
        />
      )}
      {isSettingInstructions && (
        <PaymentInstructionsDialog
          onClose={() => setSettingInstructions(false)}
          onSaved={resource.reload}
        />
      )}
    </>
  );
}

function useInvoiceActions(detail: InvoiceDetail | null): InvoiceAction[] {
  // Stands before the early return, so that the hooks run in the same order whether or not there
  // is a detail.
  const { approveInvoice, recordPayment } = useFinancePermissions();
  if (!detail) return [];
  const isDraft = detail.invoice.status === 'draft';
  const actions: InvoiceAction[] = [];
  // The order of the calls below is the order of the buttons.
  const offer = (label: FinanceKey, Dialog: InvoiceAction['Dialog'], isMain = false) =>
    actions.push({ label, Dialog, detail, variant: isMain ? 'primary' : 'secondary' });

  if (approveInvoice && isDraft) offer('issueInvoice', IssueDialog, true);
  // A draft that can be sent has issuing as its primary button and sending as a secondary one;
  // past the draft, sending becomes primary.
  if (approveInvoice && isInvoiceSendable(detail.invoice)) {
    offer('sendInvoice', SendDialog, !isDraft);
  }
  // The outstanding amount is compared as a BigInt, so large amounts lose no digits; at '0'
  // nothing is offered. The button is primary only for members who may not approve, as approvers
  // can have another main action.
  if (recordPayment && detail.payable && BigInt(detail.outstanding) > 0n) {
    offer('recordPayment', PaymentDialog, !approveInvoice);
  }
  // One dialog serves both cases; only the label tells a draft from an invoice already issued.
  if (approveInvoice && detail.voidable) offer(isDraft ? 'cancelDraft' : 'voidInvoice', VoidDialog);
  return actions;
}

interface FrameProps {
  number: string | undefined;
  footer: ReactNode;
  onClose(): void;
  children: ReactNode;
}

function DockedFrame({ number, footer, onClose, children }: FrameProps) {
  const { f } = useFinanceText();
  const crumb = (
    <>
      {f('invoice')}
      {number && (
        <h2>
          <InvoiceNumber number={number} />
        </h2>
      )}
    </>
  );
  return (
    <SidePanel size="md" label={f('invoice')} onClose={onClose}>
      <div className="fn-panel">
        <PanelHead crumb={crumb} closeLabel={f('close')} onClose={onClose} />
        <div>{children}</div>
        {footer && <div className="app-drawer-foot">{footer}</div>}
      </div>
    </SidePanel>
  );
}

/**
 * The rest of the props, footer and onClose, go to the Drawer unchanged.
 */
function ModalFrame({ number, children, ...drawer }: FrameProps) {
  const { f } = useFinanceText();
  const title = number ? <bdi dir="ltr">{number}</bdi> : f('loading');
  return (
    <Drawer size="lg" eyebrow={f('invoice')} title={title} closeLabel={f('close')} {...drawer}>
      <div className="fn-drawer">{children}</div>
    </Drawer>
  );
}
