/*
 * Holds the small visual pieces that integration screens share: provider icons, the chip for a
 * connection's state and the line for its last error.
 */
import { CalendarClock, Cloud, GitBranch, HardDrive, MessageSquare, Users } from 'lucide-react';
import type { ConnectionState } from '#contracts/integrations/integrations.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import { CONNECTION_STATE_TONES } from './integration-rules.ts';
import { INTEGRATION_TEXTS, useIntegrationText } from './integration-texts.ts';

export const PROVIDER_ICONS = {
  bookings: CalendarClock,
  google_drive: HardDrive,
  onedrive: Cloud,
  github: GitBranch,
  slack: MessageSquare,
  teams: Users,
};

/**
 * Colour and words both come from the state: `connected` gives the tone `success` and the text
 * `s_connected`.
 */
export function ConnectionStateChip({ state }: { state: ConnectionState }) {
  const { ti } = useIntegrationText();
  return (
    <Chip dot tone={CONNECTION_STATE_TONES[state]}>
      {ti(`s_${state}`)}
    </Chip>
  );
}

/** Continues a line of facts. A provider's code that has no words of ours is shown as it is. */
export function LastError({ code }: { code: string | null }) {
  const { ti } = useIntegrationText();
  if (!code) return null;
  // A code `x` is looked up as `why_x`. The raw code stays in the tooltip even when a text is
  // found, so it can still be read.
  const meaning = `why_${code}`;
  return (
    <>
      {` · ${ti('lastError')}: `}
      <bdi title={code}>{INTEGRATION_TEXTS.has(meaning) ? ti(meaning) : code}</bdi>
    </>
  );
}
