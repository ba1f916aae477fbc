/*
 * Stores a company's payment instructions as a single record under the fixed id `own`, so saving
 * again overwrites the one before.
 */
import type { PaymentInstructions } from '#contracts/finance/finance.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

const storedIn = companyCollection<{ id: 'own'; instructions: PaymentInstructions }>(
  'payment-instructions',
);

/**
 * Null both when nothing was saved and when the saved object has no fields, so readers have one
 * case for none.
 */
export function paymentInstructionsOf(company: CompanyContext): PaymentInstructions | null {
  const { instructions = {} } = storedIn(company).find('own') ?? {};
  return Object.keys(instructions).length > 0 ? instructions : null;
}

/** Replaces them whole: a field that is left out is cleared. */
export function savePaymentInstructions(
  company: CompanyContext,
  instructions: PaymentInstructions,
): void {
  storedIn(company).save({ id: 'own', instructions });
}
