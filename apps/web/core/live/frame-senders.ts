import type { ClientFrameType, ClientPayloads, Reaction } from '#contracts/office/live.ts';
import { useLiveStore } from './live-store.ts';

/** Fired on the window by the assistant's pages when the day's check-in has been dealt with. */
export const ASSISTANT_CHECKIN_EVENT = 'velkari:ailune-checkin';

export interface FrameSender {
  /** False when nothing was sent; nothing is queued for later. */
  send<Type extends ClientFrameType>(type: Type, payload: ClientPayloads[Type]): boolean;
}

let current: FrameSender | null = null;

/** Makes `connection` the one that the functions below send through, until it is released. */
export function makeCurrent(connection: FrameSender): void {
  current = connection;
}

export function releaseCurrent(connection: FrameSender): void {
  if (current === connection) current = null;
}

const send: FrameSender['send'] = (type, payload) => current?.send(type, payload) ?? false;

export function summonAgent(agentId: string): boolean {
  return send('ai.summon', { agentId });
}

export function closeCheckin(agentId: string): boolean {
  useLiveStore.setState({ checkinVisit: null });
  return send('ai.checkin.close', { agentId });
}

export function sendVoiceUpdate(update: ClientPayloads['voice.update']): boolean {
  return send('voice.update', update);
}

export function decideOfficeInteraction(interactionId: string, accept: boolean): boolean {
  return send('office.decide', { interactionId, accept });
}

export function endOfficeInteraction(interactionId: string): boolean {
  return send('office.end', { interactionId });
}

export function sendReaction(reaction: Reaction): boolean {
  return send('player.reaction', { reaction });
}

// For the life of the page, like the store that holds the visit.
globalThis.window?.addEventListener(ASSISTANT_CHECKIN_EVENT, () => {
  const { checkinVisit } = useLiveStore.getState();
  if (checkinVisit) closeCheckin(checkinVisit.agentId);
});
