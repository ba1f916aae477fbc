import { Check, Copy } from 'lucide-react';
import { useFleeting } from '#core/async/use-fleeting.ts';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';

interface CopyButtonProps {
  value: string;
  /** Without `failed`, a refused clipboard leaves the button as it was. */
  words: { copy: string; copied: string; failed?: string };
  /** What is copied, where the button's words alone would not tell it from its neighbours. */
  what?: string;
  feedbackMs: number;
}

export function CopyButton({ value, words, what, feedbackMs }: CopyButtonProps) {
  const [last, setLast] = useFleeting<{ value: string; outcome: 'copied' | 'failed' }>(feedbackMs);
  const outcome = last?.value === value ? last.outcome : 'copy';
  const copy = async () =>
    setLast({ value, outcome: (await copyToClipboard(value)) ? 'copied' : 'failed' });
  return (
    <SecondaryButton
      size="sm"
      icon={outcome === 'copied' ? <Check /> : <Copy />}
      aria-label={what && `${words.copy}: ${what}`}
      onClick={copy}
    >
      <span aria-live="polite">{words[outcome] ?? words.copy}</span>
    </SecondaryButton>
  );
}
