/*
 * Holds the dialogs that issue, void or send an invoice. Each takes the invoice id and version
 * from the detail it was opened with, and runs its request through `useInvoiceAction`, which
 * supplies the busy state, the error and the way to close. Issuing and voiding report `onChanged`
 * as soon as the request succeeds. Sending first shows a second dialog with the link, and reports
 * only when that one is closed.
 */
import { useState } from 'react';
import { useCompanyDay, useFinanceApi } from '#business/finance/finance-hooks.ts';
import { useFinanceText } from '#business/finance/finance-texts.ts';
import { InvoiceNumber } from '#business/finance/invoice-parts.tsx';
import { Money } from '#business/finance/money-view.tsx';
import type { Invoice, SentInvoice } from '#contracts/finance/finance.ts';
import { CopyLinkBox } from '#core/kit/copying/copy-link-box.tsx';
import { ConfirmDialog, ReasonDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { dueDayOf } from '#rules/finance/open-and-overdue-invoices.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { type ActionDialogProps, useInvoiceAction } from './use-invoice-action.ts';

export function IssueDialog(props: ActionDialogProps) {
  const { f } = useFinanceText();
  const api = useFinanceApi();
  const { run, dialog } = useInvoiceAction(props);
  // `version` goes along with the request, so the service is told which state of the invoice the
  // user was looking at.
  const { id, version, number, total, currency } = props.detail.invoice;
  return (
    <ConfirmDialog
      title={f('issueInvoice')}
      lead={f('issueLead')}
      confirm={f('issue')}
      onConfirm={() => run(() => api.issue(id, { version }), { onDone: props.onChanged })}
      {...dialog}
    >
      <p className="fn-row-end">
        <InvoiceNumber number={number} />
        <Money amount={total} currency={currency} exponent={props.detail.exponent} />
      </p>
      <LateDraftNote invoice={props.detail.invoice} />
    </ConfirmDialog>
  );
}

/**
 * A draft is cancelled and any other invoice is voided, but only the wording differs: both go
 * through `api.voidInvoice` with the reason that was typed.
 */
export function VoidDialog(props: ActionDialogProps) {
  const { f } = useFinanceText();
  const api = useFinanceApi();
  const { run, dialog } = useInvoiceAction(props);
  const { id, version, status } = props.detail.invoice;
  return (
    <ReasonDialog
      danger
      title={f(status === 'draft' ? 'cancelDraft' : 'voidInvoice')}
      lead={f(status === 'draft' ? 'cancelLead' : 'voidLead')}
      hint={f('reasonHint')}
      cancel={f('keepInvoice')}
      onConfirm={(reason) =>
        run(() => api.voidInvoice(id, { version, reason }), { onDone: props.onChanged })
      }
      {...dialog}
    />
  );
}

export function SendDialog(props: ActionDialogProps) {
  const { f } = useFinanceText();
  const api = useFinanceApi();
  const { run, dialog } = useInvoiceAction(props);
  const [address, setAddress] = useState('');
  // Null while the form is shown. The answer of a successful send lands here and swaps the form
  // for the link.
  const [sent, setSent] = useState<SentInvoice | null>(null);
  const { id, version } = props.detail.invoice;
  // `onChanged` waits until this dialog is closed. It closes the whole dialog, so calling it right
  // after sending would take the link away before anyone could copy it.
  if (sent) return <SentDialog sent={sent} onClose={props.onChanged} />;

  // An address of blanks only is trimmed to '' and becomes undefined, so no recipient is named.
  // The billing email in the field is a mere placeholder and is never sent from here as `to`.
  const sending = { version, to: address.trim() || undefined };
  return (
    <ConfirmDialog
      title={f('sendInvoice')}
      lead={f('sendInvoiceLead')}
      confirm={f('sendInvoice')}
      onConfirm={() => run(() => api.send(id, sending), { onDone: setSent })}
      {...dialog}
    >
      <Field label={f('sendTo')} hint={f('sendToHint')}>
        <TextInput
          data-autofocus
          type="email"
          dir="ltr"
          placeholder={props.detail.billingEmail ?? undefined}
          value={address}
          onChange={setAddress}
        />
      </Field>
      <LateDraftNote invoice={props.detail.invoice} />
    </ConfirmDialog>
  );
}

function LateDraftNote({ invoice }: { invoice: Pick<Invoice, 'status' | 'due_on'> }) {
  const { f, language } = useFinanceText();
  const today = useCompanyDay()(Date.now());
  const due = dueDayOf(invoice);
  // Only a draft whose due day has already passed gets the warning: due yesterday shows it, due
  // today does not.
  if (invoice.status !== 'draft' || due >= today) return null;
  const date = formatMediumDate(due, language);
  return <Callout tone="warning">{f('dueDayPassed', { date })}</Callout>;
}

function SentDialog({ sent, onClose }: { sent: SentInvoice; onClose(): void }) {
  const { f } = useFinanceText();
  // The note speaks of an email only if one went out and its recipient is known; otherwise it asks
  // the user to share the link.
  const { emailed, to, link } = sent;
  return (
    <Dialog
      size="sm"
      title={f('sendInvoice')}
      closeLabel={f('close')}
      onClose={onClose}
      footer={<PrimaryButton onClick={onClose}>{f('close')}</PrimaryButton>}
    >
      <CopyLinkBox
        link={link}
        copiedLabel={f('linkCopied')}
        note={emailed && to ? f('sentByEmail', { to }) : f('shareLink')}
      />
    </Dialog>
  );
}
