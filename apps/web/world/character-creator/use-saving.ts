/*
 * Tracks whether the look differs from the last saved one and decides from that whether closing
 * must ask first. A save moves the baseline to the saved look, which makes the look count as
 * unchanged again.
 */
import { useState } from 'react';
import type { Language } from '#contracts/language.ts';
import type { AvatarAppearance } from '#contracts/office/appearance.ts';
import { useAction } from '#core/async/use-action.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import type { CreatorSource } from './creator-source.ts';

export type DescribeFailure = (failure: unknown, language: Language) => DisplayableError;
export type Saving = ReturnType<typeof useSaving>;

/** Saving the look, and the question before leaving it unsaved. */
export function useSaving(
  source: CreatorSource,
  look: AvatarAppearance,
  describe?: DescribeFailure,
) {
  const [baseline, setBaseline] = useState(source.initial);
  const [isLeaving, setLeaving] = useState(false);
  const { run, busy, error } = useAction({ describe });
  // Compares the serialised text: an undefined property equals a missing one, but null or another
  // order of keys counts as a change.
  const isDirty = JSON.stringify(look) !== JSON.stringify(baseline);
  const discard = () => source.close?.();

  return {
    isDirty,
    isLeaving,
    isSaving: busy,
    error: error?.message,
    discard,
    keepEditing: () => setLeaving(false),
    requestClose: () => (isDirty && !busy ? setLeaving(true) : discard()),
    async save() {
      // The baseline becomes the look as it was when save was called, so an edit made while the
      // request ran still counts as unsaved.
      await run(() => source.save(look), { onDone: () => setBaseline(look) });
      setLeaving(false);
    },
  };
}
