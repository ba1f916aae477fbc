/*
 * Turns the input for a new invoice into a stored draft with its totals worked out. Currency and
 * discount are checked before anything is written, then the invoice is created, and its lines are
 * saved under the id it received. Sums are done in BigInt and stored as text, so large amounts
 * stay exact.
 */
import type { NewInvoice } from '#contracts/finance/finance-calls.ts';
import { invoiceTotals } from '#rules/finance/invoice-totals.ts';
import { demandCurrency } from '#service/areas/finance/currencies.ts';
import {
  invoiceLinesOf,
  invoices,
  type StoredInvoice,
} from '#service/areas/finance/finance-records.ts';
import type { ActorContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { freeNumber } from './invoice-numbers.ts';

/** Checks no rights. A company's default tax rate is zero here: nothing sets another. */
export function draftInvoice(
  actor: ActorContext,
  input: NewInvoice & { id?: string },
): StoredInvoice {
  const { currency, taxRateBp = 0 } = input;
  demandCurrency(actor, currency);
  // Three at "250" make an amount of "750".
  const items = input.items.map(({ description, quantity, unitAmount }) => ({
    description,
    quantity,
    unit_amount: unitAmount,
    amount: String(BigInt(unitAmount) * BigInt(quantity)),
  }));
  const subtotal = items.reduce((sum, { amount }) => sum + BigInt(amount), 0n);
  const discount = BigInt(input.discount ?? 0);
  // A discount equal to the lines passes and leaves a total of 0.
  if (discount > subtotal) throw conflict('DISCOUNT_TOO_LARGE', 'The discount exceeds the lines.');
  const { tax, total } = invoiceTotals(subtotal, discount, taxRateBp);
  // Takes the number typed, if there is one, and otherwise finds the next.
  const number = freeNumber(actor, input.number);

  const invoice = invoices.create(actor, {
    ...(input.id && { id: input.id }),
    name: number,
    number,
    status: 'draft',
    customer_id: input.customerId,
    deal_id: input.dealId ?? null,
    currency,
    subtotal: String(subtotal),
    discount: String(discount),
    tax_rate_bp: taxRateBp,
    tax_amount: String(tax),
    total: String(total),
    paid: '0',
    notes: input.notes || null,
    due_on: input.dueOn,
    created_by: actor.account?.id ?? null,
  });
  // Comes after the create, which is what supplies the id when the input has none.
  invoiceLinesOf(actor).save({ id: invoice.id, items });
  return invoice;
}
