import { spatialVoice } from '#communications/media/spatial-voice.ts';
import type {
  VoiceAnswer,
  VoiceOffer,
  VoiceRequest,
  VoiceStats,
} from '#contracts/assistant/voice.ts';
import { productApi } from '#core/service/product-api.ts';
import { VoiceCall } from './voice/voice-call.ts';
import { type EndedBy, type VoiceSessionState, voiceSessionStore } from './voice-store.ts';

/** The service's side of a call. Failures carry a `code`, and a `status`. */
export interface VoiceTransport {
  start(offer: VoiceOffer): Promise<VoiceAnswer>;
  /** Status 404 means that the service no longer knows the call. */
  heartbeat(sessionId: string, stats: VoiceStats): Promise<unknown>;
  end(sessionId: string): Promise<unknown>;
}

function memberVoiceTransport(organizationId: string): VoiceTransport {
  const api = productApi.ailune(organizationId);
  return { start: api.voiceStart, heartbeat: api.voiceHeartbeat, end: api.voiceEnd };
}

/** From the very start, so that a call can be ended while the browser asks for the microphone. */
let current: VoiceCall | null = null;

/** Ends the running call first. Never rejects: how the call goes is told by `voiceSessionStore`. */
export async function startVoiceSession(
  organizationId: string,
  request: VoiceRequest,
  transport = memberVoiceTransport(organizationId),
): Promise<void> {
  endVoiceSession();
  const call = new VoiceCall(transport, endVoiceSession);
  current = call;
  const agentId = request.agentId ?? null;
  voiceSessionStore.setState({
    ...voiceSessionStore.getInitialState(),
    phase: 'connecting',
    agentId,
  });
  try {
    await spatialVoice.setPrivate(true, 'ailune');
    await call.connect(request);
  } catch (failure) {
    if (current === call) finish({ phase: 'error', error: codeOf(failure) });
  }
}

export function endVoiceSession(by: EndedBy = 'user'): void {
  if (!current) return;
  current.voiceLog('ended', by);
  finish({ phase: 'ended', endedBy: by });
}

function finish(outcome: Partial<VoiceSessionState>): void {
  current?.releaseCall();
  current = null;
  void spatialVoice.setPrivate(false, 'ailune');
  voiceSessionStore.setState({ ...outcome, muted: false, hearing: false });
}

/** The browser's own failures have a number for a code. */
function codeOf(failure: unknown): string {
  const code = (failure as { code?: unknown } | null)?.code;
  return typeof code === 'string' ? code : 'AI_PROVIDER_UNAVAILABLE';
}
