/*
 * Collects the company's name, country and currency for a sign-up form. `useRegion` starts from a
 * guess and holds what the person picks; a summary shows the result until they ask to change it,
 * and two selects then take its place. The values reach the form by the `name` of each control, so
 * both views must have a `country` and a `baseCurrency`.
 */
import { useState } from 'react';
import { useEntryText } from '#core/entry/entry-texts.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/field.tsx';
import {
  countryChoices,
  currencyChoices,
  defaultCurrency,
} from '#rules/accounts/country-and-currency.ts';
import { guessCountry, localeSignals } from '#rules/accounts/guess-country.ts';
import { countryName } from '#rules/texts/formats.ts';
import './company-fields.css';

interface CompanyFieldsProps {
  /**
   * Changes only the label of the name field.
   */
  isMail: boolean;
  /**
   * Null when the server named no country; the guess then rests on the browser's signals alone.
   */
  serverCountry: string | null;
}

/** Adds `companyName`, `country` and `baseCurrency` to the form around it. */
export function CompanyFields({ isMail, serverCountry }: CompanyFieldsProps) {
  const { t } = useEntryText();
  // Kept above both views, so the values survive the change from the summary to the selects.
  const region = useRegion(serverCountry);
  // Nothing sets this back to false: once open, the selects stay until the component is unmounted.
  const [isEditing, setIsEditing] = useState(false);
  return (
    <>
      <Field label={t(isMail ? 'companyNameMail' : 'companyName')}>
        <input
          name="companyName"
          autoComplete="organization"
          minLength={2}
          pattern=".*\S.*"
          required
        />
      </Field>
      {isEditing ? (
        <RegionSelects {...region} />
      ) : (
        <RegionSummary {...region} onEdit={() => setIsEditing(true)} />
      )}
    </>
  );
}

/** The currency follows the country until the person picks one. */
function useRegion(serverCountry: string | null) {
  // Passed as a function and not called, so React reads the signals once, on mount, and later
  // renders guess from the same ones.
  const [signals] = useState(localeSignals);
  const [chosenCountry, chooseCountry] = useState<string | null>(null);
  const [chosenCurrency, chooseCurrency] = useState<string | null>(null);
  // Only picks are stored, the rest is worked out on each render, so a `serverCountry` that
  // arrives late still counts. With a guess of JO and no picks, both values follow JO; picking IQ
  // moves the currency to the default of IQ; picking USD then holds it through later changes of
  // country.
  const country = chosenCountry ?? guessCountry({ serverCountry, ...signals });
  const currency = chosenCurrency ?? defaultCurrency(country);
  return { country, currency, chooseCountry, chooseCurrency };
}

type Region = ReturnType<typeof useRegion>;

/**
 * Text is not submitted with a form, so the hidden inputs carry the two values. They have the same
 * names as the selects, which is why only one of the two views may be mounted at a time.
 */
function RegionSummary({ country, currency, onEdit }: Region & { onEdit(): void }) {
  const { t, language } = useEntryText();
  return (
    <div className="app-entry-region">
      <p>
        <span className="app-note">{t('regionLabel')}</span>
        <strong>
          <bdi>{countryName(country, language) ?? country}</bdi> · <bdi dir="ltr">{currency}</bdi>
        </strong>
      </p>
      <Button variant="tertiary" onClick={onEdit}>
        {t('regionChange')}
      </Button>
      <input type="hidden" name="country" value={country} />
      <input type="hidden" name="baseCurrency" value={currency} />
    </div>
  );
}

function RegionSelects({ country, currency, chooseCountry, chooseCurrency }: Region) {
  const { t, language } = useEntryText();
  // A currency that was picked for another country stays on offer, or the field would show a lie.
  const currencies = [...new Set([...currencyChoices(country), currency])];
  return (
    <>
      <Field label={t('country')}>
        <select
          name="country"
          className="app-select"
          autoComplete="country"
          required
          // biome-ignore lint/a11y/noAutofocus: takes the place of the button that had the focus
          autoFocus
          value={country}
          onChange={(event) => chooseCountry(event.target.value)}
        >
          {countryChoices(country, language).map(({ value, label }) => (
            <option key={value} value={value}>
              {label}
            </option>
          ))}
        </select>
      </Field>
      <Field label={t('operatingCurrency')} hint={t('operatingCurrencyHint')}>
        <select
          name="baseCurrency"
          className="app-select"
          dir="ltr"
          value={currency}
          onChange={(event) => chooseCurrency(event.target.value)}
        >
          {currencies.map((code) => (
            <option key={code}>{code}</option>
          ))}
        </select>
      </Field>
    </>
  );
}
