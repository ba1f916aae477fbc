import { Check } from 'lucide-react';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import type { Decision } from '#contracts/assistant/assistant.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';

interface DecisionButtonsProps {
  /** Given when they decide several at once. */
  count?: number;
  disabled: boolean;
  onDecide(decision: Decision): void;
}

export function DecisionButtons({ count, disabled, onDecide }: DecisionButtonsProps) {
  const { z } = useAssistantText();
  return (
    <>
      <SecondaryButton
        size="sm"
        icon={<Check />}
        disabled={disabled}
        onClick={() => onDecide('approved')}
      >
        {z(count ? 'approveAll' : 'approve', { count })}
      </SecondaryButton>
      <Button size="sm" variant="ghost" disabled={disabled} onClick={() => onDecide('rejected')}>
        {z(count ? 'rejectAll' : 'reject')}
      </Button>
    </>
  );
}
