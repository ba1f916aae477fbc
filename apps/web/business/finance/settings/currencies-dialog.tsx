/*
 * Lets an administrator choose the default currency and add further ones. Both parts of the form
 * send their change through one shared action in the dialog, so a running change disables the
 * buttons of both and an error appears once, below them. When a change is done the settings are
 * reloaded, and the list and the candidates are derived again from the fresh settings.
 */
import { useState } from 'react';
import { useCurrencySettings, useFinanceApi } from '#business/finance/finance-hooks.ts';
import { financeErrorMessage, useFinanceText } from '#business/finance/finance-texts.ts';
import type { CurrencySettings } from '#contracts/finance/finance.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import '#business/finance/invoice-parts.css';
import './currencies-dialog.css';

export function CurrenciesDialog({ onClose, onSaved }: { onClose(): void; onSaved?(): void }) {
  const { f } = useFinanceText();
  const api = useFinanceApi();
  const { resource } = useCurrencySettings();
  const { run, busy, error } = useAction({ afterSuccess: onSaved, describe: financeErrorMessage });
  // The parts hold no copy of the settings, so the reload is what makes a new default or an added
  // currency appear. Without it the dialog would go on showing the state from before the change.
  const onChange: ChangeProps['onChange'] = (change) =>
    run(() => api.changeCurrencies(change), { onDone: resource.reload });
  return (
    <Dialog
      title={f('currencySettings')}
      lead={f('currencySettingsLead')}
      closeLabel={f('close')}
      onClose={onClose}
      footer={<SecondaryButton onClick={onClose}>{f('close')}</SecondaryButton>}
    >
      <ResourceView resource={resource} keep>
        {(settings) => (
          <div className="app-form">
            <CurrencyList {...{ settings, busy, onChange }} />
            <AddCurrency {...{ settings, busy, onChange }} />
            <InlineError error={error} />
          </div>
        )}
      </ResourceView>
    </Dialog>
  );
}

interface ChangeProps {
  settings: CurrencySettings;
  busy: boolean;
  /**
   * A change carries either a new default or additions, not both. The same type serves the
   * dialog's handler and both parts.
   */
  onChange(change: { baseCurrency: string } | { add: string[] }): void;
}

/**
 * The current default carries a badge in place of a button, so it can't be set again. With no
 * currency yet a note replaces the list, and AddCurrency below it is the way to start.
 */
function CurrencyList({ settings: { currencies, baseCurrency }, busy, onChange }: ChangeProps) {
  const { f } = useFinanceText();
  if (currencies.length === 0) return <p className="app-note">{f('noCurrenciesAdmin')}</p>;
  return (
    <div className="app-field">
      <span>{f('operatingCurrencies')}</span>
      <ul className="app-list fn-rows">
        {currencies.map(({ code, minor_exponent }) => (
          <li key={code}>
            <ListEntry title={code} note={f('currencyDecimals', { n: minor_exponent })} />
            {code === baseCurrency ? (
              <Chip tone="success">{f('currencyDefaultBadge')}</Chip>
            ) : (
              <SecondaryButton
                size="sm"
                disabled={busy}
                onClick={() => onChange({ baseCurrency: code })}
              >
                {f('setAsDefault')}
              </SecondaryButton>
            )}
          </li>
        ))}
      </ul>
    </div>
  );
}

function AddCurrency({ settings: { currencies, suggested, common }, busy, onChange }: ChangeProps) {
  const { f } = useFinanceText();
  const [picked, setPicked] = useState('');
  // The set drops duplicates but keeps the first position, so the suggestion leads, the common
  // ones follow and the runtime's full list comes last. With suggested EUR and common USD, EUR,
  // the order begins EUR, USD. Currencies the company already has are then taken out, which can
  // remove the suggestion too.
  const candidates = [
    ...new Set([suggested, ...common, ...Intl.supportedValuesOf('currency')]),
  ].filter((candidate) => !currencies.some(({ code }) => code === candidate));

  // Clearing the field first does no harm to the request: `picked` is this render's constant and
  // still holds the chosen code below. The field stays cleared if the request fails, so the user
  // has to pick again.
  function add() {
    setPicked('');
    // The first currency is sent as the default, because there is none yet to add to. Picking USD
    // with an empty list sends baseCurrency USD; with EUR already there it sends add with USD.
    onChange(currencies.length > 0 ? { add: [picked] } : { baseCurrency: picked });
  }

  return (
    <div className="fn-add-currency">
      <Field label={f('addCurrency')}>
        <Select
          label={f('addCurrency')}
          placeholder={f('addCurrencyPick')}
          options={candidates.map((value) => ({ value, label: value }))}
          value={picked}
          onChange={setPicked}
        />
      </Field>
      <SecondaryButton disabled={busy || !picked} onClick={add}>
        {f('addCurrency')}
      </SecondaryButton>
    </div>
  );
}
