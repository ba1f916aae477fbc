import { useEffect, useState } from 'react';
import type { PreviewResult } from '#contracts/mail/design/design-preview.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { logger } from '#core/kit/logger.ts';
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
  const [notes, setNotes] = useState<Notes>({ warnings: [], removed: [] });
  const { html, subject, preheader, direction } = meta;

  useEffect(() => {
    let isWanted = true;
    previewDesign(organizationId, { mode: 'code', html, subject, preheader, direction }).then(
      ({ warnings, removed }) => {
        const found = removed.filter(({ count }) => count > 0);
        if (isWanted) setNotes({ warnings, removed: found });
      },
      (failure) => {
        logger.debug('The code was not checked', failure);
        if (isWanted) setNotes({ warnings: [], removed: [] });
      },
    );
    return () => {
      isWanted = false;
    };
  }, [organizationId, html, subject, preheader, direction]);
  return notes;
}
