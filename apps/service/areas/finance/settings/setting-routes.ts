/*
 * Serves the finance settings: the currencies a company uses and the instructions its customers
 * pay by. Reading is open to several rights, changing to `finance.admin` alone. A change is saved,
 * then logged against the values from before it, and answered with the settings read afresh, in
 * the same shape that the GET gives.
 */
import type { Hono } from 'hono';
import type { CurrencySettings, PaymentInstructions } from '#contracts/finance/finance.ts';
import { FINANCE_CALLS } from '#contracts/finance/finance-calls.ts';
import { currencyForCountry, SIGNUP_CURRENCIES } from '#rules/accounts/country-and-currency.ts';
import { addCurrency, currenciesOf } from '#service/areas/finance/currencies.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen, withVersion } from '#service/frame/versions.ts';
import { changedFields, logAudit, logSettings } from '#service/records/audit.ts';
import { paymentInstructionsOf, savePaymentInstructions } from './payment-instructions.ts';

export function serveSettings(company: Hono<ServiceEnv>): void {
  const serve = serving(company, FINANCE_CALLS);

  serve('GET company/finance/currencies', requires('finance.read', 'sales.read', 'crm.read'), (c) =>
    currencySettings(c.var),
  );

  serve('PUT company/finance/currencies', requires('finance.admin'), (c, { input }) => {
    const { baseCurrency, add = [] } = input;
    // Read ahead of the update, because `changedFields` needs the old base currency to compare
    // with.
    const before = companiesIn(c.var).get(c.var.organizationId);
    for (const code of add) addCurrency(c.var, code);
    if (baseCurrency) {
      // Added first, so that the base currency is among the company's currencies even if `add`
      // leaves it out.
      addCurrency(c.var, baseCurrency);
      companiesIn(c.var).update(c.var.organizationId, { baseCurrency });
    }
    logAudit(
      c.var,
      'currencies.updated',
      `organization:${before.id}`,
      before.name,
      add.length > 0 ? `currencies=${add.join(', ')}` : null,
      ...changedFields(before, baseCurrency ? { baseCurrency } : {}),
    );
    return currencySettings(c.var);
  });

  serve('GET company/payment-instructions', requires('finance.read', 'sales.read'), (c) =>
    instructionsFor(c.var),
  );

  serve('POST company/payment-instructions', requires('finance.admin'), (c, { input, seen }) => {
    // Compares with the very shape that the GET returns, so both sides carry a version made in the
    // same way. It must precede the saving, which replaces all fields.
    refuseUnseen(instructionsFor(c.var), seen);
    const page = `organization:${c.var.organizationId}` as const;
    const before: PaymentInstructions = paymentInstructionsOf(c.var) ?? {};
    // Saving drops the fields that the input leaves out, and the log has to show that. If `iban`
    // and `swift` were stored and only `iban` comes in, `changes` holds the new `iban` and `swift`
    // as undefined.
    const cleared = Object.fromEntries(Object.keys(before).map((field) => [field, undefined]));
    savePaymentInstructions(c.var, input);
    const changes = { ...cleared, ...input };
    logSettings(c.var, 'payment_instructions.updated', page, before, changes);
    return instructionsFor(c.var);
  });
}

function instructionsFor(company: CompanyContext) {
  return withVersion({ instructions: paymentInstructionsOf(company) });
}

/**
 * Reads the company again rather than taking it from the caller, so that the PUT answers with the
 * base currency it has just set.
 */
function currencySettings(company: CompanyContext): CurrencySettings {
  const { baseCurrency, country } = companiesIn(company).get(company.organizationId);
  return {
    currencies: currenciesOf(company),
    baseCurrency,
    suggested: currencyForCountry(country),
    common: [...SIGNUP_CURRENCIES],
  };
}
