/*
 * Draws the controls of a voice call straight from the shared voice store, so whoever renders them
 * passes no call state. An active call gets mute, then the caller's children, then hang-up;
 * otherwise one button remains, which resets the session.
 */
import { Mic, MicOff, PhoneOff } from 'lucide-react';
import type { ReactNode } from 'react';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useAssistantText } from './assistant-texts.ts';
import { endVoiceSession } from './voice-session.ts';
import {
  isAssistantCallActive,
  resetVoiceSession,
  setVoiceMuted,
  voiceSessionStore,
} from './voice-store.ts';

/** What can be done with the running voice call, or with the notice of one that has ended. */
export function CallButtons({ children }: { children?: ReactNode }) {
  const { z } = useAssistantText();
  const call = voiceSessionStore();
  // Children are left out on this path, so extras passed in show only while the call is active.
  if (!isAssistantCallActive(call)) {
    return (
      <SecondaryButton size="sm" onClick={resetVoiceSession}>
        {z('closeBubble')}
      </SecondaryButton>
    );
  }
  return (
    <>
      <SecondaryButton
        size="sm"
        icon={call.muted ? <MicOff /> : <Mic />}
        onClick={() => setVoiceMuted(!call.muted)}
      >
        {z(call.muted ? 'voiceUnmute' : 'voiceMute')}
      </SecondaryButton>
      {children}
      <Button size="sm" variant="danger" icon={<PhoneOff />} onClick={() => endVoiceSession()}>
        {z('voiceEnd')}
      </Button>
    </>
  );
}
