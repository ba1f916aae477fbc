/*
 * Walks a person through changing their sign-in address: enter the new one, then type the code
 * sent to it. The dialog holds no step counter; it loads the pending change and the account's
 * security state and picks the step from them. Both steps act through one shared runner, which
 * reloads that state afterwards, so a started or cancelled change switches the step by itself. A
 * changed address is reported to the host through `onChanged`, either by the confirmation or by
 * comparing the loaded address with the session's.
 */
import { useEffect, useState } from 'react';
import { describeAccountFailure, PasswordField, StatusNote } from '#admin/settings/form-parts.tsx';
import { ContinueWithGoogle } from '#admin/settings/google-return.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import { EMAIL_CODE_LENGTH, type EmailChangeState } from '#contracts/accounts/account.ts';
import { useAction } from '#core/async/use-action.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';

/**
 * `cancelEmailChange` is later passed on as a bare function, so it has to work without `this`.
 */
const { auth } = productApi;

interface DialogProps {
  onClose(): void;
  onChanged(email: string): void;
}

interface StepProps extends DialogProps {
  busy: boolean;
  act(action: () => Promise<unknown>): void;
}

/** The step follows what the service says is pending, so every action ends in a reload. */
export function EmailChangeDialog(props: DialogProps) {
  const { s } = useSettingsText();
  // Both answers are needed to choose a step. `Promise.all` gives them together or fails as a
  // whole, so the view never has just one of them.
  const state = useResource(() => Promise.all([auth.emailChange(), auth.security()]), []);
  const { run, busy, error } = useAction({ describe: describeAccountFailure });
  // A confirmation whose answer was lost has changed the address all the same.
  const known = useWorkspace().me.user.email;
  // Until the first answer arrives this equals the session's address, so the effect below stays
  // quiet.
  const actual = state.data?.[0].email ?? known;
  useEffect(() => {
    if (actual !== known) props.onChanged(actual);
  }, [actual, known, props.onChanged]);
  // Busy lasts through the reload as well, so nobody can act on a step that the service may
  // already have left.
  const step: StepProps = {
    ...props,
    busy: busy || state.isRefreshing,
    // `finally` reloads after a failure too: a wrong code may have used up a try, and the count
    // shown comes from the loaded state.
    act: (action) => run(() => action().finally(state.reload)),
  };
  return (
    <Dialog
      // A new one asks no more about the address, which the service keeps while its code is on the way.
      key={state.data?.[0].pending ? 'code' : 'address'}
      size="sm"
      title={s('changeEmail')}
      lead={s('changeEmailLead')}
      closeLabel={s('close')}
      onClose={props.onClose}
    >
      <div className="st-stack">
        <InlineError error={error} />
        <ResourceView resource={state} keep>
          {([{ email, pending }, { methods, stepUpUntil }]) => {
            // The order matters. A pending change goes straight to its code, however the person
            // would confirm who they are. Otherwise a password or a running step-up opens the
            // address form; an account with neither has to go through Google first. With a step-up
            // but no password, the form appears without its password field.
            const hasPassword = methods.password.configured;
            if (pending) return <CodeStep pending={pending} {...step} />;
            if (hasPassword || stepUpUntil)
              return <StartStep email={email} hasPassword={hasPassword} {...step} />;
            return (
              <>
                <p className="app-note">{s('emailChangeGoogleOnly')}</p>
                <ContinueWithGoogle variant="primary" />
              </>
            );
          }}
        </ResourceView>
      </div>
    </Dialog>
  );
}

function StartStep({
  email,
  hasPassword,
  busy,
  act,
  onClose,
}: StepProps & { email: string; hasPassword: boolean }) {
  const { s, language } = useSettingsText();
  const [newEmail, setNewEmail] = useState('');
  const [password, setPassword] = useState('');
  // An empty password is sent as undefined, since accounts without one never see the field. Spaces
  // around the address are cut off.
  const start = () =>
    auth.startEmailChange({
      newEmail: newEmail.trim(),
      currentPassword: password || undefined,
      locale: language,
    });
  return (
    <Form busy={busy} className="st-stack" onSend={() => act(start)}>
      <Field label={s('email')}>
        <input className="app-input" dir="ltr" readOnly value={email} />
      </Field>
      <Field label={s('newEmail')}>
        <TextInput
          type="email"
          dir="ltr"
          required
          autoFocus
          data-autofocus
          value={newEmail}
          onChange={setNewEmail}
        />
      </Field>
      {hasPassword && (
        <PasswordField label={s('currentPassword')} value={password} onChange={setPassword} />
      )}
      <div className="st-actions st-end">
        <SecondaryButton disabled={busy} onClick={onClose}>
          {s('cancel')}
        </SecondaryButton>
        <PrimaryButton type="submit" disabled={busy}>
          {busy ? s('saving') : s('sendCode')}
        </PrimaryButton>
      </div>
    </Form>
  );
}

function CodeStep({
  pending,
  busy,
  act,
  onChanged,
}: StepProps & { pending: NonNullable<EmailChangeState['pending']> }) {
  const { s } = useSettingsText();
  // Typed digits are turned into Latin ones before the rest is stripped, because `\D` matches
  // everything but 0 to 9 and would delete Arabic digits. Spaces and dashes from a pasted code go
  // too: "12 34-56" becomes "123456". The result is cut to the code's length, and the submit
  // button waits until that is reached.
  const [code, setCode] = useState('');
  // Reports the address from the answer, not the one shown as pending. If the answer is lost, this
  // line is not reached, and the comparison in the dialog reports the change after the reload.
  async function confirm() {
    const { email } = await auth.confirmEmailChange(code);
    onChanged(email);
  }
  return (
    <Form busy={busy} className="st-stack" onSend={() => act(confirm)}>
      <StatusNote>{s('emailCodeSent', { email: pending.email })}</StatusNote>
      <Field label={s('emailCode')} hint={s('emailTriesLeft', { count: pending.attemptsLeft })}>
        <TextInput
          dir="ltr"
          inputMode="numeric"
          autoComplete="one-time-code"
          required
          autoFocus
          data-outlasts-layer
          value={code}
          onChange={(typed) =>
            setCode(toLatinDigits(typed).replace(/\D/g, '').slice(0, EMAIL_CODE_LENGTH))
          }
        />
      </Field>
      <div className="st-actions st-end">
        <SecondaryButton disabled={busy} onClick={() => act(auth.cancelEmailChange)}>
          {s('useAnotherEmail')}
        </SecondaryButton>
        <PrimaryButton type="submit" disabled={busy || code.length < EMAIL_CODE_LENGTH}>
          {busy ? s('saving') : s('confirmEmail')}
        </PrimaryButton>
      </div>
    </Form>
  );
}
