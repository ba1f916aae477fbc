/*
 * Decides when an agent's typing is signalled and which visitor draft is shown. The functions hold
 * no state: the caller passes the previous state and the time, and keeps what is returned.
 */
import type { VisitorDraft } from '#contracts/support/conversations.ts';
import { VISITOR_DRAFT_TTL_CAP_MS } from '#contracts/support/support-times.ts';

const AGENT_TYPING_MIN_INTERVAL_MS = 3000;
export const AGENT_TYPING_STOP_MS = 5000;

export interface AgentTyping {
  active: boolean;
  sentAt: number;
}

export interface ShownDraft {
  body: string;
  seq: number;
  expiresAt: number;
}

/**
 * Negative infinity lets the first keystroke through at whatever time it comes.
 */
export const IDLE_AGENT_TYPING: AgentTyping = { active: false, sentAt: Number.NEGATIVE_INFINITY };

export function agentTypingAllowed(
  mode: 'reply' | 'note',
  channelType: string,
  replyAllowed: boolean,
): boolean {
  return mode === 'reply' && channelType === 'web' && replyAllowed;
}

/** `send` is the `active` to tell the service, or null for nothing. */
export function nextAgentTyping(
  state: AgentTyping,
  signal: 'keystroke' | 'stop',
  now: number,
): { state: AgentTyping; send: boolean | null } {
  if (signal === 'stop') return { state: IDLE_AGENT_TYPING, send: state.active ? false : null };
  // The state is returned unchanged, so the interval runs from the last signal sent: keystrokes at
  // 0, 1, 2 and 3 seconds send at 0 and 3.
  if (now - state.sentAt < AGENT_TYPING_MIN_INTERVAL_MS) return { state, send: null };
  return { state: { active: true, sentAt: now }, send: true };
}

export function mergeVisitorDraft(
  shown: ShownDraft | null,
  fetched: VisitorDraft | null,
  now: number,
): ShownDraft | null {
  if (!fetched) return null;
  // Answers can arrive out of order, so a lower `seq` does not replace a draft still valid. Once
  // that has expired, or when `seq` is equal, the fetched one is taken.
  if (shown && shown.expiresAt > now && fetched.seq < shown.seq) return shown;
  const { body, seq, ttlMs = Number.NaN } = fetched;
  const lifetimeMs = Number.isFinite(ttlMs) ? ttlMs : Date.parse(fetched.expiresAt ?? '') - now;
  const expiresAt = now + Math.min(lifetimeMs, VISITOR_DRAFT_TTL_CAP_MS);
  // With neither lifetime given, `expiresAt` is NaN and this comparison fails, so the draft is
  // dropped instead of staying for good.
  return expiresAt > now && body.trim() ? { body, seq, expiresAt } : null;
}
