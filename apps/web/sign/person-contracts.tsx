import { Suspense } from 'react';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useHasModule } from '#core/session/workspace.tsx';
import { useSignPermissions } from './sign-api.ts';

const PersonContractsCard = lazyPage(
  () => import('./contracts/person-contracts-card.tsx'),
  'PersonContractsCard',
);

export function PersonContracts(person: { userId: string; name: string }) {
  const hasModule = useHasModule('module.sign');
  const { read } = useSignPermissions();
  if (!hasModule || !read) return null;
  return (
    <PageBoundary>
      <Suspense>
        <PersonContractsCard {...person} />
      </Suspense>
    </PageBoundary>
  );
}
