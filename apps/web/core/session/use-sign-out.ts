import { useNavigate } from 'react-router';
import { logger } from '#core/kit/logger.ts';
import { useSessionStore } from './session-store.ts';

export function useSignOut(): () => Promise<void> {
  const navigate = useNavigate();
  return async () => {
    try {
      await useSessionStore.getState().signOut();
    } catch (failure) {
      // The sign-in page tells the person, and lets them try again.
      logger.warn('The session was not ended', failure);
    }
    navigate('/sign-in', { replace: true });
  };
}
