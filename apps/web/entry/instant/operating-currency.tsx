/*
 * Shows a select with an organization's base currency and sends a change to the service as soon as
 * it is made. The settings come from a resource tied to the organization's id. A change is written
 * back into that resource only once the request is done, so the select never runs ahead of the
 * service.
 */
import { fetchCurrencies, financeApi } from '#business/finance/finance-api.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';

/** Whoever claims a trial is not asked: the service takes it from their time zone. */
export function OperatingCurrency({ organizationId }: { organizationId: string }) {
  const { t } = useFirstStepsText();
  const { data, state, set } = useResource(() => fetchCurrencies(organizationId), [organizationId]);
  const { run, busy, error } = useAction();
  if (!data && state !== 'loading') return null;
  // The set drops repeats and keeps the order: no base currency, "SAR" suggested and "USD", "SAR"
  // common give "", "SAR", "USD". The blank entry goes once a base currency is set.
  const codes = new Set(data ? [data.baseCurrency ?? '', data.suggested, ...data.common] : []);

  function change(baseCurrency: string) {
    void run(() => financeApi(organizationId).changeCurrencies({ baseCurrency }), {
      onDone: () => set((settings) => ({ ...settings, baseCurrency })),
    });
  }

  return (
    <>
      <Field label={t('operatingCurrency')} hint={t('operatingCurrencyHint')}>
        <Select
          actsAtOnce
          value={data?.baseCurrency ?? ''}
          options={[...codes].map((code) => ({ value: code, label: code }))}
          disabled={!data || busy}
          onChange={change}
        />
      </Field>
      <InlineError error={error} />
    </>
  );
}
