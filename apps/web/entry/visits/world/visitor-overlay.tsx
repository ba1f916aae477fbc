import { useEffect } from 'react';
import { endVoiceSession, startVoiceSession } from '#assistant/voice-session.ts';
import {
  isAssistantCallActive,
  resetVoiceSession,
  voiceSessionStore,
} from '#assistant/voice-store.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { voiceStore } from '#communications/media/voice/voice-store.ts';
import type { OfficeDeskState, OfficeFrame } from '#contracts/visitors/office-frames.ts';
import { poll } from '#core/async/poll.ts';
import { publicOfficeApi } from '#core/service/guest-requests.ts';
import {
  addVisitorNotice,
  resetVisitorWorld,
  visitorWorldStore,
} from '#entry/visits/visitor-world-store.ts';
import { useOfficeEntryText } from '#entry/visits/world-texts.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { OfficeChatEmbed } from './chat-embed.tsx';
import { DeskCard } from './desk-card.tsx';
import { figureState } from './desk-rules.ts';
import { closeOfficeEvent, joinOfficeEventMedia, offerOfficeEvent } from './event-media.ts';
import { OfficeEventPanel } from './event-panel.tsx';
import { OfficeNotices } from './office-card.tsx';
import { useOfficeFrames } from './office-frames.ts';

const INSIDE_POLL_MS = 30_000;

interface OfficeVisitorProps {
  visitToken: string;
  organizationId: string;
  worldId: string;
}

export function OfficeVisitorOverlay(props: OfficeVisitorProps) {
  const { visitToken: token, organizationId, worldId } = props;
  const { o, language: locale } = useOfficeEntryText();
  const desk = visitorWorldStore((world) => world.desk);
  const isChatOpen = visitorWorldStore((world) => world.chatOpen);

  const join = (eventId: string) =>
    void joinOfficeEventMedia(eventId, (id) => publicOfficeApi.eventMedia(token, id));

  function talkTo({ id: agentId, kind, voice }: OfficeDeskState): void {
    if (kind !== 'ai' || !voice || isInCall()) return;
    void startVoiceSession(organizationId, { agentId, locale }, publicOfficeApi.voice(token));
  }

  function handle({ type, payload }: OfficeFrame): void {
    switch (type) {
      case 'office.desk':
        showDesk(payload, talkTo);
        break;
      case 'event.available': {
        const { isWanted } = offerOfficeEvent(payload);
        const isTalking = isInCall() || visitorWorldStore.getState().desk?.status === 'active';
        if (isWanted && !isTalking) join(payload.eventId);
        break;
      }
      case 'event.left':
        closeOfficeEvent();
        break;
      case 'event.full':
        addVisitorNotice(o('eventFull', { name: payload.name }));
        break;
    }
  }

  // The card of a running call stays: it holds the only way to hang up.
  useOfficeFrames(handle, () => isInCall() || visitorWorldStore.setState({ desk: null }));
  useInsideView(token, worldId);
  useTalkingFigure();
  useEffect(() => endAllOnLeaving, []);

  return (
    <>
      <div className="office-cards">
        {desk && <DeskCard desk={desk} token={token} onTalk={() => talkTo(desk)} />}
        <OfficeEventPanel token={token} onJoin={join} />
        <OfficeNotices />
      </div>
      {isChatOpen && <OfficeChatEmbed />}
    </>
  );
}

const isInCall = () => isAssistantCallActive(voiceSessionStore.getState());

function endAllOnLeaving(): void {
  endVoiceSession('remote');
  closeOfficeEvent();
  resetVisitorWorld();
}

/** Who walks up to an AI with the microphone on is talking to it, once for each approach. */
function showDesk(desk: OfficeDeskState, talkTo: (desk: OfficeDeskState) => void): void {
  if (desk.status === 'ended') {
    if (voiceSessionStore.getState().agentId === desk.id) endVoiceSession('remote');
    visitorWorldStore.setState({ desk: null });
    return;
  }
  const { desk: before, event } = visitorWorldStore.getState();
  visitorWorldStore.setState({ desk });
  if (desk.interactionId === before?.interactionId) return;
  resetVoiceSession();
  const { enabled, muted } = voiceStore.getState();
  const isAttending = event !== null && event.phase !== 'left';
  if (desk.status === 'ready' && enabled && !muted && !isAttending) talkTo(desk);
}

/** Every frame asks anew: a mute shows at the desk first, and an older answer's desk may be over. */
function useInsideView(token: string, worldId: string): void {
  const engine = useWorldClient();
  useEffect(() => {
    async function fetchView(signal: AbortSignal) {
      const view = await publicOfficeApi.inside(token);
      if (signal.aborted) return;
      visitorWorldStore.setState(({ desk, lastChat }) => ({
        view,
        desk: desk ?? view.desk,
        lastChat: view.chat ?? lastChat,
      }));
      engine.setAiAgents(view.ai.filter((agent) => agent.worldId === worldId));
    }
    const stop = poll((signal) => tolerate('Reading the office', fetchView(signal)), {
      everyMs: INSIDE_POLL_MS,
      alsoOn: ['velkari:office'],
    });
    return () => {
      stop();
      engine.setAiAgents([]);
    };
  }, [engine, token, worldId]);
}

function useTalkingFigure(): void {
  const engine = useWorldClient();
  const agentId = voiceSessionStore((call) => call.agentId);
  const phase = voiceSessionStore((call) => call.phase);
  useEffect(() => {
    if (!agentId) return;
    engine.setAiState(agentId, figureState(phase));
    return () => engine.setAiState(agentId, 'idle');
  }, [engine, agentId, phase]);
}
