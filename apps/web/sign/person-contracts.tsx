/*
 * Shows a person's contracts, in a card whose code is imported on demand, to users who have the
 * module and may read.
 */
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useHasModule } from '#core/session/workspace.tsx';
import { useSignPermissions } from './sign-api.ts';

interface Person {
  userId: string;
  name: string;
}

const PersonContractsCard = lazyPage<'PersonContractsCard', Person>(
  () => import('./contracts/person-contracts-card.tsx'),
  'PersonContractsCard',
);

export function PersonContracts(person: Person) {
  const hasModule = useHasModule('module.sign');
  const { read } = useSignPermissions();
  // Stands after both hooks, because React needs them called in the same order on every render.
  if (!hasModule || !read) return null;
  return (
    <PageBoundary>
      <PersonContractsCard {...person} />
    </PageBoundary>
  );
}
