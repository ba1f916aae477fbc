/*
 * Shows an error line and a retry button while the session store says that signing out failed, and
 * nothing otherwise. The button runs the store's own `signOut` through `useAction`, whose `busy`
 * disables it in the meantime.
 */
import { useAction } from '#core/async/use-action.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useSessionStore } from '#core/session/session-store.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

const TEXTS = defineTexts({
  stillSignedIn: [
    'Signing out did not finish. You may still be signed in on this device.',
    'لم يكتمل تسجيل الخروج، وقد يكون حسابك ما زال مفتوحًا على هذا الجهاز.',
  ],
  signOutAgain: ['Sign out again', 'أعد تسجيل الخروج'],
});

/** The sign-in page alone would let a person walk away from a session that is still open. */
export function FailedSignOutNotice() {
  const t = useTexts(TEXTS);
  const { signOutFailed, signOut } = useSessionStore();
  const { run, busy } = useAction();
  // Hooks must run in the same order on every render, so this early return has to stay below them.
  if (!signOutFailed) return null;
  return (
    <div className="app-entry-methods">
      <ErrorLine error={{ message: t('stillSignedIn') }} />
      <SecondaryButton block disabled={busy} onClick={() => run(signOut)}>
        {t('signOutAgain')}
      </SecondaryButton>
    </div>
  );
}
