/*
 * Turns the states of tickets, channels and AI handling into small labelled marks, worded in the
 * member's language. One table per kind of value holds the tones for both looks, so that a badge
 * and a chip of the same value stay in step. Badges go through `SupportBadge`, ticket chips use
 * `Chip` directly.
 */
import { Camera, Mail, MessageCircle, MessageSquare, Pause, Phone, Sparkles } from 'lucide-react';
import type { ComponentType, ReactNode } from 'react';
import type {
  Priority,
  SlaState,
  SupportTicket,
  TicketStatus,
} from '#contracts/support/tickets.ts';
import { Badge } from '#core/kit/overlay/badge.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { isFinished, nextSlaDue } from '#rules/support/ticket-status-rules.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import { formatDue, formatSupportRelativeTime } from '#support/model/support-formats.ts';
import { supportTextKey, useSupportText } from '#support/support-texts.ts';
import './parts.css';

type BadgeTone = 'success' | 'info' | 'warning' | 'error' | 'muted';

/** The inbox shows a value as a badge, the ticket pages as a chip. */
type Tones<Value extends string> = Record<Value, { badge: BadgeTone; chip: Tone }>;

/**
 * The two looks name their tones differently: 'error' for a badge is 'danger' for a chip. A new
 * state must be given both, or the type check fails.
 */
const SLA_TONES: Tones<SlaState> = {
  none: { badge: 'muted', chip: 'muted' },
  healthy: { badge: 'success', chip: 'success' },
  at_risk: { badge: 'warning', chip: 'warning' },
  breached: { badge: 'error', chip: 'danger' },
  paused: { badge: 'muted', chip: 'muted' },
  met: { badge: 'success', chip: 'teal' },
};

const PRIORITY_TONES: Tones<Priority> = {
  low: { badge: 'muted', chip: 'muted' },
  normal: { badge: 'info', chip: 'outline' },
  high: { badge: 'warning', chip: 'warning' },
  urgent: { badge: 'error', chip: 'danger' },
};

const STATUS_TONES: Tones<TicketStatus> = {
  open: { badge: 'info', chip: 'primary' },
  in_progress: { badge: 'info', chip: 'info' },
  waiting: { badge: 'warning', chip: 'warning' },
  resolved: { badge: 'success', chip: 'success' },
  closed: { badge: 'muted', chip: 'muted' },
};

/**
 * Partial, because a channel arrives as any string; one without an entry gets the general message
 * icon.
 */
const CHANNEL_ICONS: Partial<Record<string, ComponentType>> = {
  web: MessageSquare,
  whatsapp: Phone,
  instagram: Camera,
  email: Mail,
};

export function SupportBadge({
  tone = 'muted',
  title,
  label,
}: {
  tone?: BadgeTone;
  title?: string;
  label: ReactNode;
}) {
  // `data-tone` keeps 'muted' for the styles, while `Badge` is given 'offline' in its place.
  return (
    <span className="sup-badge" data-tone={tone} title={title}>
      <Badge status={tone === 'muted' ? 'offline' : tone}>{label}</Badge>
    </span>
  );
}

/**
 * Shows nothing for 'none', unlike `TicketSlaChip`, which still draws a chip without a dot.
 */
export function SlaBadge({ state, due }: { state: SlaState; due?: string | null }) {
  const { s, language } = useSupportText();
  if (state === 'none') return null;
  // The remaining time stands in the label only while the clock runs. A paused, met or breached
  // state keeps the date in its tooltip alone.
  const isRunning = state === 'healthy' || state === 'at_risk';
  const label = (
    <>
      {s(supportTextKey('sla', state))}
      {due && isRunning && (
        <span className="sup-badge-due">{` · ${formatSupportRelativeTime(due, language)}`}</span>
      )}
    </>
  );
  return (
    <SupportBadge
      tone={SLA_TONES[state]?.badge}
      title={formatDateTime(due, language) || undefined}
      label={label}
    />
  );
}

export function PriorityBadge({ priority }: { priority: Priority }) {
  const { s } = useSupportText();
  return (
    <SupportBadge
      tone={PRIORITY_TONES[priority]?.badge}
      label={s(supportTextKey('pr', priority))}
    />
  );
}

export function TicketStatusBadge({ status }: { status: TicketStatus }) {
  const { s } = useSupportText();
  return (
    <SupportBadge tone={STATUS_TONES[status]?.badge} label={s(supportTextKey('st', status))} />
  );
}

export function TicketStatusChip({ status }: { status: TicketStatus }) {
  const { s } = useSupportText();
  return (
    <Chip dot tone={STATUS_TONES[status]?.chip}>
      {s(supportTextKey('st', status))}
    </Chip>
  );
}

/**
 * The fallback tone covers a priority that the table does not know at run time, such as one the
 * service has added.
 */
export function TicketPriorityChip({ priority }: { priority: Priority }) {
  const { s } = useSupportText();
  return (
    <Chip tone={PRIORITY_TONES[priority]?.chip ?? 'outline'}>
      {s(supportTextKey('pr', priority))}
    </Chip>
  );
}

export function TicketSlaChip({
  ticket,
  withDue = true,
}: {
  /**
   * Asks for just these two fields, so a row of a list will do as well as a full ticket.
   */
  ticket: Pick<SupportTicket, 'sla' | 'status'>;
  withDue?: boolean;
}) {
  const { s, language } = useSupportText();
  const { state } = ticket.sla;
  // Unlike in `SlaBadge`, a breached or paused ticket still shows its due time here. Finished
  // tickets do not, even if their state is 'breached'.
  const isPending = withDue && !isFinished(ticket) && state !== 'none' && state !== 'met';
  // The next due time can itself be null, and then the chip stands alone.
  const due = isPending ? nextSlaDue(ticket) : null;
  return (
    <span className="support-sla">
      <Chip dot={state !== 'none'} tone={SLA_TONES[state]?.chip}>
        {state === 'paused' && <Pause />}
        {s(supportTextKey('sla', state))}
      </Chip>
      {due && (
        <small
          className="app-note"
          title={s(due.kind === 'response' ? 'dueResponse' : 'dueResolution')}
        >
          {formatDue(due.at, language)}
        </small>
      )}
    </span>
  );
}

/**
 * Without `withLabel` the name is hidden from sight only: it stays in the page for screen readers,
 * and the tooltip shows it on hover.
 */
export function ChannelChip({ channel, withLabel }: { channel: string; withLabel?: boolean }) {
  const { s } = useSupportText();
  const Icon = CHANNEL_ICONS[channel] ?? MessageCircle;
  const label = s(supportTextKey('ch', channel));
  return (
    <span className="sup-channel" data-channel={channel} title={label}>
      <Icon />
      <span className={withLabel ? undefined : 'vk-visually-hidden'}>{label}</span>
    </span>
  );
}

export function AiBadge({ label }: { label?: string }) {
  const { s } = useSupportText();
  const name = label ?? s('ibAiEmployee');
  // With the role of an image, the whole mark is announced by `aria-label`, and the short text
  // inside is not read out as well.
  return (
    <span className="sup-ai" role="img" aria-label={name} title={name}>
      <Sparkles />
      {s('ibAiBadge')}
    </span>
  );
}
