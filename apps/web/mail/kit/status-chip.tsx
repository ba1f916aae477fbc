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

function mailStatusTone(status: string): Tone {
  const tones = Object.keys(STATUSES) as Tone[];
  return tones.find((tone) => STATUSES[tone]?.includes(status)) ?? 'muted';
}

/** `value` is the status as the record has it. */
export function MailStatusChip({ value }: { value: string }) {
  const { t } = useMailText();
  return <Chip tone={mailStatusTone(value)}>{t(mailStatusKey(value))}</Chip>;
}
