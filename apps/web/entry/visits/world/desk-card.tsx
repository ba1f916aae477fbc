/*
 * Draws the card of one office desk and decides which buttons it offers, from the desk's state,
 * the visitor's view and the assistant's voice session. Starting a talk is left to the caller
 * through onTalk, while ending one is done from here. Where the view has a chat, the writing
 * buttons open it, or first request a handoff and put it into the store for the chat frame to
 * send.
 */
import { Bot, MessageCircle, Mic, PhoneOff, UserRound, Users } from 'lucide-react';
import { useState } from 'react';
import { endVoiceSession } from '#assistant/voice-session.ts';
import { isAssistantCallActive, setVoiceMuted, voiceSessionStore } from '#assistant/voice-store.ts';
import { voiceStore } from '#communications/media/voice/voice-store.ts';
import type { OfficeDeskState } from '#contracts/visitors/office-frames.ts';
import { Badge } from '#core/kit/overlay/badge.tsx';
import { IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { endOfficeInteraction } from '#core/live/frame-senders.ts';
import { publicOfficeApi } from '#core/service/guest-requests.ts';
import { addVisitorNotice, visitorWorldStore } from '#entry/visits/visitor-world-store.ts';
import { useOfficeEntryText } from '#entry/visits/world-texts.ts';
import { callPhaseKey, deskTitleKey, voiceHintKey } from './desk-rules.ts';
import { MuteButton, OfficeCard, ProximityMuteButton } from './office-card.tsx';

interface DeskCardProps {
  desk: OfficeDeskState;
  token: string;
  onTalk(): void;
}

export function DeskCard({ desk, token, onTalk }: DeskCardProps) {
  const { o } = useOfficeEntryText();
  const view = visitorWorldStore((world) => world.view);
  const hasVoice = voiceStore(({ enabled }) => enabled);
  const call = voiceSessionStore();
  const { kind, status } = desk;
  const name = desk.name;
  // The voice session is shared by all desks, so its agent id tells whether it concerns this one.
  // A failed call can still carry the id: isInCall asks for an active call as well, while the
  // error note below needs the id and the phase 'error'.
  const isItsCall = kind === 'ai' && call.agentId === desk.id;
  const isInCall = isItsCall && isAssistantCallActive(call);
  // Of these conditions, muted and voicePaused are the ones that voiceHintKey puts into words, so
  // the visitor reads why the button is gone.
  const mayTalk = kind === 'ai' && desk.voice && !isInCall && !view?.muted && !view?.voicePaused;
  // Is false, null or a text key; the first two draw nothing.
  const hint = !isInCall && voiceHintKey(desk, view, hasVoice);

  function end() {
    // The voice session is ended only if it is this desk's own. The interaction is ended in either
    // case, since a member's desk or a mere request has no assistant call.
    if (isInCall) endVoiceSession('user');
    endOfficeInteraction(desk.interactionId);
  }

  return (
    <OfficeCard
      data-kind={kind}
      data-status={status}
      icon={kind === 'ai' ? <Bot /> : <UserRound />}
      title={o(deskTitleKey(desk), { name })}
      actions={
        <>
          {mayTalk && (
            <PrimaryButton icon={<Mic />} onClick={onTalk}>
              {o('deskTalk')}
            </PrimaryButton>
          )}
          {isInCall && <MuteButton muted={call.muted} onMute={setVoiceMuted} />}
          {kind === 'member' && status === 'active' && <ProximityMuteButton />}
          {view?.chat && <WritingButtons desk={desk} token={token} />}
          {(isInCall || status === 'active' || status === 'requested') && (
            <IconButton label={o('deskEnd')} icon={<PhoneOff />} onClick={end} />
          )}
        </>
      }
    >
      {desk.greeting && <bdi>{desk.greeting}</bdi>}
      {isInCall && <Badge status="online">{o(callPhaseKey(call.phase))}</Badge>}
      {kind === 'ai' && <small>{o('aiNotice')}</small>}
      {isItsCall && call.phase === 'error' && (
        <small role="alert">
          {o(call.error === 'AGENT_BUSY' ? 'aiBusy' : 'aiError', { name })}
        </small>
      )}
      {hint && <small>{o(hint)}</small>}
    </OfficeCard>
  );
}

/**
 * At an AI desk, writing opens the chat as it is, and a second button asks for a person. At a
 * member's desk, writing is itself the handoff, so its button is disabled while the request runs.
 */
function WritingButtons({ desk, token }: Omit<DeskCardProps, 'onTalk'>) {
  const { o, language: locale } = useOfficeEntryText();
  const [isHandingOver, setIsHandingOver] = useState(false);
  const isAi = desk.kind === 'ai';
  const name = desk.name;

  async function handOver() {
    setIsHandingOver(true);
    try {
      const request = { kind: isAi ? 'ai' : 'desk', targetId: desk.id, locale } as const;
      const { handoffId: id, label } = await publicOfficeApi.handoff(token, request);
      // Waits until the handoff has been granted, so that a failed request leaves the AI call
      // running.
      if (isAi) endVoiceSession('remote');
      // An AI desk's handoff brings the text of 'handoffAsk' with send: true; a member's has send:
      // false.
      const chatHandoff = { id, label, text: isAi ? o('handoffAsk') : '', send: isAi };
      // Both go in one update, so the frame finds its handoff as soon as the sheet is there.
      visitorWorldStore.setState({ chatOpen: true, chatHandoff });
    } catch {
      // The store's chat fields stay as they were, and the finally block frees the buttons for
      // another try.
      addVisitorNotice(o('handoffFailed'));
    } finally {
      setIsHandingOver(false);
    }
  }

  return (
    <>
      {desk.text && (
        <SecondaryButton
          icon={<MessageCircle />}
          disabled={!isAi && isHandingOver}
          onClick={isAi ? () => visitorWorldStore.setState({ chatOpen: true }) : handOver}
        >
          {o(isAi ? 'deskWrite' : 'deskWriteTo', { name })}
        </SecondaryButton>
      )}
      {isAi && (
        <SecondaryButton
          icon={<Users />}
          title={o('handoffHint', { name })}
          disabled={isHandingOver}
          onClick={handOver}
        >
          {o('handoffPerson')}
        </SecondaryButton>
      )}
    </>
  );
}
