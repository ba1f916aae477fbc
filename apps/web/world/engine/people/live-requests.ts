import type { InteractionAction } from '#contracts/office/live.ts';
import type { LiveConnection } from '#core/live/live-connection.ts';
import { type LiveState, useLiveStore } from '#core/live/live-store.ts';
import { notify } from '#world/engine/notices.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

type Channel = Pick<LiveConnection, 'attached' | 'send'>;

/** True when the live office decides, even if it cannot be asked now: nothing happens locally. */
export function sharedInteraction(
  live: Channel,
  entityId: string | undefined,
  wanted: InteractionAction,
): boolean {
  if (!live.attached) return false;
  const { connection, objects } = useLiveStore.getState();
  const isOpen = entityId !== undefined && objects[entityId]?.state === 'open';
  const action = wanted === 'door.open' && isOpen ? 'door.close' : wanted;
  if (connection === 'connected') live.send('interaction.request', { entityId, action });
  else notify('reconnectingShared');
  return true;
}

export function decideKnock(live: Channel, knockId: string, accept: boolean): void {
  live.send('room.decide', { knockId, accept });
  useLiveStore.setState(({ knocks }) => ({
    knocks: knocks.filter((knock) => knock.knockId !== knockId),
  }));
}

/** What a running office answers, such as that a seat is taken, becomes a notice. */
export function showAnswer({ connection, error }: Pick<LiveState, 'connection' | 'error'>): void {
  if (error === null || connection !== 'connected') return;
  worldUiStore.getState().notify(error);
  queueMicrotask(forgetAnswer);
}

/** The same answer given twice is shown twice. One that ended the connection stays as its reason. */
function forgetAnswer(): void {
  if (useLiveStore.getState().connection === 'connected') useLiveStore.setState({ error: null });
}
