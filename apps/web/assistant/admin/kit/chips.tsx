/*
 * Turns plain status strings into coloured, translated chips for the assistant's admin pages. The
 * components take a tone from a lookup table and the words from useAiEmployeeText, so colour and
 * wording can change apart. Two go further: the presence chip can work out a reason by itself, and
 * the assistant badge chooses between four states.
 */
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import type { AiEmployee } from '#contracts/assistant/ai-employees.ts';
import type { AssistantStatus } from '#contracts/assistant/assistant.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';

/**
 * Partial makes a lookup possibly undefined, so a status without an entry still compiles and
 * reaches Chip without a tone.
 */
type Tones = Partial<Record<string, Tone>>;

const STATUS_TONES: Tones = {
  draft: 'outline',
  active: 'success',
  paused: 'warning',
  provider_unavailable: 'danger',
};
const PRESENCE_TONES: Tones = { online: 'success', paused: 'warning' };
const AUTONOMY_TONES: Tones = {
  draft_only: 'outline',
  supervised: 'info',
  autonomous_low_risk: 'purple',
};
const RISK_TONES: Tones = { read: 'muted', low: 'success', medium: 'warning', high: 'danger' };

export function AiStatusChip({ status }: { status: string }) {
  const { label } = useAiEmployeeText();
  return (
    <Chip dot tone={STATUS_TONES[status]}>
      {label('status', status)}
    </Chip>
  );
}

export function AiPresenceChip({
  presence: { status, reason: given },
  queues,
}: Pick<AiEmployee, 'presence' | 'queues'>) {
  const { label } = useAiEmployeeText();
  // A reason that came with the presence wins. Without one, an empty queue list gives 'no_queue',
  // and with one queue or more no second line is drawn.
  const reason = given ?? (queues.length === 0 ? 'no_queue' : null);
  return (
    <span className="aie-lines">
      <Chip dot tone={PRESENCE_TONES[status]}>
        {label('presence', status)}
      </Chip>
      {reason && <small className="app-note">{label('presenceReason', reason)}</small>}
    </span>
  );
}

export function AutonomyChip({ autonomy }: { autonomy: string }) {
  const { label } = useAiEmployeeText();
  return <Chip tone={AUTONOMY_TONES[autonomy]}>{label('autonomy', autonomy)}</Chip>;
}

export function RiskChip({ risk }: { risk: string }) {
  const { label } = useAiEmployeeText();
  return (
    <Chip dot tone={RISK_TONES[risk] ?? 'outline'}>
      {label('risk', risk)}
    </Chip>
  );
}

export function ChannelChips({ channels }: { channels: readonly string[] }) {
  const { label } = useAiEmployeeText();
  if (channels.length === 0) return '—';
  return (
    <span className="aie-row">
      {channels.map((channel) => (
        <Chip key={channel} tone="outline">
          {label('channel', channel)}
        </Chip>
      ))}
    </span>
  );
}

/**
 * The order of the tests decides the words: with available, configured and enabled all false, the
 * badge says "not configured" and not "disabled", because configured is asked first.
 */
export function AssistantStatusBadge({ s }: { s: AssistantStatus }) {
  const { tx } = useAiEmployeeText();
  if (s.available)
    return (
      <Chip dot tone="success">
        {tx('ailuneAvailable')}
      </Chip>
    );
  if (!s.configured) return <Chip dot>{tx('ailuneNotConfigured')}</Chip>;
  if (s.enabled) return <Chip dot>{tx('ailuneUnavailable')}</Chip>;
  return (
    <Chip dot tone="warning">
      {tx('ailuneDisabled')}
    </Chip>
  );
}
