/*
 * Asks for the visitor's name and starts a trial with it. The typed name belongs to the parent,
 * which gets each change. Submitting calls the store's start, and that moves the store to the
 * devices step, so nothing here navigates. If an earlier trial could not be restored, a notice
 * above the form says why.
 */
import type { FormEvent } from 'react';
import { Link } from 'react-router';
import { useAction } from '#core/async/use-action.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Field } from '#core/kit/page/field.tsx';
import { PHONE_QUERY, useMediaQuery } from '#core/kit/styles/use-media-query.ts';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { sandboxStore } from '#entry/instant/sandbox-store.ts';
import { sandboxToken } from '#entry/instant/sandbox-token.ts';
import { InstantScene } from '#entry/parts/instant-scene.tsx';
import { InstantFrame } from './instant-frame.tsx';

const SHORTEST_NAME = 2;

export function NameStep({ name, onChange }: { name: string; onChange(name: string): void }) {
  const { t, language } = useFirstStepsText();
  const { status, start } = sandboxStore();
  const { run, busy, error } = useAction();

  function submit(event: FormEvent) {
    event.preventDefault();
    // A successful start overwrites a token that is still stored, so the earlier trial can no
    // longer be resumed from this browser.
    void run(() => start(name.trim(), language));
  }

  // The input's minLength counts spaces, so the button checks the trimmed name too: " a " has
  // three characters and passes the first, but trims to one and keeps the button disabled.
  return (
    <InstantFrame
      step="name"
      title={t('tryTitle')}
      lead={t('tryLead')}
      preview={<InstantScene scene="hq" caption="Desks. Voices. Horizons." />}
    >
      {useMediaQuery(PHONE_QUERY) && <Callout tone="warning">{t('tryOnPhone')}</Callout>}
      {status === 'expired' && <NotRestored />}
      <form className="app-form app-entry-form" onSubmit={submit}>
        <Field label={t('yourName')}>
          <input
            value={name}
            onChange={(event) => onChange(event.target.value)}
            // biome-ignore lint/a11y/noAutofocus: the page asks for this and nothing else
            autoFocus
            required
            minLength={SHORTEST_NAME}
            maxLength={80}
            autoComplete="given-name"
            placeholder={t('tryNamePlaceholder')}
          />
        </Field>
        <ErrorLine error={error} />
        <PrimaryButton type="submit" block disabled={busy || name.trim().length < SHORTEST_NAME}>
          {t(busy ? 'tryStarting' : 'tryStart')}
        </PrimaryButton>
        <small className="app-note">{t('tryPrivacy')}</small>
      </form>
      <p className="app-entry-switch">
        {t('tryHaveAccount')} <Link to="/sign-in">{t('signIn')}</Link>
      </p>
    </InstantFrame>
  );
}

/** A token that is still stored was not refused: the service just did not answer. */
function NotRestored() {
  const { t } = useFirstStepsText();
  // Read from storage at render, as the store's own token is null in both cases. It relies on
  // restore having cleared a refused token before the status became "expired".
  const isKept = sandboxToken.get() !== undefined;
  // Only a kept token is worth a retry: the reload runs restore again with it. After a refusal the
  // form below is the way on.
  return (
    <>
      <p className="app-entry-error" role="status">
        {t(isKept ? 'tryUnreachable' : 'tryExpired')}
      </p>
      {isKept && (
        <SecondaryButton block onClick={() => location.reload()}>
          {t('retry')}
        </SecondaryButton>
      )}
    </>
  );
}
