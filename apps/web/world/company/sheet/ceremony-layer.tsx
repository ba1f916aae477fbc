/*
 * Hands the member session a function that opens the signing ceremony, and draws the ceremony in a
 * modal layer once that function is called. Closing hides the layer first and then reports to the
 * parent through `onClosed`. The ceremony's own code is loaded lazily, so a loading state stands
 * in until it arrives.
 */
import { useEffect, useState } from 'react';
import { ModalLayer } from '#core/kit/layers/modal-layer.tsx';
import { OverlayLoading } from '#core/kit/overlay/states.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { registerCeremonyOpener } from '#sign/member-session.ts';

const SignCeremony = lazyPage<'SignCeremony', { onClose(): void }>(
  () => import('#sign/ceremony/sign-ceremony.tsx'),
  'SignCeremony',
);

/** While the sheet is there, a member signs over the office instead of leaving it. */
export function CeremonyLayer({ onClosed }: { onClosed(): void }) {
  const { t } = useText();
  const [isOpen, setOpen] = useState(false);
  useEffect(() => {
    registerCeremonyOpener(() => setOpen(true));
    // Withdraws the opener on unmount, so that it does not outlive the component whose state it
    // sets.
    return () => registerCeremonyOpener(null);
  }, []);
  if (!isOpen) return null;

  function close() {
    setOpen(false);
    onClosed();
  }

  // What is filled in is saved field by field.
  return (
    <ModalLayer
      showsRecord
      backdropClassName="velkari-sign-layer"
      aria-label="Velkari Sign"
      onClose={close}
    >
      <PageBoundary loading={<OverlayLoading label={t('loading')} />}>
        <SignCeremony onClose={close} />
      </PageBoundary>
    </ModalLayer>
  );
}
