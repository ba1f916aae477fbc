import { useEffect } from 'react';
import type { Envelope } from '#contracts/sign/sign.ts';
import type { DraftChanges } from '#sign/prepare/draft-api.ts';
import type { StepProps } from '#sign/prepare/use-draft.ts';

/** Gives the envelope to go on with; nothing when saving failed. */
export type LeaveHandler = () => Promise<Envelope | undefined>;

export interface SavingStepProps extends StepProps {
  register(handler: LeaveHandler | null): void;
}

export function useSavedOnLeaving(
  { detail, call, register }: SavingStepProps,
  changes: DraftChanges,
): void {
  useEffect(() => {
    const hasChanges = Object.keys(changes).length > 0;
    register(async () => (hasChanges ? call((draft) => draft.update(changes)) : detail));
    return () => register(null);
  });
}
