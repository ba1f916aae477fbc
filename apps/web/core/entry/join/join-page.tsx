/*
 * Decides what a person who follows an invitation link gets to see. The invitation comes from the
 * address or from the tab's storage; its preview, the session and the sign-up options must all
 * have come before a view is chosen. The order of the checks then matters: a spent invitation
 * first, then a signed-in account, then the choice of method, then the password form. One
 * `useJoining` serves the last three, so its busy state and error outlast a change of view.
 */
import { useCallback, useMemo, useState } from 'react';
import type { PendingInvitation } from '#contracts/accounts/account.ts';
import { useAnswer } from '#core/async/use-answer.ts';
import { SwitchLink } from '#core/entry/entry-form.tsx';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { useEntryText } from '#core/entry/entry-texts.ts';
import { useSignupAvailability } from '#core/entry/signup-availability.ts';
import { useSecretLink } from '#core/entry/use-secret-link.ts';
import {
  type DisplayableError,
  describeApiError,
  ErrorLine,
  errorCodeMessage,
} from '#core/errors/errors.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { useSessionOnArrival } from '#core/session/use-session.ts';
import { JoinWithPassword, JoinWithSession, MethodChoice, SpentInvitation } from './join-views.tsx';
import { captureInvitation } from './pending-invitation.ts';
import { useJoining } from './use-joining.ts';

export function JoinPage() {
  const { t, language } = useEntryText();
  const { hash, search } = useSecretLink();
  // Capturing writes to storage and builds a new object. Without the memo each render would hand
  // down another `invitation`, and with it another callback for loading the preview.
  const invitation = useMemo(() => captureInvitation(hash), [hash]);
  const arrivalError = errorCodeMessage(new URLSearchParams(search).get('error'), language);

  if (invitation) {
    // The key mounts a fresh `Invitation` for another token, so that no chosen method, error or
    // earlier try carries over.
    return (
      <Invitation key={invitation.token} invitation={invitation} arrivalError={arrivalError} />
    );
  }
  return (
    <EntryLayout title={t('joinTitle')}>
      <ErrorLine error={arrivalError} />
      <ErrorLine error={{ message: t('joinMissing') }} />
    </EntryLayout>
  );
}

interface InvitationProps {
  invitation: PendingInvitation;
  arrivalError: DisplayableError | null;
}

function Invitation({ invitation, arrivalError }: InvitationProps) {
  const answer = useAnswer(
    useCallback(() => productApi.auth.invitationPreview(invitation), [invitation]),
  );
  const { isSettled } = useSessionOnArrival();
  const availability = useSignupAvailability();
  const me = useSessionStore((session) => session.me);
  const joining = useJoining(invitation, arrivalError);
  const [choseEmail, setChoseEmail] = useState(false);

  // The failure comes before the wait, so that an unreadable invitation is reported even while the
  // session or the sign-up options are still loading.
  if (answer && 'failure' in answer) return <UnreadableInvitation failure={answer.failure} />;
  if (!answer || !isSettled || !availability) return <EntryLoading />;

  const preview = answer.value;
  if (preview.accepted || preview.revoked || preview.expired) {
    return <SpentInvitation preview={preview} />;
  }
  if (me) return <JoinWithSession preview={preview} joining={joining} user={me.user} />;
  if (availability.googleAvailable && !choseEmail) {
    const choice = { preview, joining, invitation };
    return <MethodChoice {...choice} onEmail={() => setChoseEmail(true)} />;
  }
  return <JoinWithPassword preview={preview} joining={joining} />;
}

function UnreadableInvitation({ failure }: { failure: unknown }) {
  const { t, language } = useEntryText();
  return (
    <EntryLayout title={t('joinTitle')}>
      <ErrorLine error={describeApiError(failure, language)} />
      <SwitchLink to="/sign-in">{t('signIn')}</SwitchLink>
    </EntryLayout>
  );
}
