/*
 * Fills the place of the mailboxes where there are none: whoever may add a personal one is invited
 * to, and others read that nothing is shared.
 */
import { Mail } from 'lucide-react';
import type { ReactNode } from 'react';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { useMailboxAbilities } from './use-mailbox-abilities.ts';

/** `add` leads on whoever may connect an account of their own. */
export function NoAccounts({ add }: { add?: ReactNode }) {
  const { e } = useMailboxText();
  const { addPersonal } = useMailboxAbilities();
  // Here `add` is dropped, even if the caller passed it.
  if (!addPersonal) {
    return <EmptyState icon={<Mail />} title={e('nothingShared')} lead={e('nothingSharedLead')} />;
  }
  return (
    <EmptyState
      icon={<Mail />}
      title={e('noAccountsTitle')}
      lead={e('noAccountsLead')}
      action={add}
    />
  );
}
