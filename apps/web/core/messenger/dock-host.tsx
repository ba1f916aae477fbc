import { type ReactNode, Suspense, useState } from 'react';
import { FailureBoundary } from '#core/routes/failure-boundary.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { useOptionalWorkspace } from '#core/session/workspace.tsx';
import { createDockStore, DockStoreContext, type MessengerDockInputs } from './dock-context.ts';
import { DockExpected } from './dock-expected.tsx';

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
        <InBackground>
          <MessengerDockProvider key={`${inputs.org} ${inputs.userId}`} {...inputs} />
        </InBackground>
      )}
    </DockStoreContext>
  );
}

/** Shows nothing while its code loads or has failed, and tries again in the next area. */
export function InBackground({ children }: { children: ReactNode }) {
  return (
    <FailureBoundary subject={useOptionalWorkspace()?.area ?? ''} fallback={() => null}>
      <Suspense>{children}</Suspense>
    </FailureBoundary>
  );
}
