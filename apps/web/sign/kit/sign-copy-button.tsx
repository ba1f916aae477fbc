/*
 * Words the shared copy button for this area; a given label replaces the word for copying, while
 * the one for copied stays.
 */
import { CopyButton } from '#core/kit/copying/copy-button.tsx';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

const COPIED_MS = 1500;

export function SignCopyButton({ value, label }: { value: string; label?: string }) {
  const { t } = useSignEnterpriseText();
  const words = { copy: label ?? t('copy'), copied: t('copied') };
  return <CopyButton value={value} words={words} feedbackMs={COPIED_MS} />;
}
