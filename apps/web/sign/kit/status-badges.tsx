/*
 * Turns the states of envelopes, recipients and deliveries into coloured chips, tones and texts.
 * The tone tables are partial, and a state without an entry takes the fallback at the place of
 * use.
 */
import type {
  DeliveryState,
  EnvelopeStatus,
  RecipientRole,
  RecipientStatus,
} from '#contracts/sign/sign.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { type SignText, useSignText } from '#sign/texts/sign-texts.ts';

/**
 * What is missing here is shown as "info", that is, as still under way.
 */
const ENVELOPE_TONES: Partial<Record<EnvelopeStatus, Tone>> = {
  completed: 'success',
  declined: 'danger',
  expired: 'danger',
  voided: 'muted',
  draft: 'muted',
  finalizing: 'purple',
};

/**
 * Unlike an envelope, a recipient without an entry is "muted".
 */
const RECIPIENT_TONES: Partial<Record<RecipientStatus, Tone>> = {
  completed: 'success',
  declined: 'danger',
  active: 'warning',
};

const DELIVERY_TONES: Partial<Record<DeliveryState, Tone>> = {
  delivered: 'success',
  sent: 'success',
  failed: 'danger',
  suppressed: 'danger',
  unavailable: 'danger',
  queued: 'info',
  sending: 'info',
};

/**
 * The text key is built from the status, "st_draft" for "draft", so a new status needs a text
 * under such a key.
 */
export function EnvelopeStatusBadge({ status }: { status: EnvelopeStatus }) {
  const { s } = useSignText();
  return (
    <Chip dot tone={ENVELOPE_TONES[status] ?? 'info'}>
      {s(`st_${status}`)}
    </Chip>
  );
}

export function RecipientStatusBadge({ status }: { status: RecipientStatus }) {
  const { s } = useSignText();
  return (
    <Chip dot tone={RECIPIENT_TONES[status] ?? 'muted'}>
      {s(`rs_${status}`)}
    </Chip>
  );
}

export function roleLabel(s: SignText, role: RecipientRole): string {
  return s(`role_${role}`);
}

export function deliveryTone(state: DeliveryState): Tone {
  return DELIVERY_TONES[state] ?? 'muted';
}
