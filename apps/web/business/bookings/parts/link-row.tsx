/*
 * Shows a link in a read-only field, with a copy button handed in as a child and an anchor that
 * opens the link in a new tab. useCopied remembers the text that was copied last. CopyButton
 * compares its own value with that text to decide between the copy and the copied look.
 */
import { Check, Copy, ExternalLink } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import { ReadOnlyInput } from '#core/kit/forms/text-inputs.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import './booking-parts.css';

interface LinkRowProps {
  label: string;
  link: string;
  openLabel: string;
  /** The button that copies it. */
  children: ReactNode;
}

export function LinkRow({ label, link, openLabel, children }: LinkRowProps) {
  return (
    <div className="bk-link-row">
      <ReadOnlyInput className="app-input-sm" aria-label={label} value={link} />
      {children}
      <a
        className="vk-btn vk-btn-sm"
        href={link}
        target="_blank"
        rel="noreferrer"
        aria-description={label}
      >
        <ExternalLink />
        {openLabel}
      </a>
    </div>
  );
}

/** Marks the text that was copied last; another text has not been copied yet. */
export function useCopied() {
  const [copied, setCopied] = useState<string | null>(null);
  // A failed copy sets null, which also takes the mark off a text copied earlier.
  const copy = async (text: string) => setCopied((await copyToClipboard(text)) ? text : null);
  return { copied, copy };
}

interface CopyButtonProps {
  value: string;
  what: string;
  /**
   * Handed in so that several buttons can share it: copying a second link then takes the mark off
   * the first.
   */
  clipboard: ReturnType<typeof useCopied>;
}

export function CopyButton({ value, what, clipboard }: CopyButtonProps) {
  const { b } = useBookingsText();
  // Compared by text, so the mark also goes when the button's value changes after copying.
  const isCopied = clipboard.copied === value;
  return (
    <SecondaryButton
      size="sm"
      icon={isCopied ? <Check /> : <Copy />}
      aria-label={b('copyWhat', { what })}
      onClick={() => clipboard.copy(value)}
    >
      <span aria-live="polite">{isCopied ? b('copied') : b('copy')}</span>
    </SecondaryButton>
  );
}
