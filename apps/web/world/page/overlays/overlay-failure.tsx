/*
 * Draws what takes the place of an overlay that failed: a dialog for a modal, a small notice for a
 * part of the display. Mounted notices enter themselves in one shared set, and a press on one of
 * them runs the same action on each entry.
 */
import { X } from 'lucide-react';
import { useEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayDialog } from '#core/kit/overlay/dialog.tsx';
import type { Failed } from '#core/routes/failure-boundary.tsx';
import { FAILURE_TEXTS } from '#core/routes/failure-texts.ts';
import { openNewVersion } from '#core/routes/new-version.ts';
import { reasonOf, WaysOn } from '#core/routes/page-boundary.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import './overlay-failure.css';

/** In place of a dialog or sheet that somebody asked for. */
export function FailedModal({ failure, retry, onClose }: Failed & { onClose(): void }) {
  const t = useTexts(FAILURE_TEXTS);
  return (
    <OverlayDialog
      size="sm"
      title={t('title')}
      closeLabel={t('close')}
      onClose={onClose}
      footer={<WaysOn failure={failure} retry={retry} />}
    >
      <p>{t(reasonOf(failure))}</p>
    </OverlayDialog>
  );
}

/** A lost connection fails several parts at once: one notice shows, and answers for them all. */
const failedParts = new Set<{ retry(): void; dismiss(): void }>();

/** For a part of the heads-up display, which nobody should be stopped for. */
export function FailedPart({ failure, retry }: Failed) {
  const t = useTexts(FAILURE_TEXTS);
  const [isDismissed, setIsDismissed] = useState(false);

  // Runs again when `retry` changes, so the set holds the current function. The cleanup takes out
  // the same object and listener, or an unmounted part would still be called.
  useEffect(() => {
    const part = { retry, dismiss: () => setIsDismissed(true) };
    failedParts.add(part);
    // The browser fires this when the connection returns, so the part tries again without a press.
    window.addEventListener('online', retry);
    return () => {
      failedParts.delete(part);
      window.removeEventListener('online', retry);
    };
  }, [retry]);

  function tellAll(action: 'retry' | 'dismiss') {
    for (const part of failedParts) part[action]();
  }

  // A dismissed part draws nothing but stays mounted and registered, so it still retries once the
  // browser is online.
  if (isDismissed) return null;
  // This reason swaps both text and button: it opens the new version instead of retrying.
  const isReplaced = reasonOf(failure) === 'replaced';
  return createPortal(
    <div className="vk-app vk-glass velkari-failed-part" role="alert">
      {t(isReplaced ? 'replaced' : 'partMissing')}
      <SecondaryButton size="sm" onClick={isReplaced ? openNewVersion : () => tellAll('retry')}>
        {t(isReplaced ? 'openNewVersion' : 'retry')}
      </SecondaryButton>
      <IconButton size="sm" label={t('close')} icon={<X />} onClick={() => tellAll('dismiss')} />
    </div>,
    document.body,
  );
}
