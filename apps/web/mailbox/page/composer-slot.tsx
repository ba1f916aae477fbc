/*
 * Shows the composer while there is a seed and nothing otherwise. The composer's code is loaded on
 * demand, inside a boundary of its own.
 */
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import type { ComposeSeed } from '#mailbox/compose/compose-seed.ts';
import type { ComposerProps } from '#mailbox/compose/composer.tsx';
import { useReturnedDrafts } from '#mailbox/compose/open-drafts.ts';

const Composer = lazyPage<'Composer', ComposerProps>(
  () => import('#mailbox/compose/composer.tsx'),
  'Composer',
);

interface ComposerSlotProps {
  seed: ComposeSeed | null;
  /** Those to send from. */
  mailboxes: Mailbox[];
  /** A closed composer comes back, since its content could not be saved. */
  onReturn(seed: ComposeSeed): void;
  onClose(): void;
  onSent(): void;
}

export function ComposerSlot({ seed, onReturn, ...composer }: ComposerSlotProps) {
  // Must stand before the early return: hooks have to run in each render, and a draft can come
  // back while no composer is open.
  useReturnedDrafts(seed !== null, onReturn);
  if (!seed) return null;
  return (
    <PageBoundary>
      <Composer seed={seed} {...composer} />
    </PageBoundary>
  );
}
