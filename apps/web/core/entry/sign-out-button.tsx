/*
 * Hands the function from `useSignOut` to a button; it shows neither progress nor an error of its
 * own.
 */
import { Button } from '#core/kit/overlay/buttons.tsx';
import { useSignOut } from '#core/session/use-sign-out.ts';
import { useEntryText } from './entry-texts.ts';

export function SignOutButton({ size }: { size?: 'lg' }) {
  const { t } = useEntryText();
  return (
    <Button variant="tertiary" size={size} onClick={useSignOut()}>
      {t('signOut')}
    </Button>
  );
}
