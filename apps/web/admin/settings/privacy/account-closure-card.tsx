/*
 * Lets a person ask for their account to be closed, and call that off while it is still possible.
 * The card chooses what to show from the privacy state it is given: a scheduled closure, a note
 * about companies they alone own, or the request form. Requests and cancellations go through one
 * action owned by the card, and each success calls `onChanged`, so that the host can supply the
 * new state.
 */
import { useState } from 'react';
import { describeAccountFailure, PasswordField, StatusNote } from '#admin/settings/form-parts.tsx';
import { ContinueWithGoogle } from '#admin/settings/google-return.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { AccountClosure, AccountPrivacy } from '#contracts/accounts/account.ts';
import { type ActionRunner, useAction } from '#core/async/use-action.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { rescueFocus } from '#core/kit/layers/use-focus-rescue.ts';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { productApi } from '#core/service/product-api.ts';
import { formatDays, formatMediumDate, joinNames } from '#rules/texts/formats.ts';

type Runner = Pick<ActionRunner, 'run' | 'busy'>;

export function AccountClosureCard({
  privacy,
  onChanged,
}: {
  privacy: AccountPrivacy;
  onChanged(): void;
}) {
  const { s, language } = useSettingsText();
  // The error and notice stay with the card, because the part that started an action may be gone
  // once the state has changed. The parts receive only what remains, including `run` and `busy`.
  const { error, notice, ...runner } = useAction({
    afterSuccess: onChanged,
    describe: describeAccountFailure,
  });
  // A failed closure does not count as scheduled: it shows a warning, and below it the form again,
  // so that the person can make a new request.
  const { closure, soleOwnerOf } = privacy;
  // The text also serves as the test below, so no companies has to mean an empty string. While
  // there is a name, the form is withheld.
  const companies = joinNames(
    soleOwnerOf.map(({ name }) => name),
    language,
  );
  return (
    <Card ref={rescueFocus} title={s('privacyCloseTitle')}>
      <div className="st-stack">
        <p>{s('privacyCloseLead')}</p>
        <p className="app-note">{s('privacyCloseKeeps')}</p>
        <InlineError error={error} />
        {closure && closure.status !== 'failed' ? (
          <ScheduledClosure {...closure} {...runner} />
        ) : (
          <>
            {notice && <StatusNote>{s('privacyCloseCanceled')}</StatusNote>}
            {closure && <Callout tone="warning">{s('privacyCloseBlocked')}</Callout>}
            {companies ? (
              <Callout>{s('privacyCloseSoleOwner', { companies })}</Callout>
            ) : (
              <ClosureForm {...privacy} {...runner} />
            )}
          </>
        )}
      </div>
    </Card>
  );
}

/**
 * A hold outweighs `cancellable`: with both set, the button is absent and the text about the hold
 * appears. Without a hold, a closure that cannot be cancelled shows the other text.
 */
function ScheduledClosure({
  scheduledAt,
  onHold,
  cancellable,
  run,
  busy,
}: AccountClosure & Runner) {
  const { s, language } = useSettingsText();
  return (
    <>
      <Callout tone="warning">
        {s('privacyCloseScheduled', { date: formatMediumDate(scheduledAt, language) })}
      </Callout>
      {cancellable && !onHold ? (
        <PrimaryButton
          disabled={busy}
          onClick={() => run(productApi.auth.cancelClosure, { notice: 'canceled' })}
        >
          {s('privacyCloseCancel')}
        </PrimaryButton>
      ) : (
        <p className="app-note">{s(onHold ? 'privacyCloseOnHold' : 'privacyCloseManaged')}</p>
      )}
    </>
  );
}

/**
 * How the person proves who they are depends on `confirmation`: a password goes along with the
 * request, while Apple and Google have to be confirmed before it can be sent.
 */
function ClosureForm({
  closureGraceDays,
  confirmation,
  recentlyVerified,
  run,
  busy,
}: AccountPrivacy & Runner) {
  const { s, language } = useSettingsText();
  const [password, setPassword] = useState('');
  const [isUnderstood, setUnderstood] = useState(false);
  // True while a sign-in with that provider is still missing. With 'google' and no recent
  // verification, the hint appears and the submit button is locked; once verified, both give way.
  // With 'password' it is false for both providers.
  const awaits = (provider: string) => confirmation === provider && !recentlyVerified;

  // The password is sent only where it is the means of confirmation. The fields are cleared after
  // success alone, so a refused request leaves the entries in place.
  async function request() {
    await productApi.auth.requestClosure(confirmation === 'password' ? { password } : {});
    setPassword('');
    setUnderstood(false);
  }

  return (
    <Form busy={busy} className="st-stack" onSend={() => run(request)}>
      <p className="app-note">
        {s('privacyCloseGrace', { days: formatDays(closureGraceDays, language) })}
      </p>
      {confirmation === 'password' && (
        <PasswordField label={s('privacyClosePassword')} value={password} onChange={setPassword} />
      )}
      {awaits('apple') && <p className="app-note">{s('privacyCloseAppleHint')}</p>}
      {awaits('google') && (
        <>
          <p className="app-note">{s('privacyCloseGoogleHint')}</p>
          <ContinueWithGoogle section="privacy" size="sm" />
        </>
      )}
      <CheckField
        label={s('privacyCloseUnderstand')}
        checked={isUnderstood}
        onChange={setUnderstood}
      />
      <Button
        type="submit"
        variant="danger"
        disabled={busy || !isUnderstood || awaits('apple') || awaits('google')}
      >
        {s('privacyCloseSubmit')}
      </Button>
    </Form>
  );
}
