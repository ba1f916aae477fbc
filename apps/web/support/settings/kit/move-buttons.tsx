import { ArrowDown, ArrowUp } from 'lucide-react';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';

interface MoveButtonsProps {
  name: string;
  index: number;
  count: number;
  disabled?: boolean;
  onMove(step: 1 | -1): void;
}

export function MoveButtons({ name, index, count, disabled, onMove }: MoveButtonsProps) {
  const { sa } = useSupportAdminText();
  return (
    <>
      <IconButton
        size="sm"
        icon={<ArrowUp />}
        label={sa('itemAction', { action: sa('moveUp'), name })}
        disabled={disabled || index === 0}
        onClick={() => onMove(-1)}
      />
      <IconButton
        size="sm"
        icon={<ArrowDown />}
        label={sa('itemAction', { action: sa('moveDown'), name })}
        disabled={disabled || index === count - 1}
        onClick={() => onMove(1)}
      />
    </>
  );
}
