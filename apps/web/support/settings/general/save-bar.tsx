import type { ReactNode } from 'react';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';

interface SaveBarProps {
  dirty: boolean;
  busy: boolean;
  onDiscard(): void;
  saveLabel: string;
  busyLabel: string;
  /** Why the last save failed: below the bar it would be hidden. */
  children?: ReactNode;
}

/** Stands inside the form that it submits. */
export function SaveBar(props: SaveBarProps) {
  const { dirty, busy, onDiscard, saveLabel, busyLabel, children } = props;
  const { sa } = useSupportAdminText();
  if (!dirty && !busy) return null;
  return (
    <section className="sups-save-bar" aria-label={sa('unsavedChanges')}>
      {children}
      <span>{sa('unsavedChanges')}</span>
      <SecondaryButton size="sm" disabled={busy} onClick={() => onDiscard()}>
        {sa('discardChanges')}
      </SecondaryButton>
      <PrimaryButton size="sm" type="submit" disabled={busy}>
        {busy ? busyLabel : saveLabel}
      </PrimaryButton>
    </section>
  );
}
