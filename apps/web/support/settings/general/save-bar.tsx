import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';

interface SaveBarProps {
  dirty: boolean;
  busy: boolean;
  onDiscard(): void;
  saveLabel: string;
  busyLabel: string;
}

/** Stands inside the form that it submits. */
export function SaveBar({ dirty, busy, onDiscard, saveLabel, busyLabel }: SaveBarProps) {
  const { sa } = useSupportAdminText();
  if (!dirty && !busy) return null;
  return (
    <section className="sups-save-bar" aria-label={sa('unsavedChanges')}>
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
