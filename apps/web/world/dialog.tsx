/*
 * Passes a dialog's properties on to the kit's overlay dialog, with the subtitle as its lead, a
 * translated close label and a size that is `md` unless given.
 */
import type { ReactNode } from 'react';
import { OverlayDialog } from '#core/kit/overlay/dialog.tsx';
import type { LayerSize } from '#core/kit/overlay/sheet.tsx';
import { useText } from '#core/texts/dictionary.ts';

interface WorldDialogProps {
  title: ReactNode;
  subtitle?: ReactNode;
  onClose(): void;
  size?: LayerSize;
  /** One size wider than it would be. */
  wide?: boolean;
  className?: string;
  children?: ReactNode;
}

/**
 * `xl` stays as it is, being the widest. A wide dialog without a size becomes `lg`.
 */
const WIDER: Record<LayerSize, LayerSize> = { sm: 'md', md: 'lg', lg: 'xl', xl: 'xl' };

/** The frame of every dialog over the office. */
export function WorldDialog({ subtitle, size = 'md', wide, ...dialog }: WorldDialogProps) {
  const { t } = useText();
  return (
    <OverlayDialog
      {...dialog}
      lead={subtitle}
      size={wide ? WIDER[size] : size}
      closeLabel={t('close')}
    />
  );
}
