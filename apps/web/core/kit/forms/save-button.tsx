import { type ButtonProps, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { useText } from '#core/texts/dictionary.ts';

interface SaveButtonProps extends Omit<ButtonProps, 'variant' | 'children'> {
  busy: boolean;
  isSaved?: boolean;
}

/** Sends the form that it stands in, and says how far that is. */
export function SaveButton({ busy, isSaved, disabled, ...rest }: SaveButtonProps) {
  const { t } = useText();
  return (
    <PrimaryButton type="submit" disabled={busy || disabled} {...rest}>
      {t(busy ? 'saving' : isSaved ? 'saved' : 'save')}
    </PrimaryButton>
  );
}
