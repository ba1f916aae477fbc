/*
 * Frames the signing ceremony and picks what fills the page: an end message, the current step, a
 * loading line or a start error with a retry. Session, end and errors come from useCeremony; added
 * here are the language, the way back and the button in the header. With onClose the ceremony lies
 * over the office, otherwise it is a page of its own.
 */
import { ArrowLeft, RotateCw } from 'lucide-react';
import { useEffect, useState } from 'react';
import { tabStorage } from '#core/browser/web-storage.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { languageInAddress } from '#core/preferences/preferences.ts';
import { SIGN_RETURN_KEY } from '#sign/member-session.ts';
import { PublicPageFrame } from '#sign/public/public-page-frame.tsx';
import { PublicCard, Result } from '#sign/public/public-parts.tsx';
import { useAdoptedLanguage } from '#sign/public/use-adopted-language.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { CeremonyStepView } from './ceremony-step-view.tsx';
import { type EndMessage, findLinkToken, useCeremony } from './use-ceremony.ts';

export interface SignCeremonyProps {
  /** Given where the ceremony lies over the office. */
  onClose?(): void;
}

export function SignCeremony({ onClose }: SignCeremonyProps) {
  // A new key remounts Ceremony, so the component state of the former link is dropped and
  // useCeremony starts afresh.
  return <Ceremony key={useLinksOpened()} onClose={onClose} />;
}

/** A second link in the same tab changes only the fragment, so the page is not loaded again. */
function useLinksOpened(): number {
  const [count, setCount] = useState(0);
  useEffect(() => {
    // A change to a fragment without a link token does not count, so the running ceremony stays.
    const note = () => findLinkToken() && setCount((before) => before + 1);
    addEventListener('hashchange', note);
    return () => removeEventListener('hashchange', note);
  }, []);
  return count;
}

function Ceremony({ onClose }: SignCeremonyProps) {
  const { s } = useSignText();
  const { held, ended, start, startError, signOut, ...runner } = useCeremony();
  const returnPath = tabStorage.getItem(SIGN_RETURN_KEY);
  // Colleagues keep their own language; who signs on a host's device is no colleague.
  const isColleague = (onClose || returnPath) && !held?.state.identity.inPerson;
  // A link that leads nowhere any more says so in the language of its mail.
  const [asked] = useState(languageInAddress);
  // For anyone but a colleague, the language in the address wins over the recipient's locale,
  // which is known only once a session is held.
  useAdoptedLanguage(isColleague ? undefined : (asked ?? held?.state.recipient.locale));
  // onClose comes first, then a full page load of the stored path. With neither, this is undefined
  // and EndCard shows no button.
  const onBack = onClose ?? (returnPath ? () => location.assign(returnPath) : undefined);

  // Over the office the header offers the way back in place of signing out. On a page of its own,
  // signing out appears only while a session is held.
  const action = onClose ? (
    <Button icon={<ArrowLeft className="vk-mirror" />} onClick={() => onClose()}>
      {s('back')}
    </Button>
  ) : (
    held && <Button onClick={signOut}>{s('c_signOut')}</Button>
  );

  function content() {
    // The order matters: an end message wins over a session still held, and a held session over a
    // start error.
    if (ended) return <EndCard message={ended} onBack={onBack} />;
    if (held) return <CeremonyStepView {...held} {...runner} onBack={onBack} />;
    if (!startError) return <p role="status">{s('c_loading')}</p>;
    return (
      <PublicCard>
        <Result level="h1" heading={startError.message}>
          <SecondaryButton icon={<RotateCw />} onClick={start}>
            {s('c_retry')}
          </SecondaryButton>
        </Result>
      </PublicCard>
    );
  }

  const footer = `${s('c_secure')} · ${s('c_poweredBy')}`;
  return (
    <PublicPageFrame
      brand={held?.state.envelope.brand}
      step={held?.state.step}
      action={action}
      footer={footer}
    >
      {content()}
    </PublicPageFrame>
  );
}

/**
 * Only 'c_delegatedTitle' counts as a good end and has its own lead; other messages get the
 * 'c_poweredBy' line.
 */
function EndCard({ message, onBack }: { message: EndMessage; onBack?: (() => void) | undefined }) {
  const { s } = useSignText();
  const isHandedOn = message === 'c_delegatedTitle';
  return (
    <PublicCard>
      <Result isGood={isHandedOn} level="h1" heading={s(message)}>
        <p>{s(isHandedOn ? 'c_delegatedLead' : 'c_poweredBy')}</p>
        {onBack && <SecondaryButton onClick={() => onBack()}>{s('back')}</SecondaryButton>}
      </Result>
    </PublicCard>
  );
}
