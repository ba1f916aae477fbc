/*
 * Lets the person speak their check-in, and hands the words over once, when the call ends. talk
 * starts the shared voice session, an effect watches its store until the call is no longer active,
 * and hangUp ends it early. Whether a call is running is held by the parent, which needs it to
 * hold back the answer.
 */
import { Mic } from 'lucide-react';
import { useEffect, useState } from 'react';
import { useCheckinText } from '#assistant/checkin-texts.ts';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import { endVoiceSession, startVoiceSession } from '#assistant/voice-session.ts';
import {
  isAssistantCallActive,
  useCallControl,
  voiceSessionStore,
} from '#assistant/voice-store.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

interface CheckinVoiceWordsProps {
  isStarted: boolean;
  setStarted(isStarted: boolean): void;
  onHeard(said: readonly string[]): void;
}

export function CheckinVoiceWords({ isStarted, setStarted, onHeard }: CheckinVoiceWordsProps) {
  const { c, language } = useCheckinText();
  const { organizationId } = useWorkspace();
  const api = useAssistantApi();
  const hasVoice = useResource(api.status, [api]).data?.voice;
  const hasFailed = voiceSessionStore(({ phase }) => phase === 'error');
  const [isWordless, setWordless] = useState(false);
  const handOver = useSteadyCallback(onHeard);
  useCallControl(isStarted);

  // Watches only while started. It stops watching before it passes anything on, so later changes
  // of the store cannot deliver the same words twice. An empty call is remembered as wordless.
  useEffect(() => {
    if (!isStarted) return;
    const stopWatching = voiceSessionStore.subscribe((call) => {
      if (isAssistantCallActive(call)) return;
      stopWatching();
      setStarted(false);
      setWordless(call.said.length === 0);
      handOver(call.said);
    });
    return stopWatching;
  }, [isStarted, setStarted, handOver]);

  // Nothing else on the page could hang up once this control is gone.
  const hangUp = useSteadyCallback(() => isStarted && endVoiceSession());
  useEffect(() => () => void hangUp(), [hangUp]);

  function talk() {
    void startVoiceSession(organizationId, { locale: language, purpose: 'checkin' });
    setStarted(true);
  }

  // A running call keeps the control on screen even if the status no longer reports voice, as its
  // button is what ends the call.
  if (!hasVoice && !isStarted) return null;
  // A failure takes precedence over a call without words, and a running call hides both. If none
  // applies, the status stays empty.
  const outcome = hasFailed ? 'voiceFailed' : isWordless && 'nothingUnderstood';
  const state = isStarted ? 'talking' : outcome;
  return (
    <Toolbar>
      <SecondaryButton size="sm" icon={<Mic />} onClick={isStarted ? hangUp : talk}>
        {c(isStarted ? 'doneTalking' : 'talk')}
      </SecondaryButton>
      <span className="app-note" role="status">
        {state && c(state)}
      </span>
    </Toolbar>
  );
}
