/*
 * Chooses between two dialog shells, a compact sheet and a regular dialog, giving both the same
 * props, the translated close label and a small size unless the caller sets another.
 */
import type { ComponentProps } from 'react';
import { OverlaySheet } from '#core/kit/overlay/sheet.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { useSupportText } from '#support/support-texts.ts';

type SupportDialogProps = Omit<ComponentProps<typeof Dialog>, 'closeLabel'> & { compact?: boolean };

export function SupportDialog({ compact, size = 'sm', ...layer }: SupportDialogProps) {
  const { s } = useSupportText();
  const props = { ...layer, size, closeLabel: s('ibClose') };
  return compact ? (
    <OverlaySheet {...props} className="sup-compact-dialog" />
  ) : (
    <Dialog {...props} />
  );
}
