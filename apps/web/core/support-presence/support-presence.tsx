import { useEffect } from 'react';
import { productApi } from '#core/service/product-api.ts';
import { presenceKey } from './agent-presence.ts';
import { Heartbeat } from './heartbeat.ts';

export function useSupportPresence(organizationId: string, userId: string, enabled: boolean): void {
  useEffect(() => {
    if (!enabled || !organizationId || !userId) return;
    const send = productApi.support(organizationId).heartbeat;
    const heartbeat = new Heartbeat(presenceKey(organizationId, userId), send);
    heartbeat.start();
    return () => heartbeat.dispose();
  }, [organizationId, userId, enabled]);
}

export function SupportPresence(agent: {
  organizationId: string;
  userId: string;
  enabled: boolean;
}) {
  useSupportPresence(agent.organizationId, agent.userId, agent.enabled);
  return null;
}
