/*
 * Loads the AI agents of one world every 30 seconds and gives the same list to the engine and,
 * keyed by id, to a store that components read. A change in the live AI records can bring a load
 * forward. When the engine, organization or world changes, or the user of the hook unmounts, both
 * are emptied before anything new is loaded.
 */
import { useEffect } from 'react';
import { create } from 'zustand';
import type { OfficeAgent } from '#contracts/assistant/ai-employees.ts';
import { Latest } from '#core/async/latest.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { productApi } from '#core/service/product-api.ts';
import { canOpenArea } from '#core/session/navigation-areas.ts';
import { openArea } from '#world/page/navigation/destinations.ts';
import { useMemberSession, useWorldClient } from '#world/state/world-contexts.ts';

const POLL_MS = 30_000;

export const aiRosterStore = create(() => ({
  agents: {} as Readonly<Record<string, OfficeAgent>>,
  voiceReady: false,
}));

/** Null for guests, and for members who may not use the assistant. */
export function useAgentAccess() {
  const session = useMemberSession();
  return session && canOpenArea(session.member.membership, 'ailune') ? session : null;
}

/** Keeps engine and store current. A failed load keeps the roster until the next one. */
export function useRosterPoll(organizationId: string, worldId: string): void {
  const engine = useWorldClient();
  useEffect(() => {
    const api = productApi.ailune(organizationId);
    const latest = new Latest();

    async function load() {
      const signal = latest.begin();
      // Settled separately, so that a failed status request still lets the new list through;
      // voiceReady is then false until a later load succeeds.
      const [list, status] = await Promise.allSettled([api.worldAgents(worldId), api.status()]);
      if (signal.aborted || list.status === 'rejected') return;
      engine.setAiAgents(list.value);
      aiRosterStore.setState({
        agents: Object.fromEntries(list.value.map((agent) => [agent.id, agent])),
        voiceReady: status.status === 'fulfilled' && status.value.voice,
      });
    }

    void load();
    const timer = setInterval(load, POLL_MS);
    // Somebody new walks in: a new employee, or Ailune from another office.
    const stopWatching = useLiveStore.subscribe(({ ai }, before) => {
      if (ai === before.ai) return;
      const { agents } = aiRosterStore.getState();
      // A changed record of an agent already in the roster causes no load. With a roster of {a}, a
      // change to a is ignored, while a first record for b loads at once.
      if (Object.keys(ai).some((id) => ai[id] !== before.ai[id] && !agents[id])) void load();
    });
    return () => {
      latest.cancel();
      clearInterval(timer);
      stopWatching();
      engine.setAiAgents([]);
      aiRosterStore.setState(aiRosterStore.getInitialState());
    };
  }, [engine, organizationId, worldId]);
}

export function openChatWith({ id, kind }: OfficeAgent): void {
  // The assistant needs no query; another agent's id is encoded, as it becomes part of a URL
  // query.
  openArea('ailune', kind === 'assistant' ? undefined : `ailune?agent=${encodeURIComponent(id)}`);
}
