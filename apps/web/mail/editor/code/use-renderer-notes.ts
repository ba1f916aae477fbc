/*
 * Asks the preview service about the code and returns its warnings and what it removed. The
 * store's `meta` is debounced first, so that not every letter typed sends a request.
 */
import type { PreviewResult } from '#contracts/mail/design/design-preview.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { previewDesign } from '#mail/kit/preview/design-preview.ts';

const QUIET_MS = 800;

type Notes = Pick<PreviewResult, 'warnings' | 'removed'>;

/** What the service says of the code, some time after it was last changed. */
export function useRendererNotes(): Notes {
  const { organizationId } = useWorkspace();
  const meta = useDebouncedValue(
    mailBuilderStore((state) => state.meta),
    QUIET_MS,
  );
  // Taken apart so that the request depends on these values alone: a changed name in `meta` does
  // not ask again.
  const { html, subject, preheader, direction } = meta;
  const { data } = useResource(
    () => previewDesign(organizationId, { mode: 'code', html, subject, preheader, direction }),
    [organizationId, html, subject, preheader, direction],
  );
  // Both lists are empty while there is no answer, and entries with a count of 0 are left out.
  return {
    warnings: data?.warnings ?? [],
    removed: data?.removed.filter(({ count }) => count > 0) ?? [],
  };
}
