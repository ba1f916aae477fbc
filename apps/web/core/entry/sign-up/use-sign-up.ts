/*
 * Takes a submitted form to the address of the new company's welcome page. A submit creates the
 * company, or on a retry first looks for one that exists already; it then reports the conversion,
 * clears the stored attribution, reloads the session and sets `welcomePath`. A step that rejects
 * keeps the later ones from running.
 */
import { useRef, useState } from 'react';
import { useAction } from '#core/async/use-action.ts';
import type { ReadField } from '#core/entry/entry-form.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { productApi } from '#core/service/product-api.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import type { SignUpAttribution } from '#rules/accounts/attribution-rules.ts';
import { localeSignals } from '#rules/accounts/guess-country.ts';
import { clearAttribution, readStoredAttribution } from './attribution.ts';
import { reportSignUpConversion } from './conversion-report.ts';

export function isMailSignup(): boolean {
  return new URLSearchParams(location.search).get('product') === 'mail';
}

/** `welcomePath` is set once the company exists and the session knows of it. */
export function useSignUp() {
  const { run, busy, error } = useAction();
  const [welcomePath, setWelcomePath] = useState<string | null>(null);
  // Set just before the first create call and never reset, so every later submit looks for a
  // company first. A ref is enough, as nothing on the screen depends on it.
  const hasTried = useRef(false);

  const submit = (field: ReadField) =>
    run(async () => {
      const query = isMailSignup() ? '?next=mail' : '';
      // Read before `clearAttribution` empties the record, and used for both the new company and
      // the report.
      const attribution = readStoredAttribution();
      const madeBefore = hasTried.current ? await findCompanyOfLostAnswer() : undefined;
      hasTried.current = true;
      const { organizationId } = madeBefore ?? (await createCompany(field, attribution));
      reportSignUpConversion(organizationId, attribution);
      clearAttribution();
      await useSessionStore.getState().load();
      setWelcomePath(`${companyHomePath(organizationId)}/welcome${query}`);
    });

  return { submit, busy, error, welcomePath };
}

/** A try that was cut off may have made the company all the same; another would make a second. */
async function findCompanyOfLostAnswer() {
  const me = await useSessionStore.getState().load();
  // Undefined without a session or a membership, and `submit` then goes on to create the company.
  return me?.memberships[0];
}

function createCompany(field: ReadField, attribution: SignUpAttribution | undefined) {
  const company = {
    companyName: field('companyName'),
    locale: usePreferences.getState().language,
    country: field('country'),
    baseCurrency: field('baseCurrency'),
    timezone: localeSignals().timeZone ?? 'UTC',
    attribution,
  };
  // Read from the store at this moment and not at the last render: the lookup before a retry may
  // just have loaded an account that has no company yet, and then only the company is still to be
  // made.
  if (useSessionStore.getState().me) return productApi.auth.signupCompany(company);
  const account = {
    name: field('name'),
    email: field('email').trim(),
    password: field('password'),
  };
  return productApi.auth.signUp({ ...account, ...company });
}
