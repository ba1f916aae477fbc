/*
 * Turns a visitor's sandbox into a company with an owner. The page first restores the sandbox and
 * shows the form only for one that exists and is not yet claimed. Submitting trades the sandbox's
 * token for a claim token, sends it with the fields, and only after success clears what was stored
 * for the visitor. The session is loaded before the path to the team setup is handed back, so the
 * next page opens with it where possible.
 */
import { Link, Navigate, useNavigate } from 'react-router';
import { type Sandbox, suggestedCompanyName } from '#contracts/accounts/instant.ts';
import { useAction } from '#core/async/use-action.ts';
import { useAnswer } from '#core/async/use-answer.ts';
import {
  EmailField,
  EntryForm,
  HaveAccountLine,
  PasswordField,
  type ReadField,
} from '#core/entry/entry-form.tsx';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { clearAttribution, readStoredAttribution } from '#core/entry/sign-up/attribution.ts';
import { reportSignUpConversion } from '#core/entry/sign-up/conversion-report.ts';
import { logger } from '#core/kit/logger.ts';
import { Field } from '#core/kit/page/fields.tsx';
import { companyHomePath } from '#core/session/paths.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { BackLabel } from '#entry/parts/back-label.tsx';
import { InstantScene } from '#entry/parts/instant-scene.tsx';
import { localeSignals } from '#rules/accounts/guess-country.ts';
import { instantApi } from './instant-api.ts';
import { CLAIMED_PATH, sandboxStore } from './sandbox-store.ts';
import { sandboxToken } from './sandbox-token.ts';

export function ClaimWorkspacePage() {
  const restored = useAnswer(sandboxStore((store) => store.restore));
  if (!restored) return <EntryLoading />;
  // A failed restore carries no value and is treated like a missing sandbox: both lead to
  // "/start".
  const sandbox = 'value' in restored && restored.value;
  if (!sandbox) return <Navigate to="/start" replace />;
  return sandbox.claimed ? <Navigate to={CLAIMED_PATH} replace /> : <ClaimForm sandbox={sandbox} />;
}

function ClaimForm({ sandbox }: { sandbox: Sandbox }) {
  const { t, language } = useFirstStepsText();
  const navigate = useNavigate();
  const { run, busy, error } = useAction();
  // The form's place in the history is replaced, so going back does not lead to a claim that is
  // already done.
  const submit = (field: ReadField) =>
    run(() => claim(field), { onDone: (path) => navigate(path, { replace: true }) });
  return (
    <EntryLayout title={t('claimTitle')} lead={t('claimLead')} aside={<InstantScene scene="hq" />}>
      <EntryForm
        submitLabel={t(busy ? 'claiming' : 'claimAction')}
        busy={busy}
        error={error}
        onSubmit={submit}
      >
        <EmailField autoFocus autoComplete="email" />
        <PasswordField label={t('password')} hint={t('passwordHint')} />
        <Field label={t('claimCompany')}>
          <input
            name="companyName"
            defaultValue={suggestedCompanyName({ ...sandbox, language })}
            minLength={2}
            maxLength={120}
            autoComplete="organization"
          />
        </Field>
      </EntryForm>
      <HaveAccountLine />
      <Link className="vk-btn vk-btn-ghost" to="/start/world">
        <BackLabel />
      </Link>
    </EntryLayout>
  );
}

/** Gives the path at which it goes on. */
async function claim(field: ReadField): Promise<string> {
  // The token may have gone since the form was shown. Then nothing is sent and the visitor starts
  // over.
  const token = sandboxToken.get();
  if (!token) return '/start';
  const { claimToken } = await instantApi.claimToken(token);
  // Read before it is cleared below, as both the claim and the conversion report need it.
  const attribution = readStoredAttribution();
  // If this throws, none of the steps below run, so sandbox and attribution are still there for
  // another attempt. The password goes out exactly as typed, while a company name of nothing but
  // spaces is left out.
  const { organizationId, worldId } = await instantApi.claim({
    claimToken,
    email: field('email').trim(),
    password: field('password'),
    companyName: field('companyName').trim() || undefined,
    timezone: localeSignals().timeZone ?? 'UTC',
    attribution,
  });
  reportSignUpConversion(organizationId, attribution);
  sandboxStore.getState().reset();
  clearAttribution();
  await reloadSession();
  // For an office with the id "w1" the path ends in "/team-setup?world=w1"; the team setup page
  // reads the office from there.
  return `${companyHomePath(organizationId)}/team-setup?world=${encodeURIComponent(worldId)}`;
}

/** The claim stands whatever this does: a gate that knows nobody loads the session itself. */
async function reloadSession(): Promise<void> {
  // A failure must not leave this function, or the form would report an error for a claim that has
  // succeeded.
  try {
    await useSessionStore.getState().load();
  } catch (failure) {
    logger.warn('The session was not loaded after the claim', failure);
    useSessionStore.setState({ me: null });
  }
}
