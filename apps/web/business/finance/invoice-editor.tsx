/*
 * Lets a member write a new invoice in a dialog and save it as a draft. The fields change a kept
 * draft, and on each render everything else is derived from it: the currency in effect, a preview
 * of the sums, what is still lacking and the body to send. While there is no body, the confirm
 * button is disabled. Confirming sends the body, drops the kept draft and closes the dialog.
 */
import { useState } from 'react';
import type { Invoice } from '#contracts/finance/finance.ts';
import type { NewInvoice } from '#contracts/finance/finance-calls.ts';
import { MAX_INVOICE_NOTES, MAX_INVOICE_NUMBER } from '#contracts/finance/finance-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptFields } from '#core/kit/forms/use-kept-text.ts';
import { Field } from '#core/kit/page/fields.tsx';
import {
  type InvoicePrefill,
  lackOf,
  newInvoiceOf,
  previewOf,
  startDraft,
} from '#rules/finance/invoice-draft-rules.ts';
import { isCurrencyCode } from '#rules/finance/money.ts';
import { DealInvoicesNotice } from './deal-invoices-notice.tsx';
import { DiscountAndTax } from './editor/discount-and-tax.tsx';
import { LineFields } from './editor/line-fields.tsx';
import { CurrencyField, CustomerField, useInvoiceCurrency } from './editor/party-fields.tsx';
import { useFinanceApi, useNewestInvoiceNumber } from './finance-hooks.ts';
import { financeErrorMessage, useFinanceText } from './finance-texts.ts';
import { Total, Totals } from './invoice-parts.tsx';
import { Money } from './money-view.tsx';
import './editor/invoice-editor.css';

/**
 * Passed on so that callers can take the type of the prop from the same place as the editor.
 */
export type { InvoicePrefill };

export interface InvoiceEditorProps {
  prefill?: InvoicePrefill;
  onClose(): void;
  onCreated?(invoice: Invoice): void;
}

export function InvoiceEditor({ prefill, onClose, onCreated }: InvoiceEditorProps) {
  const { f } = useFinanceText();
  const api = useFinanceApi();
  // Success calls the caller's onClose directly and not the dialog's handler below, since create()
  // has already dropped the draft by then.
  const { run, busy, error } = useAction({ afterSuccess: onClose, describe: financeErrorMessage });
  // Made once, when the editor mounts; a prefill that changes later does not alter the blank
  // draft.
  const [blank] = useState(() => startDraft(prefill));
  // Drafts are kept apart by customer and deal: customer 7 without a deal gives 'new-invoice/7',
  // and without a prefill the key is plain 'new-invoice'.
  const key = ['new-invoice', prefill?.customerId, prefill?.dealId].filter(Boolean).join('/');
  const { draft, isBegun, change, drop, dropSent } = useKeptFields(key, blank);

  const newest = useNewestInvoiceNumber();
  const currency = useInvoiceCurrency(draft.currency);
  const { code, exponents } = currency;
  // The code in effect replaces the draft's own choice, so that preview, lack, body and the
  // amounts on show all reckon in the same currency. The draft itself is not changed by this.
  const completed = { ...draft, currency: code };
  const preview = previewOf(completed, exponents, prefill);
  // Names what is still missing; the dialog shows it as a status text looked up under 'lacks_' and
  // this name.
  const lack = lackOf(completed, preview);
  // Without a body the button is disabled, and the confirm handler checks for it once more before
  // it sends.
  const body = newInvoiceOf(completed, preview);
  // Until the code is a valid currency code, amounts are withheld as null, as their minor units
  // could not be placed without a currency.
  const money = (amount: bigint | null) => (
    <Money amount={isCurrencyCode(code) ? amount : null} currency={code} exponents={exponents} />
  );

  // The kept draft is dropped only after the server has answered. If the call fails, the error
  // passes on to run() and the draft stays for another try.
  async function create(invoice: NewInvoice) {
    const created = await api.createInvoice(invoice);
    dropSent();
    return created;
  }

  return (
    <ConfirmDialog
      size="lg"
      title={f('newInvoice')}
      lead={f('invoiceEditorLead')}
      confirm={f('saveDraft')}
      disabled={!body}
      aside={
        <p className="app-note" role="status">
          {lack && f(`lacks_${lack}`)}
        </p>
      }
      onConfirm={() => body && run(() => create(body), { onDone: onCreated })}
      isBegun={isBegun}
      onClose={() => {
        // Closing by hand gives the draft up, before the caller takes the editor away. An unmount
        // by itself does not come through here.
        drop();
        onClose();
      }}
      {...{ busy, error }}
    >
      {prefill?.sourceName && (
        <p className="app-note">{f('prefillNote', { name: prefill.sourceName })}</p>
      )}
      <DealInvoicesNotice dealId={prefill?.dealId} />
      <div className="fn-editor-pairs">
        <CustomerField value={draft.customerId} onChange={(customerId) => change({ customerId })} />
        <Field
          label={f('invoiceNumber')}
          hint={`${f('invoiceNumberHint')} ${newest ? f('newestInvoice', { number: newest }) : ''}`}
        >
          <TextInput
            dir={draft.number ? 'ltr' : undefined}
            maxLength={MAX_INVOICE_NUMBER}
            placeholder={f('invoiceNumberAuto')}
            value={draft.number}
            onChange={(number) => change({ number })}
          />
        </Field>
        <CurrencyField currency={currency} onChange={(chosen) => change({ currency: chosen })} />
        <Field label={f('dueDate')}>
          <DateSelect
            label={f('dueDate')}
            value={draft.dueOn}
            onChange={(dueOn) => change({ dueOn })}
          />
        </Field>
      </div>
      <LineFields
        lines={draft.lines}
        onChange={(lines) => change({ lines })}
        {...{ preview, exponents, money }}
        currency={code}
      />
      <DiscountAndTax draft={completed} {...{ preview, exponents }} onChange={change} />
      <Totals>
        {!!preview.discount && <Total label={f('discount')}>{money(-preview.discount)}</Total>}
        {preview.tax > 0n && <Total label={f('tax')}>{money(preview.tax)}</Total>}
        <Total bold label={f('total')}>
          {money(preview.total)}
        </Total>
      </Totals>
      <Field label={f('invoiceNotes')}>
        <TextArea
          rows={2}
          maxLength={MAX_INVOICE_NOTES}
          value={draft.notes}
          onChange={(notes) => change({ notes })}
        />
      </Field>
    </ConfirmDialog>
  );
}
