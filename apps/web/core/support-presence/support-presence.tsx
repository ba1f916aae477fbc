/*
 * Ties the heartbeat and the bell to React's lifecycle through two components that draw nothing.
 * One keeps a heartbeat running while it is enabled and both ids are known; the other passes
 * support alerts to the bell while the switch is on.
 */
import { useEffect } from 'react';
import { productApi } from '#core/service/product-api.ts';
import { presenceKey } from './agent-presence.ts';
import { Heartbeat } from './heartbeat.ts';
import { ringForSupportAlert, useSupportBell } from './support-bell.ts';
import { useSupportAlerts } from './support-stream.ts';

interface Agent {
  organizationId: string;
  userId: string;
  enabled: boolean;
}

function useSupportPresence(organizationId: string, userId: string, enabled: boolean): void {
  useEffect(() => {
    if (!enabled || !organizationId || !userId) return;
    const send = productApi.support(organizationId).heartbeat;
    const heartbeat = new Heartbeat(presenceKey(organizationId, userId), send);
    heartbeat.start();
    // A new company, user or enabled value disposes the old heartbeat before the next one starts,
    // so two never beat side by side from here.
    return () => heartbeat.dispose();
  }, [organizationId, userId, enabled]);
}

export function SupportPresence(agent: Agent) {
  useSupportPresence(agent.organizationId, agent.userId, agent.enabled);
  return null;
}

export function SupportBell({ organizationId, userId, enabled }: Agent) {
  // A muted bell does not listen at all, so it does not keep the stream open.
  const isListening = useSupportBell() && enabled;
  useSupportAlerts(
    organizationId,
    (change) => ringForSupportAlert(change, organizationId, userId),
    isListening,
  );
  return null;
}
