/*
 * Loads the saved sections that match a search and returns them with the last error and a way to
 * reload. Each change of an input restarts a short wait, after which one request goes out.
 */
import { useEffect, useReducer, useState } from 'react';
import type { SavedSection } from '#contracts/mail/design/saved-section-calls.ts';
import { type DisplayableError, describeApiError } from '#core/errors/errors.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { savedSectionsApi } from '#mail/editor/editor-api.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';

const WAIT_MS = 250;

/** `savedVersion` grows whenever a section was saved elsewhere on the page. */
export function useSavedSections(search: string, savedVersion: number) {
  const { organizationId } = useWorkspace();
  const { language } = useEditorText();
  // Counting up changes a dependency of the effect, which is how `reload` asks again with the same
  // search.
  const [revision, reload] = useReducer((count: number) => count + 1, 0);
  // `null` means that no answer has come yet, while an empty array means that nothing was found.
  const [items, setItems] = useState<SavedSection[] | null>(null);
  const [error, setError] = useState<DisplayableError | null>(null);

  useEffect(() => {
    let isWanted = true;
    const wait = setTimeout(async () => {
      try {
        const found = await savedSectionsApi(organizationId).list({ q: search });
        if (!isWanted) return;
        setItems(found.items);
        setError(null);
      } catch (failure) {
        // What was listed stays: it can still be inserted.
        if (isWanted) setError(describeApiError(failure, language));
      }
    }, WAIT_MS);
    return () => {
      // Clearing the timer stops a request that has not begun. One already under way cannot be
      // stopped by that, so the flag keeps its late answer from replacing newer results.
      isWanted = false;
      clearTimeout(wait);
    };
  }, [organizationId, search, savedVersion, revision, language]);

  return { items, error, reload };
}
