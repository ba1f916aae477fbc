import { Copy } from 'lucide-react';
import { useFleeting } from '#core/async/use-fleeting.ts';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';

const COPIED_MS = 1500;

export function SignCopyButton({ value, label }: { value: string; label?: string }) {
  const { t } = useSignEnterpriseText();
  const [copied, setCopied] = useFleeting<string>(COPIED_MS);
  async function copy() {
    if (await copyToClipboard(value)) setCopied(value);
  }
  return (
    <SecondaryButton size="sm" icon={<Copy />} onClick={copy}>
      {copied === value ? t('copied') : (label ?? t('copy'))}
    </SecondaryButton>
  );
}
