/*
 * Shows a legal note until the reader dismisses it, then renders nothing. The dismissal is kept in
 * device storage, which is read once when the component mounts.
 */
import { Scale } from 'lucide-react';
import { type MouseEvent, useState } from 'react';
import { focusHeading } from '#core/browser/use-heading-focus.ts';
import { deviceStorage } from '#core/browser/web-storage.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';

const DISMISSED_KEY = 'velkari.sign.legalNoticeDismissed';

export function LegalNotice() {
  const { s } = useSignText();
  const [isDismissed, setDismissed] = useState(() => deviceStorage.getItem(DISMISSED_KEY) === '1');
  if (isDismissed) return null;

  function dismiss({ currentTarget }: MouseEvent) {
    // The pressed button disappears together with the note, so keyboard focus is first handed to
    // the surrounding dialog or main region instead of being lost.
    focusHeading(currentTarget.closest('[aria-modal="true"], main'));
    setDismissed(true);
    deviceStorage.setItem(DISMISSED_KEY, '1');
  }

  return (
    <div role="note">
      <Callout>
        <Scale />
        <div className="sign-notice">
          <b>{s('legal_title')}</b>
          <p>{s('legal_body')}</p>
          <SecondaryButton size="sm" onClick={dismiss}>
            {s('legal_dismiss')}
          </SecondaryButton>
        </div>
      </Callout>
    </div>
  );
}
