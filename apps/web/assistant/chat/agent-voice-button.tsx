/*
 * Offers a voice call with one chat partner, and replaces the offer by the call's status and
 * buttons once the store holds a call with that same partner. Calls are matched by agent id, where
 * a missing id counts as null. On the dashboard, leaving the view or changing the partner hangs up
 * and clears the store.
 */
import { Mic } from 'lucide-react';
import { useEffect } from 'react';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { CallButtons } from '#assistant/call-buttons.tsx';
import { endVoiceSession, startVoiceSession } from '#assistant/voice-session.ts';
import { voicePhaseText, voiceStatusLine } from '#assistant/voice-status.ts';
import {
  isAssistantCallActive,
  resetVoiceSession,
  useCallControl,
  voiceSessionStore,
} from '#assistant/voice-store.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useSurface } from '#core/kit/page/surface.ts';
import './agent-voice-button.css';

interface AgentVoiceButtonProps {
  organizationId: string;
  /** Absent for Ailune. */
  agentId?: string;
  available: boolean;
}

export function AgentVoiceButton({ organizationId, agentId, available }: AgentVoiceButtonProps) {
  const { z, language } = useAssistantText();
  const isOwn = voiceSessionStore(
    (call) => call.phase !== 'idle' && call.agentId === (agentId ?? null),
  );
  // An active call with another partner leaves the button visible but disabled.
  const isBusy = voiceSessionStore(isAssistantCallActive);
  useHangUpOnLeaving(agentId ?? null);
  // Comes before the availability check, so a call stays controllable, and its closing notice
  // dismissible, if voice becomes unavailable meanwhile.
  if (isOwn) return <CallStatus />;
  if (!available) return null;
  return (
    <SecondaryButton
      size="sm"
      icon={<Mic />}
      disabled={isBusy}
      onClick={() => startVoiceSession(organizationId, { agentId, locale: language })}
    >
      {z('voiceTalk')}
    </SecondaryButton>
  );
}

/** The dashboard has no other way to hang up. In the office, the call's panel takes over. */
function useHangUpOnLeaving(agentId: string | null): void {
  const { surface } = useSurface();
  useEffect(() => {
    if (surface !== 'dashboard') return;
    return () => {
      // Read from the store at cleanup, not at render, so a call that by then belongs to another
      // partner is left running.
      if (voiceSessionStore.getState().agentId !== agentId) return;
      endVoiceSession();
      resetVoiceSession();
    };
  }, [surface, agentId]);
}

function CallStatus() {
  useCallControl(true);
  const { z } = useAssistantText();
  const call = voiceSessionStore();
  const line = voiceStatusLine(call, z, call.agentName ?? z('ailune'));
  return (
    <div className="ai-call" data-phase={call.phase}>
      <i className="vk-dot" />
      <span role="status">{voicePhaseText(call, z)}</span>
      <CallButtons />
      {line && <small data-notice={call.notice ?? undefined}>{line}</small>}
    </div>
  );
}
