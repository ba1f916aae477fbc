import type { InteractionAction } from '#contracts/office/live.ts';
import type { LiveConnection } from '#core/live/live-connection.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { notify } from '#world/engine/notices.ts';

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
