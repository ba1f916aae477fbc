/*
 * Shows the status of a mail record as a coloured chip. `mailStatusTone` finds the colour in the
 * `STATUSES` table, while the words come from the mail texts by way of `mailStatusKey`, so a new
 * status needs an entry in both places.
 */
import type { ReactNode } from 'react';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { mailStatusKey, useMailText } from '#mail/mail-texts.ts';

const STATUSES: Partial<Record<Tone, readonly string[]>> = {
  success: [
    'subscribed',
    'verified',
    'sent',
    'delivered',
    'active',
    'confirmed',
    'approved',
    'ready',
  ],
  warning: ['pending', 'scheduled', 'review', 'paused'],
  danger: [
    'failed',
    'bounced',
    'complained',
    'suppressed',
    'rejected',
    'cancelled',
    'expired',
    'unsubscribed',
  ],
  info: ['sending', 'queued', 'processing'],
};

/**
 * The match is exact, including case. A status that no tone lists, such as 'draft', comes out as
 * 'muted'.
 */
function mailStatusTone(status: string): Tone {
  const tones = Object.keys(STATUSES) as Tone[];
  return tones.find((tone) => STATUSES[tone]?.includes(status)) ?? 'muted';
}

interface MailStatusChipProps {
  /** The status as the record has it. */
  value: string;
  /** What there is to say of it. */
  children?: ReactNode;
}

export function MailStatusChip({ value, children }: MailStatusChipProps) {
  const { t } = useMailText();
  return (
    <Chip tone={mailStatusTone(value)}>
      {t(mailStatusKey(value))}
      {children}
    </Chip>
  );
}
