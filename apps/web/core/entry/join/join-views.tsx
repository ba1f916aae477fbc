/*
 * Holds the views of an invitation, one for each situation its reader can be in. Joining and
 * switching accounts go through `joining`, which hands back `busy` and `error`; the Google button
 * starts on its own way instead. The views that can still lead to joining share
 * `InvitationLayout`, which lists the terms of the invitation above their own controls. The
 * invited address is known here only in its masked form.
 */
import { type ReactNode, useState } from 'react';
import type { InvitationPreview, PendingInvitation } from '#contracts/accounts/account.ts';
import type { AccountUser } from '#contracts/accounts/session.ts';
import {
  EmailField,
  EntryForm,
  ForgotPasswordLink,
  PasswordField,
  type ReadField,
  SwitchLink,
} from '#core/entry/entry-form.tsx';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { useEntryText } from '#core/entry/entry-texts.ts';
import { GoogleButton } from '#core/entry/google-button.tsx';
import { SignedInAs } from '#core/entry/signed-in-as.tsx';
import { ErrorLine } from '#core/errors/errors.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { isBuiltInRole, ROLE_LABELS } from '#core/session/role-labels.ts';
import { maskEmail } from '#rules/accounts/mask-email.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import type { Joining } from './use-joining.ts';

interface ViewProps {
  preview: InvitationPreview;
  joining: Joining;
}

export function SpentInvitation({ preview }: { preview: InvitationPreview }) {
  const { t } = useEntryText();
  // Accepted outranks revoked, and revoked outranks expired: an invitation that was accepted and
  // has since passed its date reads 'joinAccepted'. 'joinExpired' is the fallback, so this view
  // must be shown only when one of the three flags is set.
  const withdrawnOrExpired = preview.revoked ? 'joinRevoked' : 'joinExpired';
  return (
    <EntryLayout title={<InvitedTitle preview={preview} />}>
      <ErrorLine error={{ message: t(preview.accepted ? 'joinAccepted' : withdrawnOrExpired) }} />
      {preview.accepted && <SwitchLink to="/sign-in">{t('signIn')}</SwitchLink>}
    </EntryLayout>
  );
}

export function JoinWithSession({ preview, joining, user }: ViewProps & { user: AccountUser }) {
  const { t } = useEntryText();
  // Only a likeness: the service compares the whole address.
  const seemsInvited = maskEmail(user.email) === preview.invitedEmailMasked;
  // For a matching account the lead is `false`, and `EntryLayout` then leaves out its paragraph.
  // For another account the button to join gives way to the one that signs out.
  return (
    <InvitationLayout preview={preview} lead={!seemsInvited && t('joinSignedInOther')}>
      <SignedInAs user={user} />
      <ErrorLine error={joining.error} />
      {seemsInvited ? (
        <PrimaryButton block disabled={joining.busy} onClick={joining.withSession}>
          {t(joining.busy ? 'joining' : 'joinCompanyAction')}
        </PrimaryButton>
      ) : (
        <SecondaryButton block disabled={joining.busy} onClick={joining.switchAccount}>
          {t('switchAccount')}
        </SecondaryButton>
      )}
    </InvitationLayout>
  );
}

type MethodChoiceProps = ViewProps & { invitation: PendingInvitation; onEmail(): void };

export function MethodChoice({ preview, joining, invitation, onEmail }: MethodChoiceProps) {
  const { t } = useEntryText();
  // Nothing in this view acts through `joining`, so its error here is usually the one that came
  // with the address. `onEmail` sends no request; it only lets the page go on to the password
  // form.
  return (
    <InvitationLayout preview={preview} lead={t('joinChooseMethod')}>
      <ErrorLine error={joining.error} />
      <div className="app-entry-methods">
        <GoogleButton intent="invitation" params={invitation} />
        <SecondaryButton block onClick={onEmail}>
          {t('continueWithEmail')}
        </SecondaryButton>
      </div>
    </InvitationLayout>
  );
}

export function JoinWithPassword({ preview, joining }: ViewProps) {
  const { t } = useEntryText();
  const { accountExists, invitedEmailMasked } = preview;
  const [isMismatch, setIsMismatch] = useState(false);
  // Kept only to carry the typed address over to the link for a forgotten password. Submitting
  // reads the form's own fields.
  const [email, setEmail] = useState('');

  function accept(field: ReadField) {
    // An existing account has no confirmation field, so the comparison is skipped for it. For a
    // new one, 'abc' against 'abd' shows the mismatch and sends nothing.
    const differs = !accountExists && field('password') !== field('confirmation');
    // Set on a matching try too, because an old mismatch would otherwise go on hiding
    // `joining.error`.
    setIsMismatch(differs);
    if (!differs) joining.withPassword(field('email').trim(), field('password'));
  }

  return (
    <InvitationLayout
      preview={preview}
      lead={t(accountExists ? 'joinExistingTitle' : 'joinNewTitle')}
    >
      <EntryForm
        submitLabel={t(joining.busy ? 'joining' : 'joinAction')}
        busy={joining.busy}
        error={isMismatch ? { message: t('passwordMismatch') } : joining.error}
        onSubmit={accept}
      >
        <EmailField
          placeholder={invitedEmailMasked}
          onChange={(event) => setEmail(event.target.value)}
        />
        {accountExists ? (
          <PasswordField
            label={t('password')}
            hint={t('joinExisting')}
            autoComplete="current-password"
          />
        ) : (
          <>
            <PasswordField label={t('password')} hint={t('passwordHint')} />
            <PasswordField name="confirmation" label={t('confirmPassword')} />
          </>
        )}
      </EntryForm>
      {accountExists && <ForgotPasswordLink email={email} />}
    </InvitationLayout>
  );
}

interface InvitationLayoutProps {
  preview: InvitationPreview;
  lead: ReactNode;
  children: ReactNode;
}

function InvitationLayout({ preview, lead, children }: InvitationLayoutProps) {
  const { t, language } = useEntryText();
  const { inviterName, role, roleName, expiresAt, invitedEmailMasked } = preview;
  // A missing inviter, role name or date leaves its value falsy, and the filter below drops that
  // row. The address is wrapped in an element, which is truthy, so its row stays whatever the text
  // is.
  const details = [
    { label: t('invitedBy'), value: inviterName && <bdi>{inviterName}</bdi> },
    { label: t('invitedRole'), value: isBuiltInRole(role) ? t(ROLE_LABELS[role]) : roleName },
    { label: t('invitationExpires'), value: expiresAt && formatMediumDate(expiresAt, language) },
    { label: t('joinInvitedEmail'), value: <bdi dir="ltr">{invitedEmailMasked}</bdi> },
  ];
  return (
    <EntryLayout title={<InvitedTitle preview={preview} />} lead={lead}>
      <KeyValueList items={details.filter(({ value }) => value)} />
      {children}
    </EntryLayout>
  );
}

function InvitedTitle({ preview }: { preview: InvitationPreview }) {
  const { t } = useEntryText();
  // `bdi` keeps a company name in one script from reordering the words of a title in the other.
  return (
    <>
      {t('joinTitleFor')} <bdi>{preview.companyName}</bdi>
    </>
  );
}
