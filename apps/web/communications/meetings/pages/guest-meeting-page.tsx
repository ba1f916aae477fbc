import { useEffect, useRef, useState } from 'react';
import { guestMeetingApi } from '#communications/meetings/meeting-api.ts';
import { leaveMeeting } from '#communications/meetings/session/meeting-session.ts';
import { usePageTitle } from '#core/browser/use-page-title.ts';
import { Calls } from '#core/calls/calls-host.tsx';
import { useDocumentDirection } from '#core/entry/document-direction.ts';
import { LanguageToggle } from '#core/entry/entry-layout.tsx';
import { ThemeController } from '#core/preferences/office-theme.tsx';
import { setGuestToken } from '#core/service/communications-requests.ts';
import { useText } from '#core/texts/dictionary.ts';
import './meeting-pages.css';

const invitedWith = () => new URLSearchParams(location.hash.slice(1)).get('invite') ?? '';

/** The invitation's token leaves the address at once, and is stored nowhere. */
export function GuestMeetingPage() {
  const [token, setToken] = useState(invitedWith);
  const { t } = useText();
  const page = useRef<HTMLElement>(null);
  useDocumentDirection();
  usePageTitle(page);

  useEffect(() => {
    setGuestToken(token);
    history.replaceState(history.state, '', location.pathname);
    // After a reload the link is opened again in the same tab, which changes only the fragment.
    const takeAnother = () => {
      setToken(invitedWith());
      history.replaceState(history.state, '', location.pathname);
    };
    window.addEventListener('hashchange', takeAnother);
    return () => {
      window.removeEventListener('hashchange', takeAnother);
      // While the token can still say so.
      void leaveMeeting(guestMeetingApi);
      setGuestToken('');
    };
  }, [token]);

  return (
    <main ref={page} className="vk-app guest-meeting-page">
      <ThemeController />
      <LanguageToggle />
      <h1 className="vk-visually-hidden">{t('meetingsAndCalls')}</h1>
      <Calls key={token} surface="guest" />
    </main>
  );
}
