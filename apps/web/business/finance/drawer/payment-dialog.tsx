/*
 * Records a payment against one invoice, in full or in part. The typed text is converted to an
 * amount in minor units, and that amount drives the validity, the remainder shown and the request.
 * Before a new request is sent, the outstanding amount is read again and compared with the one on
 * display. A repeat of the same request skips that comparison.
 */
import { useRef, useState } from 'react';
import { useFinanceApi } from '#business/finance/finance-hooks.ts';
import { useFinanceText } from '#business/finance/finance-texts.ts';
import { Total, Totals } from '#business/finance/invoice-parts.tsx';
import { Money } from '#business/finance/money-view.tsx';
import { MAX_PAYMENT_REFERENCE } from '#contracts/finance/finance-limits.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { MoneyInput } from '#core/kit/forms/money-input.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { ApiError } from '#core/service/api-error.ts';
import { defaultCurrencyExponent } from '#rules/finance/money.ts';
import { amountIn, writtenAmount } from '#rules/finance/typed-amount.ts';
import { type ActionDialogProps, useInvoiceAction } from './use-invoice-action.ts';

export function PaymentDialog(props: ActionDialogProps) {
  const { f } = useFinanceText();
  const api = useFinanceApi();
  const { run, dialog } = useInvoiceAction(props);
  const { invoice, outstanding } = props.detail;
  const { currency } = invoice;
  // The detail's own exponent wins; the currency's default is used only when it is null or
  // undefined.
  const exponent = props.detail.exponent ?? defaultCurrencyExponent(currency);
  const exponents = { [currency]: exponent };
  // The outstanding amount as text for the input. It fills the field at first, and the "pay in
  // full" button restores it.
  const whole = writtenAmount({ amount: outstanding, currency }, exponents);
  const [typed, setTyped] = useState(whole);
  const [reference, setReference] = useState('');

  // Text that gives no amount counts as '0', which keeps BigInt from failing below and makes the
  // payment invalid.
  const amount = amountIn(currency, typed, exponents).minor ?? '0';
  // With '10000' outstanding, an amount of '2500' leaves 7500n. An amount of '12000' leaves
  // -2000n, which marks the field as an overpayment and disables the button.
  const rest = BigInt(outstanding) - BigInt(amount);
  const isValid = amount !== '0' && rest >= 0n;
  // The reference is trimmed here, so blanks at its ends neither count towards the three
  // characters required nor make a repeated request look new.
  const payment = { invoiceId: invoice.id, amount, currency, reference: reference.trim() };
  // The last request that passed the check, as JSON. It is a ref because changing it needs no
  // render.
  const tried = useRef<string>(null);

  /**
   * Two colleagues enter the same transfer, or one corrects it after a lost answer: either would be a
   * second payment beside the first.
   */
  async function record() {
    const request = JSON.stringify(payment);
    // After a lost answer the payment may already be recorded and the outstanding amount lower.
    // Checking again would then refuse the user's own retry, so an identical request goes straight
    // on. Any change to the amount or reference leads to a new check.
    if (tried.current !== request) {
      const now = await api.invoiceDetail(invoice.id);
      if (now.outstanding !== outstanding) throw new ApiError('PAID_MEANWHILE', '', 409);
    }
    // Set before the call, so that it is remembered even if the call fails. When the check above
    // throws, this is not reached and the next try checks again.
    tried.current = request;
    return api.recordPayment(payment, { seen: { outstanding } });
  }

  return (
    <ConfirmDialog
      title={f('recordPayment')}
      lead={f('partialAllowed')}
      confirm={f('recordPayment')}
      disabled={!isValid || payment.reference.length < 3}
      onConfirm={() => run(record, { onDone: props.onChanged })}
      {...dialog}
    >
      <Totals>
        <Total label={f('remaining')}>
          <Money amount={outstanding} {...{ currency, exponent }} />
        </Total>
      </Totals>
      <Field label={`${f('paymentAmount')} (${currency})`} hint={rest < 0n && f('err_OVERPAYMENT')}>
        <MoneyInput
          data-autofocus
          required
          positive
          {...{ currency, exponents }}
          aria-invalid={rest < 0n}
          value={typed}
          onChange={setTyped}
        />
      </Field>
      <div>
        <SecondaryButton size="sm" onClick={() => setTyped(whole)}>
          {f('payInFull')}
        </SecondaryButton>
      </div>
      <Field label={f('paymentReference')} hint={f('paymentReferenceHint')}>
        <TextInput maxLength={MAX_PAYMENT_REFERENCE} value={reference} onChange={setReference} />
      </Field>
      <Totals>
        <Total bold label={f('remainingAfter')}>
          <Money amount={isValid ? rest : null} {...{ currency, exponent }} />
        </Total>
      </Totals>
    </ConfirmDialog>
  );
}
