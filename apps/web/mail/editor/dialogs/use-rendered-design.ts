/*
 * Fetches a preview of a mail design once 600 ms have passed without a change, and returns the
 * last picture together with the last error. The wait starts over when the change counter,
 * contact, image switch, language or workspace changes. The design itself is no dependency: it is
 * read when the timer fires, so an edit has to raise the counter to be drawn.
 */
import { useEffect, useState } from 'react';
import type { DesignInput, PreviewResult } from '#contracts/mail/design/design-preview.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { type DisplayableError, describeApiError } from '#core/errors/errors.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { previewDesign } from '#mail/kit/preview/design-preview.ts';

const PAUSE_MS = 600;

interface Wishes {
  contactId: string;
  withoutImages: boolean;
}

/** Draws the design once it rests after a change. A failure leaves the last good picture. */
export function useRenderedDesign(
  design: DesignInput,
  changes: number,
  { contactId, withoutImages }: Wishes,
) {
  const { organizationId } = useWorkspace();
  const language = useLanguage();
  const [result, setResult] = useState<PreviewResult | null>(null);
  const [error, setError] = useState<DisplayableError | null>(null);
  const present = useSteadyCallback(() => design);

  useEffect(() => {
    const run = new AbortController();
    const unlessOver = <Answer>(show: (answer: Answer) => void) => {
      return (answer: Answer) => run.signal.aborted || show(answer);
    };
    const timer = setTimeout(() => {
      // An empty contactId adds no key at all, instead of an empty one.
      const options = { withoutImages, ...(contactId && { contactId }) };
      previewDesign(organizationId, present(), options).then(
        unlessOver((drawn) => {
          setResult(drawn);
          setError(null);
        }),
        unlessOver((failure) => setError(describeApiError(failure, language))),
      );
    }, PAUSE_MS);
    // Runs before the next wait and on unmount. Clearing the timer stops a request not yet sent,
    // while the abort only makes unlessOver drop a late answer, which would otherwise replace a
    // newer picture.
    return () => {
      clearTimeout(timer);
      run.abort();
    };
  }, [organizationId, language, changes, contactId, withoutImages, present]);

  return { result, error };
}
