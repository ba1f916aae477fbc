/*
 * Renders the customer and currency inputs of an invoice form and works out which currency
 * applies. The caller holds the selected values: it passes the raw currency choice to
 * `useInvoiceCurrency`, hands the result to `CurrencyField`, and receives changes through
 * `onChange`. The currency settings decide whether that field is a select or a plain text input.
 */
import { Link } from 'react-router';
import { useCurrencySettings } from '#business/finance/finance-hooks.ts';
import { useFinanceText } from '#business/finance/finance-texts.ts';
import { RecordChoice } from '#core/kit/forms/record-choice.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { CUSTOMERS } from '#core/resources/record-source.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { isCurrencyCode } from '#rules/finance/money.ts';

interface CustomerFieldProps {
  value: string;
  onChange(id: string): void;
}

export function CustomerField(props: CustomerFieldProps) {
  const { f } = useFinanceText();
  const home = companyHomePath(useWorkspace().organizationId);
  // Passed to `RecordChoice` as its `empty` content, pointing to the customers page of the same
  // company.
  const empty = <Link to={`${home}/customers`}>{f('noCustomersForInvoice')}</Link>;
  return (
    <Field label={f('customer')}>
      <RecordChoice source={CUSTOMERS} empty={empty} {...props} />
    </Field>
  );
}

/** The currency that holds when `chosen` may be empty, with the other choices. None while it loads. */
export function useInvoiceCurrency(chosen: string) {
  const { resource, exponents, isSettled } = useCurrencySettings();
  const { currencies = [], baseCurrency } = resource.data ?? {};
  // `map` builds a new array, so the in-place `sort` leaves the loaded settings untouched.
  const codes = currencies.map(({ code }) => code).sort();
  // Undefined when the base currency is not among the listed ones, so such a base is never
  // preselected.
  const base = codes.find((code) => code === baseCurrency);
  // An explicit choice wins, then the base, then a sole currency. With EUR and USD listed and base
  // USD, an empty choice gives USD; without a base it gives '' and the user must pick. Until the
  // settings settle the result is '' even if `chosen` is set.
  const code = isSettled ? chosen || base || (codes.length === 1 && codes[0]) || '' : '';
  // `hasNone` also requires the 'ready' state, which separates a company with no currencies from a
  // failed load that left the list empty.
  return {
    code,
    codes,
    exponents,
    isSettled,
    hasNone: resource.state === 'ready' && codes.length === 0,
  };
}

interface CurrencyFieldProps {
  currency: ReturnType<typeof useInvoiceCurrency>;
  onChange(code: string): void;
}

export function CurrencyField({ currency, onChange }: CurrencyFieldProps) {
  const { f } = useFinanceText();
  const { code, codes, isSettled, hasNone } = currency;
  // With nothing to list, the code is typed by hand. Upper-casing comes before the filter,
  // otherwise lower-case letters would be dropped: "us1d" becomes "USD".
  if (isSettled && codes.length === 0) {
    return (
      <Field label={f('currency')} hint={f(hasNone ? 'noCurrencies' : 'currencyCodeHint')}>
        <TextInput
          dir="ltr"
          maxLength={3}
          value={code}
          onChange={(text) => onChange(text.toUpperCase().replace(/[^A-Z]/g, ''))}
        />
      </Field>
    );
  }
  // Keeps a valid current code selectable although the settings do not list it: EUR and USD with
  // the code IQD offer EUR, USD, IQD. The spread avoids changing `codes`.
  const offered = isCurrencyCode(code) && !codes.includes(code) ? [...codes, code] : codes;
  return (
    <Field label={f('currency')}>
      <Select
        label={f('currency')}
        placeholder={
          isCurrencyCode(code) ? undefined : f(isSettled ? 'addCurrencyPick' : 'loading')
        }
        value={code}
        options={offered.map((value) => ({ value, label: value }))}
        onChange={onChange}
      />
    </Field>
  );
}
