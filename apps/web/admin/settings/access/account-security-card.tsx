/*
 * Shows how the user signs in, and lets them connect or disconnect Google and set or change a
 * password. The card loads the security state and owns one action runner for both halves, so a
 * running change disables the disconnect button and the password form's button alike, and failures
 * appear in one place above them. The runner gets the resource's reload, which brings the halves
 * up to date after a change. The password form needs an existing password or a step-up; without
 * either, the user is asked for a fresh sign-in first.
 */
import { useState } from 'react';
import { Link, useSearchParams } from 'react-router';
import { describeAccountFailure, PasswordField, StatusNote } from '#admin/settings/form-parts.tsx';
import { ContinueWithGoogle, linkGoogle } from '#admin/settings/google-return.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { AccountSecurity } from '#contracts/accounts/account.ts';
import { SHORTEST_PASSWORD } from '#contracts/accounts/password-length.ts';
import { type ActionRunner, useAction } from '#core/async/use-action.ts';
import { errorCodeMessage } from '#core/errors/errors.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { rescueFocus } from '#core/kit/layers/use-focus-rescue.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { safeNextPath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { isolateText } from '#rules/texts/bidi.ts';

/**
 * What the halves need of the action runner. The error is not part of it, because the card shows
 * it for both.
 */
type Runner = Pick<ActionRunner, 'run' | 'busy' | 'busyKey' | 'notice'>;

interface HalfProps extends Runner {
  security: AccountSecurity;
}

export function AccountSecurityCard() {
  const { s, language } = useSettingsText();
  const [query] = useSearchParams();
  const resource = useResource(() => productApi.auth.security(), []);
  const action = useAction({ reload: resource.reload, describe: describeAccountFailure });
  // What a return from Google left in the address holds until the next action.
  const [hasActed, setActed] = useState(false);
  // Once something has been done, `linked` and `error` read as null here, although the address
  // still holds them. Without this, an old 'linked' note would stay beside the result of a later
  // disconnect.
  const returned = new URLSearchParams(hasActed ? '' : query);
  // Read from `query` and not from `returned`, so the link to the wanted page outlasts the first
  // action. It is left out when safeNextPath gives nothing back.
  const wanted = safeNextPath(query.get('next'));
  // Both halves receive this after `{...action}`, so it replaces the runner's own `run`. The order
  // of the props matters: with the spread last, the notes from the address would never be cleared.
  const run: Runner['run'] = (work, options) => {
    setActed(true);
    return action.run(work, options);
  };

  return (
    <Card ref={rescueFocus} title={s('securityTitle')}>
      <div className="st-stack">
        {returned.get('linked') === 'google' && <StatusNote>{s('googleLinked')}</StatusNote>}
        {wanted && (
          <div className="st-actions">
            <Link className="vk-btn vk-btn-secondary" to={wanted}>
              {s('toWantedPage')}
            </Link>
          </div>
        )}
        <InlineError error={action.error ?? errorCodeMessage(returned.get('error'), language)} />
        <ResourceView resource={resource} keep>
          {(security) => (
            <div className="app-halves st-security">
              <SignInMethods {...action} run={run} security={security} />
              {security.methods.password.configured || security.stepUpUntil ? (
                <PasswordForm {...action} run={run} security={security} />
              ) : (
                <div className="st-stack">
                  <p className="app-note">{s('securityStepUpHint')}</p>
                  {security.googleAvailable && <ContinueWithGoogle section="access" size="sm" />}
                </div>
              )}
            </div>
          )}
        </ResourceView>
      </div>
    </Card>
  );
}

/**
 * Google can be disconnected only while a password is set, as the account would otherwise keep
 * neither of the two methods. The reason is given twice, as the disabled button's title and as a
 * note below. Connecting does not go through `run`: it leads away to Google, and the outcome comes
 * back in the address.
 */
function SignInMethods({ security: { methods, googleAvailable }, run, busy }: HalfProps) {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  const { connected, email } = methods.google;
  const hasPassword = methods.password.configured;
  const passwordState = s(hasPassword ? 'securityPasswordSet' : 'securityPasswordNotSet');
  // The address is isolated because it runs from left to right and could otherwise upset the order
  // of the Arabic text around it.
  const googleState = connected
    ? `${s('securityConnected')} · ${isolateText(email)}`
    : s('securityNotConnected');
  return (
    <div className="st-stack">
      <ul className="st-parts">
        <li className="st-row">
          <div>
            <strong>{s('securityGoogle')}</strong>
            <small className="app-note">
              {googleAvailable ? googleState : s('securityNotConfigured')}
            </small>
          </div>
          {googleAvailable && connected && (
            <SecondaryButton
              size="sm"
              disabled={busy || !hasPassword}
              title={hasPassword ? undefined : s('securityDisconnectBlocked')}
              onClick={() => run(productApi.auth.disconnectGoogle)}
            >
              {s('securityDisconnect')}
            </SecondaryButton>
          )}
          {googleAvailable && !connected && (
            <SecondaryButton size="sm" onClick={() => linkGoogle(organizationId)}>
              {s('securityConnect')}
            </SecondaryButton>
          )}
        </li>
        <li className="st-row">
          <div>
            <strong>{s('securityPassword')}</strong>
            <small className="app-note">{passwordState}</small>
          </div>
          <Chip tone={hasPassword ? 'success' : 'muted'}>{passwordState}</Chip>
        </li>
      </ul>
      {connected && !hasPassword && <p className="app-note">{s('securityDisconnectBlocked')}</p>}
    </div>
  );
}

/**
 * Serves both for setting a first password and for changing one. Only the title and the field for
 * the current password differ.
 */
function PasswordForm({ security, run, busy, busyKey, notice }: HalfProps) {
  const { s } = useSettingsText();
  const [current, setCurrent] = useState('');
  const [newPassword, setNewPassword] = useState('');
  const hasPassword = security.methods.password.configured;
  const title = s(hasPassword ? 'changePassword' : 'setPassword');

  async function save() {
    // Without a password the current field is not shown, so `current` is still '' and goes out as
    // undefined, not as an empty password.
    await productApi.auth.changePassword({ currentPassword: current || undefined, newPassword });
    // Reached only when the call has succeeded. After a failure it throws before this, and both
    // fields keep what was typed for another try.
    setCurrent('');
    setNewPassword('');
  }

  // The key tells this change from a disconnect on the shared runner: either one disables the
  // button, but only 'password' turns its label into the saving text.
  return (
    <Form
      busy={busy}
      className="st-stack"
      aria-label={title}
      onSend={() => run(save, { key: 'password', notice: 'saved' })}
    >
      {hasPassword && (
        <PasswordField label={s('currentPassword')} value={current} onChange={setCurrent} />
      )}
      <PasswordField
        label={s('newPassword')}
        autoComplete="new-password"
        minLength={SHORTEST_PASSWORD}
        value={newPassword}
        onChange={setNewPassword}
      />
      <div className="st-actions">
        <PrimaryButton type="submit" disabled={busy}>
          {busyKey === 'password' ? s('saving') : title}
        </PrimaryButton>
        {notice && <StatusNote>{s('passwordChanged')}</StatusNote>}
      </div>
    </Form>
  );
}
