/*
 * Places a plate over each agent that has an anchor on the page, and opens at most one of them as
 * a bubble. Positions come from the anchor store and the agents themselves from the roster, joined
 * by id. One hook decides whose bubble is open and publishes that id to the anchor store. The
 * bubble holds either the check-in prompt or the usual actions.
 */
import { X } from 'lucide-react';
import { type ReactNode, useEffect, useState } from 'react';
import { AssistantAvatar } from '#assistant/assistant-avatar.tsx';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import type { OfficeAgent } from '#contracts/assistant/ai-employees.ts';
import { OverlayBubble } from '#core/kit/overlay/bubbles.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { closeCheckin } from '#core/live/frame-senders.ts';
import { joinParts } from '#world/page/labels.ts';
import { type PagePoint, worldAnchorStore } from '#world/state/anchor-store.ts';
import type { WorldMember } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { AgentActions, CheckinPrompt } from './bubble-bodies.tsx';
import { aiRosterStore, useAgentAccess } from './roster.ts';
import { useCheckinVisit } from './use-checkin-visit.ts';
import './agents.css';

const STATUSES = {
  online: { text: 'aiOnline', dot: 'available' },
  paused: { text: 'aiPaused', dot: 'away' },
  offline: { text: 'aiOffline', dot: 'offline' },
} as const;

export function AiAgentPlates() {
  const access = useAgentAccess();
  return access && <Plates member={access.member} />;
}

function Plates({ member }: { member: WorldMember }) {
  const anchors = worldAnchorStore(({ ai }) => ai);
  const agents = aiRosterStore((roster) => roster.agents);
  // Called once for all the plates, since the choice of one bubble has to be made across all
  // agents.
  const bubble = useBubble(agents);
  // The nearest last, so that it lies on top.
  return [...anchors].reverse().map(({ agentId, ...at }) => {
    // The two stores change separately, so an anchor may name an agent that the roster doesn't
    // hold; it is then not drawn.
    const agent = agents[agentId];
    if (!agent) return null;
    if (agentId !== bubble.agentId)
      return <AgentPlate key={agentId} agent={agent} at={at} onPick={() => bubble.pick(agentId)} />;
    return (
      <AgentBubble
        key={agentId}
        agent={agent}
        at={at}
        takesFocus={bubble.isPicked}
        onClose={bubble.close}
      >
        {bubble.isCheckin ? (
          <CheckinPrompt agentId={agentId} member={member} />
        ) : (
          <AgentActions agent={agent} member={member} />
        )}
      </AgentBubble>
    );
  });
}

/** One at a time: the agent who came for the check-in, else the picked one, else the nearest. */
function useBubble(agents: Readonly<Record<string, OfficeAgent>>) {
  const visit = useCheckinVisit();
  const nearId = worldAnchorStore(({ aiNear }) => aiNear?.agentId);
  const isSeated = worldUiStore(({ location }) => location.seated);
  const [pickedId, pick] = useState<string>();
  const [dismissedId, dismiss] = useState<string>();
  // True only while the picked agent has an anchor. It also decides whether the bubble takes the
  // focus.
  const isPicked = worldAnchorStore(({ ai }) => ai.some(({ agentId }) => agentId === pickedId));
  // Out of sight, its bubble could not be closed, and would keep all prompts hidden.
  if (pickedId && !isPicked) pick(undefined);
  // A dismissal ends when another agent becomes the nearest. After A is closed, walking away from
  // everyone and back to A keeps it closed, but passing B in between offers A again. Setting state
  // during render is fine here, as the condition is false on the next pass.
  if (dismissedId && nearId && nearId !== dismissedId) dismiss(undefined);

  // Looked up in the roster, so a visitor that it doesn't hold gives undefined and the choice
  // falls through to the picked or nearest agent.
  const checkinId = visit.phase === 'here' ? agents[visit.agentId ?? '']?.id : undefined;
  // Sitting down holds back only the offer of the nearest agent; a picked agent or a check-in
  // still opens its bubble.
  const offeredId = isSeated || nearId === dismissedId ? undefined : nearId;
  const agentId = checkinId ?? pickedId ?? offeredId ?? null;
  useEffect(() => {
    // The cleanup runs on each change of id as well as on unmount, so the store never keeps the id
    // of a bubble that is gone.
    worldAnchorStore.setState({ aiBubble: agentId });
    return () => worldAnchorStore.setState({ aiBubble: null });
  }, [agentId]);

  function close() {
    // A check-in leaves the picked id alone, so the agent picked before it can show its bubble
    // again once the visit is over.
    if (checkinId) closeCheckin(checkinId);
    else pick(undefined);
    // Without this the nearest agent would be offered again at once and its bubble would seem
    // impossible to close.
    if (agentId === nearId) dismiss(nearId);
  }
  return { agentId, isCheckin: Boolean(checkinId), isPicked, pick, close };
}

function useAgentWords({ kind, title, status }: OfficeAgent) {
  const { z } = useAssistantText();
  // A status without an entry is shown as offline; destructuring undefined would throw.
  const { text, dot } = STATUSES[status] ?? STATUSES.offline;
  // The assistant gets a translated role in place of its title, while employees show the title
  // they were given.
  return { z, dot, line: joinParts(kind === 'assistant' ? z('ailuneRole') : title, z(text)) };
}

interface AgentMarkProps {
  agent: OfficeAgent;
  at: PagePoint;
}

/**
 * On screen the status is only a dot, so the label spells out the role and the status for screen
 * readers.
 */
function AgentPlate({ agent, at, onPick }: AgentMarkProps & { onPick(): void }) {
  const { z, dot, line } = useAgentWords(agent);
  return (
    <button
      type="button"
      className="velkari-plate"
      style={{ left: at.x, top: at.y }}
      aria-label={joinParts(agent.name, z('aiBadge'), line)}
      onClick={onPick}
    >
      <i className="vk-dot" data-status={dot} />
      <bdi>{agent.name}</bdi> <small>{z('aiBadge')}</small>
    </button>
  );
}

interface AgentBubbleProps extends AgentMarkProps {
  /** It replaces the plate that had the focus. */
  takesFocus: boolean;
  onClose(): void;
  children: ReactNode;
}

/**
 * The disclosure that this is an AI serves twice, as part of the bubble's label and as the tooltip
 * of the badge.
 */
function AgentBubble({ agent, at, takesFocus, onClose, children }: AgentBubbleProps) {
  const { z, line } = useAgentWords(agent);
  const { name } = agent;
  const disclosure = z('aiDisclosure', { name });
  return (
    <OverlayBubble {...at} className="velkari-agent" label={joinParts(name, disclosure)}>
      <div className="velkari-agent-head">
        <AssistantAvatar size={28} employee={agent.kind === 'employee' ? name : undefined} />
        <span>
          <b>
            <bdi>{name}</bdi>{' '}
            <small className="velkari-ai-tag" title={disclosure}>
              {z('aiBadge')}
            </small>
          </b>
          <small className="vk-note">{line}</small>
        </span>
        <IconButton
          autoFocus={takesFocus}
          size="sm"
          label={z('closeBubble')}
          icon={<X />}
          onClick={onClose}
        />
      </div>
      {children}
    </OverlayBubble>
  );
}
