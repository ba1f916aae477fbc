/*
 * Loads the messenger's code beside the page and tells the page, through a store handed down by
 * context, how that is going. `InBackground` chooses what stands in for the provider: `Coming`
 * while the code loads, `Missing` once it has failed. Neither draws anything; each writes its
 * state to the store when mounted and takes it back when unmounted.
 */
import { type ReactNode, use, useLayoutEffect, useState } from 'react';
import { type Failed, FailureBoundary } from '#core/routes/failure-boundary.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { CodeLoading } from '#core/routes/page-boundary.tsx';
import { useOptionalWorkspace } from '#core/session/workspace.tsx';
import { createDockStore, DockStoreContext, type MessengerDockInputs } from './dock-context.ts';
import { DockExpected } from './dock-expected.tsx';

/**
 * The import sits inside a function, so loading this module does not by itself fetch the
 * provider's code.
 */
const MessengerDockProvider = lazyPage<'MessengerDockProvider', MessengerDockInputs>(
  () => import('#communications/messenger/dock/dock-provider.tsx'),
  'MessengerDockProvider',
);

interface MessengerDockHostProps extends MessengerDockInputs {
  enabled: boolean;
  children: ReactNode;
}

/** The provider stands beside the children, so that they neither wait for it nor fail with it. */
export function MessengerDockHost({ enabled, children, ...inputs }: MessengerDockHostProps) {
  const [store] = useState(createDockStore);
  return (
    <DockStoreContext value={store}>
      <DockExpected enabled={enabled} />
      {children}
      {enabled && (
        <InBackground loading={<Coming />} fallback={(failed) => <Missing {...failed} />}>
          <MessengerDockProvider key={`${inputs.org} ${inputs.userId}`} {...inputs} />
        </InBackground>
      )}
    </DockStoreContext>
  );
}

function Coming() {
  const store = use(DockStoreContext);
  useLayoutEffect(() => {
    store.setState({ isComing: true });
    return () => store.setState({ isComing: false });
  }, [store]);
  return null;
}

function Missing(failed: Failed) {
  const store = use(DockStoreContext);
  // Depends on `failed.failure` because the props object is new on each render, and depending on
  // that would clear and rewrite the store every time.
  useLayoutEffect(() => {
    store.setState({ failed });
    return () => store.setState({ failed: null });
  }, [store, failed.failure]);
  return null;
}

interface InBackgroundProps {
  loading?: ReactNode;
  fallback?(failed: Failed): ReactNode;
  children: ReactNode;
}

/** Shows nothing while its code loads or has failed, and tries again in the next area. */
export function InBackground({ loading, fallback = () => null, children }: InBackgroundProps) {
  return (
    <FailureBoundary subject={useOptionalWorkspace()?.area ?? ''} fallback={fallback}>
      <CodeLoading value={loading}>{children}</CodeLoading>
    </FailureBoundary>
  );
}
