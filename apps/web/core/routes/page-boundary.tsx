import { RotateCw } from 'lucide-react';
import { createContext, type ReactNode, useEffect, useEffectEvent } from 'react';
import { useLocation } from 'react-router';
import { useDocumentDirection } from '#core/entry/document-direction.ts';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayErrorState } from '#core/kit/overlay/states.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import { type Failed, FailureBoundary } from './failure-boundary.tsx';
import { FAILURE_TEXTS } from './failure-texts.ts';
import { CodeNotLoaded } from './fetch-code.ts';
import { openNewVersion } from './new-version.ts';
import './page-boundary.css';

/** Stands for a `lazyPage` while its code arrives. */
export const CodeLoading = createContext<ReactNode>(null);

interface PageBoundaryProps {
  /** Stands here while code arrives. */
  loading?: ReactNode;
  children: ReactNode;
}

/** A failure inside takes only this place, until it is tried again or the address changes. */
export function PageBoundary({ loading, children }: PageBoundaryProps) {
  return (
    <FailureBoundary subject={useLocation().key} fallback={(failed) => <PageFailure {...failed} />}>
      <CodeLoading value={loading}>{children}</CodeLoading>
    </FailureBoundary>
  );
}

/** Code that did not come is fetched again as soon as the network is back. */
export function PageFailure(failed: Failed) {
  const t = useTexts(FAILURE_TEXTS);
  useDocumentDirection();
  const reason = reasonOf(failed.failure);
  const isNotLoaded = reason === 'notLoaded';
  const retry = useEffectEvent(failed.retry);
  useEffect(() => {
    if (!isNotLoaded) return;
    const tryAgain = () => retry();
    window.addEventListener('online', tryAgain);
    return () => window.removeEventListener('online', tryAgain);
  }, [isNotLoaded]);
  return (
    <div className="vk-app app-page-failure">
      <OverlayErrorState title={t('title')} lead={t(reason)} action={<WaysOn {...failed} />} />
    </div>
  );
}

/** As the key of its text. */
export function reasonOf(failure: unknown): 'replaced' | 'notLoaded' | 'broken' {
  return failure instanceof CodeNotLoaded ? failure.reason : 'broken';
}

export function WaysOn({ failure, retry }: Failed) {
  const t = useTexts(FAILURE_TEXTS);
  if (reasonOf(failure) === 'replaced') {
    return (
      <PrimaryButton onClick={openNewVersion} data-autofocus>
        {t('openNewVersion')}
      </PrimaryButton>
    );
  }
  return (
    <div className="app-ways-on">
      <SecondaryButton icon={<RotateCw />} onClick={retry} data-autofocus>
        {t('retry')}
      </SecondaryButton>
      <Button onClick={() => location.reload()}>{t('reload')}</Button>
    </div>
  );
}
