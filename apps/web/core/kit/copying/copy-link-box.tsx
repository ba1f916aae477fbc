/*
 * Shows a link in a read-only field beside a button that copies it and then swaps its icon and
 * words. The link copied last is kept as state, and comparing it with the current `link` decides
 * which face the button shows.
 */
import { Check, Copy } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import { ReadOnlyInput } from '#core/kit/forms/text-inputs.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useText } from '#core/texts/dictionary.ts';
import './copy-link-box.css';

interface CopyLinkBoxProps {
  link: string;
  note?: ReactNode;
  /** "Copied" unless given. */
  copiedLabel?: string;
}

export function CopyLinkBox({ link, note, copiedLabel }: CopyLinkBoxProps) {
  const { t } = useText();
  // The link, not a flag: a new link in the same box has not been copied yet.
  const [copiedLink, setCopiedLink] = useState<string | null>(null);
  const isCopied = copiedLink === link;
  // A failed copy stores null, so the button goes back to its first words even when an earlier
  // copy of the same link had worked.
  const copy = async () => setCopiedLink((await copyToClipboard(link)) ? link : null);
  return (
    <div className="app-copy-link" role="status">
      {note && <p className="app-note">{note}</p>}
      <ReadOnlyInput value={link} aria-label={t('copyLink')} />
      <SecondaryButton icon={isCopied ? <Check /> : <Copy />} onClick={copy}>
        {isCopied ? (copiedLabel ?? t('copied')) : t('copyLink')}
      </SecondaryButton>
    </div>
  );
}
