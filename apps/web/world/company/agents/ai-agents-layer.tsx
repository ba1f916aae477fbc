/*
 * Keeps the roster up to date and shows a panel for the voice call while the user has access to
 * the assistant. The panel appears outside the assistant's sheet, or inside it when no call
 * controls are on view there. Because everything hangs on one component that access mounts and
 * unmounts, losing access also ends the call.
 */
import { useEffect, useRef } from 'react';
import { AssistantAvatar } from '#assistant/assistant-avatar.tsx';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { CallButtons } from '#assistant/call-buttons.tsx';
import { endVoiceSession } from '#assistant/voice-session.ts';
import { voicePhaseText, voiceStatusLine } from '#assistant/voice-status.ts';
import {
  callControlCount,
  isAssistantCallActive,
  resetVoiceSession,
  voiceSessionStore,
} from '#assistant/voice-store.ts';
import type { OfficeAgent } from '#contracts/assistant/ai-employees.ts';
import { useFocusRescue } from '#core/kit/layers/use-focus-rescue.ts';
import { useNoticeFocus } from '#core/kit/layers/use-notice-focus.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { hasSheet, worldUiStore } from '#world/state/world-ui-store.ts';
import { openChatWith, useAgentAccess, useRosterPoll } from './roster.ts';
import { useCalledAgent } from './use-called-agent.ts';
import './agents.css';

export function AiAgentsLayer() {
  const access = useAgentAccess();
  return (
    access && <Agents organizationId={access.member.organizationId} worldId={access.worldId} />
  );
}

function Agents({ organizationId, worldId }: { organizationId: string; worldId: string }) {
  const phase = voiceSessionStore((call) => call.phase);
  const agent = useCalledAgent();
  // The shown area wins over the requested one, which counts only while shownArea is null or
  // undefined. An open sheet on some other area doesn't count.
  const isInSheet = worldUiStore((ui) => hasSheet(ui) && (ui.shownArea ?? ui.area) === 'ailune');
  const hasControl = callControlCount((count) => count > 0);
  const isActive = isAssistantCallActive({ phase });
  // Called below the access check, so it runs only while there is an organization and a world to
  // ask about.
  useRosterPoll(organizationId, worldId);
  // On leaving the office, and when the right to use the assistant is withdrawn.
  useEffect(
    () => () => {
      // The empty dependency list holds this back until unmount, so a new phase or agent doesn't
      // cut off a running call. Unmounting happens when the parent's access becomes falsy.
      endVoiceSession();
      resetVoiceSession();
    },
    [],
  );
  // Not every page of the assistant shows the call, and none may run unseen.
  const isShown = isInSheet ? isActive && !hasControl : phase !== 'idle';
  // In the sheet, an active call with a control count of 0 shows the panel and a count of 1 hides
  // it. Outside the sheet any phase but "idle" shows it, even one in which the call isn't active.
  return isShown && <AiVoicePanel agent={agent} />;
}

/**
 * Reads the whole voice store and so renders on each change to the call. Agents selects only the
 * phase, which keeps those renders inside the panel.
 */
function AiVoicePanel({ agent }: { agent: OfficeAgent | undefined }) {
  const { z } = useAssistantText();
  const call = voiceSessionStore();
  // The name stored with the call comes first, so the panel has one even when the agent isn't
  // found. The translated name is the last resort.
  const name = call.agentName ?? agent?.name ?? z('ailune');
  const line = voiceStatusLine(call, z, name);
  // Both focus hooks work on this element; the tabIndex of -1 lets a script focus it without
  // adding it to the tab order.
  const panel = useRef<HTMLDivElement>(null);
  useNoticeFocus(panel);
  useFocusRescue(panel);

  // The call ends before the chat opens, so that the two don't run side by side with the same
  // agent.
  function switchToText(partner: OfficeAgent) {
    endVoiceSession();
    openChatWith(partner);
  }

  return (
    <div
      ref={panel}
      className="vk-glass velkari-ai-call"
      role="dialog"
      tabIndex={-1}
      aria-live="polite"
      aria-label={z('talkingTo', { name })}
    >
      <div className="velkari-agent-head">
        <AssistantAvatar size={40} employee={agent?.kind === 'employee' ? name : undefined} />
        <span>
          <b>
            <bdi>{name}</bdi> <small className="velkari-ai-tag">{z('aiBadge')}</small>
          </b>
          <small className="vk-note">{voicePhaseText(call, z)}</small>
          {line && <small className="vk-note">{line}</small>}
        </span>
      </div>
      <div className="velkari-agent-actions">
        <CallButtons>
          {agent && (
            <SecondaryButton size="sm" onClick={() => switchToText(agent)}>
              {z('voiceSwitchToText')}
            </SecondaryButton>
          )}
        </CallButtons>
      </div>
    </div>
  );
}
