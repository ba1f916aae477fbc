/*
 * Tells in a single notice why the page is no longer refreshed, and takes it away when the cause
 * has passed. The reason lies in the shared interruption store. `InterruptionNotice` feeds ends of
 * session into it from the HTTP client and picks the notice to show, while `useEndOfInterruption`
 * clears it after an answered request or a sign-in. A withdrawn right also ends with a change of
 * address.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { useLocation } from 'react-router';
import { useInterval } from '#core/async/use-interval.ts';
import { useNoticeFocus } from '#core/kit/layers/use-notice-focus.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { productApi } from '#core/service/product-api.ts';
import {
  endInterruption,
  isSessionEnd,
  tellFrame,
  useInterruption,
} from '#core/session/interruption.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { lazyPage } from './lazy-page.tsx';
import { PageBoundary } from './page-boundary.tsx';
import './interruption-notice.css';

const TEXTS = defineTexts({
  offline: [
    'Velkari cannot be reached. What you see and typed stays here.',
    'يتعذّر الوصول إلى فيلكاري. ما يظهر هنا وما كتبته باقٍ كما هو.',
  ],
  sessionEnded: [
    'Your session has ended. What you typed stays here.',
    'انتهت جلستك. ما كتبته باقٍ هنا كما هو.',
  ],
  withdrawn: [
    'You no longer have access to all of this page. It stays as it was until you leave it.',
    'لم تعد لديك صلاحية الوصول إلى كل ما في هذه الصفحة. ستبقى كما كانت حتى مغادرتها.',
  ],
  signIn: ['Sign in', 'تسجيل الدخول'],
  understood: ['OK', 'حسنًا'],
});

const LOOK_EVERY_MS = 5000;

/**
 * Made once, outside any render: each call of `lazyPage` gives a new component type, which would
 * mount the dialog anew and lose the password being typed.
 */
const SignInAgainDialog = lazyPage<'SignInAgainDialog', { onClose(): void }>(
  () => import('#core/entry/sign-in/sign-in-again-dialog.tsx'),
  'SignInAgainDialog',
);

/** Why the page around it is no longer refreshed: once, in place of a message in each of its parts. */
export function InterruptionNotice() {
  const t = useTexts(TEXTS);
  const shown = useInterruption((interruption) => interruption.shown);
  useEffect(() => {
    useInterruption.setState({ hasFrame: true });
    // The hook has a single slot, so only one notice may be mounted at a time. It passes on ends
    // of session, whichever request met them, and no other failure.
    productApi.http.onFailure = (failure) => {
      if (isSessionEnd(failure)) tellFrame(failure);
    };
    return () => {
      productApi.http.onFailure = null;
      // Clearing the reason too keeps an old one from greeting the next frame.
      useInterruption.setState({ hasFrame: false, shown: null });
    };
  }, []);
  useEndOfInterruption();

  if (shown === 'offline') return <Notice text={t('offline')} />;
  if (shown === 'sessionEnded') return <SessionEnded />;
  // Whatever reason is left counts as withdrawn; without one, nothing is rendered.
  return shown && <Withdrawn />;
}

function useEndOfInterruption(): void {
  const isOffline = useInterruption(({ shown }) => shown === 'offline');
  // A failed look is swallowed, and the notice stays until a later one is answered.
  const look = () => void productApi.me.get().then(endInterruption, () => {});
  useInterval(look, isOffline ? LOOK_EVERY_MS : null);

  // Signed in again, here or in another tab.
  const me = useSessionStore((session) => session.me);
  // Losing `me` ends nothing, as the notice has to outlast a session that is gone.
  useEffect(() => {
    if (me) endInterruption();
  }, [me]);
}

function SessionEnded() {
  const t = useTexts(TEXTS);
  const [isSigningIn, setIsSigningIn] = useState(false);
  // The dialog has a boundary of its own, so a failed download of its code leaves the notice and
  // the page standing.
  return (
    <>
      <Notice text={t('sessionEnded')}>
        <PrimaryButton size="sm" onClick={() => setIsSigningIn(true)}>
          {t('signIn')}
        </PrimaryButton>
      </Notice>
      {isSigningIn && (
        <PageBoundary>
          <SignInAgainDialog onClose={() => setIsSigningIn(false)} />
        </PageBoundary>
      )}
    </>
  );
}

function Withdrawn() {
  const t = useTexts(TEXTS);
  const { pathname } = useLocation();
  const [seenAt, setSeenAt] = useState<string>();
  // Keeps the address of the first render. With the notice opened at "/files", OK only hides it
  // there, through `seenAt`, and the interruption goes on; moving to "/people" ends it.
  const [openedAt] = useState(pathname);
  useEffect(() => {
    if (pathname !== openedAt) endInterruption();
  }, [pathname, openedAt]);
  if (seenAt === pathname) return null;
  return (
    <Notice text={t('withdrawn')}>
      <SecondaryButton size="sm" onClick={() => setSeenAt(pathname)}>
        {t('understood')}
      </SecondaryButton>
    </Notice>
  );
}

/** Over dialogs too, in which most is typed. */
function Notice({ text, children }: { text: string; children?: ReactNode }) {
  const notice = useRef<HTMLDivElement>(null);
  useNoticeFocus(notice);
  // In the body, no ancestor can clip it or hold it beneath a dialog. The negative `tabIndex` lets
  // a script focus it.
  return createPortal(
    <div ref={notice} tabIndex={-1} className="vk-app app-interruption" role="status">
      <p>{text}</p>
      {children}
    </div>,
    document.body,
  );
}
