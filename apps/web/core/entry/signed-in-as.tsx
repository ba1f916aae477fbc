/*
 * Tells people which account is signed in; each `bdi` keeps a name or address from reordering the
 * text around it.
 */
import type { AccountUser } from '#contracts/accounts/session.ts';
import { useEntryText } from './entry-texts.ts';

export function SignedInAs({ user }: { user: AccountUser }) {
  const { t } = useEntryText();
  return (
    <p className="app-note">
      {t('signedInAs')} <bdi>{user.name}</bdi> (<bdi dir="ltr">{user.email}</bdi>)
    </p>
  );
}
