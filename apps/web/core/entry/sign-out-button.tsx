import { useNavigate } from 'react-router';
import { logger } from '#core/kit/logger.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { useSessionStore } from '#core/session/session-store.ts';
import { useEntryText } from './entry-texts.ts';

export function SignOutButton({ size }: { size?: 'lg' }) {
  const { t } = useEntryText();
  const navigate = useNavigate();

  async function signOut() {
    try {
      await useSessionStore.getState().signOut();
    } catch (failure) {
      // The sign-in page tells the person, and lets them try again.
      logger.warn('Signing out failed', failure);
    }
    navigate('/sign-in');
  }

  return (
    <Button variant="tertiary" size={size} onClick={signOut}>
      {t('signOut')}
    </Button>
  );
}
