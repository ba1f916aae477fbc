/*
 * Shows a bar for saving or discarding while a form has unsaved changes or is being saved. SaveBar
 * decides whether the bar exists, and Bar draws it.
 */
import { type ReactNode, useRef } from 'react';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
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
  // Bar is a component of its own so that its ref and focus hook mount and unmount with the
  // visible bar. Checking busy as well keeps it up during a save even if dirty has already turned
  // false.
  return props.dirty || props.busy ? <Bar {...props} /> : null;
}

function Bar({ busy, onDiscard, saveLabel, busyLabel, children }: SaveBarProps) {
  const { sa } = useSupportAdminText();
  const bar = useRef<HTMLElement>(null);
  useFocusReturn(bar);
  return (
    <section ref={bar} className="sups-save-bar" aria-label={sa('unsavedChanges')}>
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
