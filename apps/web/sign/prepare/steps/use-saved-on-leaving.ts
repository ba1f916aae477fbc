import { useEffect } from 'react';
import type { Envelope } from '#contracts/sign/sign.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import type { DraftChanges } from '#sign/prepare/draft-api.ts';
import type { StepProps } from '#sign/prepare/use-draft.ts';

/** Gives the envelope to go on with; nothing when saving failed. */
export type LeaveHandler = () => Promise<Envelope | undefined>;

export interface SavingStepProps extends StepProps {
  register(handler: LeaveHandler | null): void;
}

/** `keptAs` names what was typed, for whoever leaves by a link; `forget` drops it. */
export function useSavedOnLeaving(
  { detail, call, register }: SavingStepProps,
  changes: DraftChanges,
  { keptAs, forget }: { keptAs: string; forget(): void },
): void {
  const hasChanges = Object.keys(changes).length > 0;
  useQuestionBeforeClosing(hasChanges, keptAs);
  useEffect(() => {
    register(async () => {
      const saved = hasChanges ? await call((draft) => draft.update(changes)) : detail;
      if (saved) forget();
      return saved;
    });
    return () => register(null);
  });
}
