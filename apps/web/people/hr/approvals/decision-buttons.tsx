/*
 * Draws the approve and reject buttons as a pair and leaves the decision to the caller's handlers.
 */
import { Check, X } from 'lucide-react';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useHrText } from '#people/hr/hr-texts.ts';

interface DecisionButtonsProps {
  /**
   * Disables both buttons, so a second decision cannot be clicked while one is under way.
   */
  busy: boolean;
  onApprove(): void;
  onReject(): void;
}

export function DecisionButtons({ busy, onApprove, onReject }: DecisionButtonsProps) {
  const { h } = useHrText();
  return (
    <>
      <PrimaryButton size="sm" icon={<Check />} disabled={busy} onClick={onApprove}>
        {h('approve')}
      </PrimaryButton>
      <SecondaryButton size="sm" icon={<X />} disabled={busy} onClick={onReject}>
        {h('reject')}
      </SecondaryButton>
    </>
  );
}
