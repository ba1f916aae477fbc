/*
 * Supplies the two contents an agent's bubble can have: the everyday actions, and the prompt shown
 * when an agent has come for a check-in. Which actions appear depends on the roster, the live
 * store, the voice call and the member's permissions. The prompt leads into the assistant's area
 * or puts the check-in off, and putting it off also closes the visit.
 */
import { Footprints, IdCard, MessageCircle, Mic } from 'lucide-react';
import { CHECKIN_ROUTES } from '#assistant/assistant-links.ts';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { useCheckinText } from '#assistant/checkin-texts.ts';
import { startVoiceSession } from '#assistant/voice-session.ts';
import { isAssistantCallActive, voiceSessionStore } from '#assistant/voice-store.ts';
import type { OfficeAgent } from '#contracts/assistant/ai-employees.ts';
import { useAction } from '#core/async/use-action.ts';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { closeCheckin, summonAgent } from '#core/live/frame-senders.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { productApi } from '#core/service/product-api.ts';
import { givenName } from '#rules/texts/given-name.ts';
import { openArea } from '#world/page/navigation/destinations.ts';
import { openWorldPath } from '#world/page/navigation/open-world-path.ts';
import type { WorldMember } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { aiRosterStore, openChatWith } from './roster.ts';

export function AgentActions({ agent, member }: { agent: OfficeAgent; member: WorldMember }) {
  const { z, language: locale } = useAssistantText();
  const { id, name, kind } = agent;
  const voiceReady = aiRosterStore((roster) => roster.voiceReady);
  // The check doesn't ask whom the call is with, so a call with one agent disables the talk button
  // for the others too.
  const isInCall = voiceSessionStore(isAssistantCallActive);
  // Taken from the live store and not from the roster: an agent without an entry there can still
  // be chatted with, but not called over.
  const canWalk = useLiveStore(({ ai }) => id in ai);
  // A paused agent counts as away as well, so chat, voice and summoning are disabled, while the
  // settings button stays usable.
  const isAway = agent.status !== 'online';
  // The assistant is addressed by leaving the id out. The voice session gets undefined for it, and
  // the settings button opens the assistant's own page instead of an employee's.
  const agentId = kind === 'assistant' ? undefined : id;

  function summon() {
    // The notice depends on the result of the call, so nobody is told that an agent is coming when
    // the summons didn't go out.
    if (summonAgent(id)) worldUiStore.getState().notify(z('comingOver', { name }));
  }

  return (
    <div className="velkari-person-actions">
      <Button icon={<MessageCircle />} disabled={isAway} onClick={() => openChatWith(agent)}>
        {z('chatWith')}
      </Button>
      {agent.voice && voiceReady && (
        <Button
          icon={<Mic />}
          disabled={isAway || isInCall}
          onClick={() => startVoiceSession(member.organizationId, { agentId, locale })}
        >
          {z('voiceTalk')}
        </Button>
      )}
      {canWalk && (
        <Button icon={<Footprints />} disabled={isAway} onClick={summon}>
          {z('comeHere')}
        </Button>
      )}
      {member.membership.permissions.includes('ai.admin') && (
        <Button
          icon={<IdCard />}
          onClick={() =>
            openWorldPath(
              agentId
                ? `ailune/settings/employees/${encodeURIComponent(agentId)}`
                : 'ailune/settings/ailune',
            )
          }
        >
          {z('viewRole')}
        </Button>
      )}
    </div>
  );
}

export function CheckinPrompt({ agentId, member }: { agentId: string; member: WorldMember }) {
  const { c } = useCheckinText();
  // One busy flag covers all three buttons, so a second choice can't be made while a request is
  // running.
  const { run, busy } = useAction();
  const api = productApi.ailune(member.organizationId);
  const name = givenName(member.me.user.name);

  function answer() {
    // An absent visit stays absent; spreading it regardless would create a visit with nothing but
    // the answering flag. The flag is set before the area opens, so it already holds when that
    // page first reads the store.
    useLiveStore.setState(({ checkinVisit }) => ({
      checkinVisit: checkinVisit && { ...checkinVisit, answering: true },
    }));
    openArea('ailune', `ailune/${CHECKIN_ROUTES.today}`);
  }

  /** She leaves also when the request fails: the question still waits in the app. */
  async function putOff(request: () => Promise<unknown>) {
    // Awaited first, so the agent stays until the request has settled. Closing after a failure
    // relies on run not rejecting; if it did, the next line would be skipped and the agent would
    // remain.
    await run(request);
    closeCheckin(agentId);
  }

  return (
    <>
      <p className="velkari-agent-line">{c('greeting', { name })}</p>
      <div className="velkari-agent-actions">
        <PrimaryButton size="sm" disabled={busy} onClick={answer}>
          {c('go')}
        </PrimaryButton>
        <SecondaryButton
          size="sm"
          disabled={busy}
          onClick={() => putOff(() => api.checkinSnooze())}
        >
          {c('laterShort')}
        </SecondaryButton>
        <SecondaryButton size="sm" disabled={busy} onClick={() => putOff(() => api.checkinSkip())}>
          {c('notToday')}
        </SecondaryButton>
      </div>
    </>
  );
}
