import { CopyButton } from '#core/kit/copying/copy-button.tsx';
import { useMailText } from '#mail/mail-texts.ts';

const COPIED_MS = 2000;

/** `label` says what is copied, where several such buttons stand together. */
export function MailCopyButton({ value, label }: { value: string; label?: string }) {
  const { t } = useMailText();
  const words = { copy: t('copy'), copied: t('copied') };
  return <CopyButton value={value} words={words} what={label} feedbackMs={COPIED_MS} />;
}
