import { randomUUID } from 'node:crypto';
import type { VoiceAnswer, VoiceOffer } from '#contracts/assistant/voice.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';
import { conflict, notFound, Refusal } from '#service/frame/refusals.ts';
import { keptInMemory } from '#service/store/memory.ts';
import { openVoicePeer } from './voice/voice-peer.ts';

const MAX_SECONDS = 300;
/** Three heartbeats. */
const SILENT_FOR_MS = 45 * SECOND_MS;

interface VoiceCall {
  organizationId: string;
  /** An account, or a visit. */
  callerId: string;
  agentId: string;
  endsAtMs: number;
  lifetime: AbortController;
  cancelWatch?: () => void;
}

const callsIn = keptInMemory(() => new Map<string, VoiceCall>());

/** An agent takes one call at a time. Checks no rights. */
export async function answerVoiceCall(
  company: CompanyContext,
  { callerId, agent }: { callerId: string; agent: { id: string; name: string } },
  offer: VoiceOffer,
): Promise<VoiceAnswer> {
  const { organizationId, clock } = company;
  // A caller's earlier call may not have been hung up yet.
  endVoiceCalls(company, (call) => call.callerId === callerId);
  const calls = callsIn(company);
  if (callerOf(company, agent.id)) {
    throw conflict('AGENT_BUSY', 'Already in another voice conversation.');
  }
  const [sessionId, lifetime] = [randomUUID(), new AbortController()];
  const endsAtMs = clock.now() + MAX_SECONDS * SECOND_MS;
  const call: VoiceCall = { organizationId, callerId, agentId: agent.id, endsAtMs, lifetime };
  calls.set(sessionId, call);
  lifetime.signal.addEventListener('abort', () => {
    calls.delete(sessionId);
    call.cancelWatch?.();
  });
  try {
    // Awaited in the request's turn, since all of it happens in this process.
    const sdpAnswer = await openVoicePeer(offer, lifetime);
    keepVoiceCall(company, callerId, sessionId);
    return { sessionId, sdpAnswer, agent: { name: agent.name }, maxSeconds: MAX_SECONDS };
  } catch (cause) {
    lifetime.abort();
    throw new Refusal(400, 'VOICE_CONNECT_FAILED', 'The call could not be answered.', { cause });
  }
}

/** Who is talking with this agent now. */
export function callerOf(company: CompanyContext, agentId: string): string | undefined {
  return [...callsIn(company).values()].find(
    (call) => call.organizationId === company.organizationId && call.agentId === agentId,
  )?.callerId;
}

/** At each heartbeat. The page keeps the time limit itself; one that does not is cut off later. */
export function keepVoiceCall(company: CompanyContext, callerId: string, sessionId: string): void {
  const call = callsIn(company).get(sessionId);
  if (call?.callerId !== callerId) throw notFound();
  if (company.clock.now() > call.endsAtMs) return;
  call.cancelWatch?.();
  call.cancelWatch = company.clock.after(SILENT_FOR_MS, () => call.lifetime.abort());
}

/** A call that is over already is no failure. */
export function endVoiceCall(company: CompanyContext, callerId: string, sessionId: string): void {
  const call = callsIn(company).get(sessionId);
  if (call?.callerId === callerId) call.lifetime.abort();
}

export function endVoiceCalls(
  service: ServiceContext,
  isMeant: (call: VoiceCall) => boolean,
): void {
  for (const call of callsIn(service).values()) if (isMeant(call)) call.lifetime.abort();
}
