/*
 * Offers approve and reject for one action or for several at once, and leaves sending the decision
 * to the caller.
 */
import { Check } from 'lucide-react';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import type { Decision } from '#contracts/assistant/assistant.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';

interface DecisionButtonsProps {
  /** Given when they decide several at once. */
  count?: number;
  disabled: boolean;
  /** The id of what they decide, where several are listed. */
  describedBy?: string;
  onDecide(decision: Decision): void;
}

export function DecisionButtons(props: DecisionButtonsProps) {
  const { count, disabled, describedBy, onDecide } = props;
  const { z } = useAssistantText();
  // Both buttons share these, so they are disabled together and a screen reader ties both to the
  // same description.
  const shared = { size: 'sm', disabled, 'aria-describedby': describedBy } as const;
  // A count of 3 gives "Approve all (3)"; no count, or 0, gives the wording for a single action.
  return (
    <>
      <SecondaryButton {...shared} icon={<Check />} onClick={() => onDecide('approved')}>
        {z(count ? 'approveAll' : 'approve', { count })}
      </SecondaryButton>
      <Button {...shared} variant="ghost" onClick={() => onDecide('rejected')}>
        {z(count ? 'rejectAll' : 'reject')}
      </Button>
    </>
  );
}
