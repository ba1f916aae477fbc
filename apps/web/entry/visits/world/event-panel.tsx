/*
 * Draws the card of the event in the visitor store, with its buttons for sound, speaking, sharing
 * and raising a hand, and the shared screen beside it. Apart from whether that screen is shown,
 * the panel keeps no state: clicks go to the event media functions or the public API, and the
 * outcome comes back through the store. Joining is handed to the caller through onJoin, because
 * the caller supplies the grant. Someone who has left sees only a card with the way back.
 */
import {
  Hand,
  LogIn,
  LogOut,
  Mic,
  MicOff,
  Play,
  Presentation,
  Radio,
  ScreenShare,
  ScreenShareOff,
  X,
} from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { isAssistantCallActive, voiceSessionStore } from '#assistant/voice-store.ts';
import { showVideo } from '#communications/media/room/show-video.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { publicOfficeApi } from '#core/service/guest-requests.ts';
import {
  addVisitorNotice,
  type OfficeEventState,
  visitorWorldStore,
} from '#entry/visits/visitor-world-store.ts';
import { useOfficeEntryText } from '#entry/visits/world-texts.ts';
import {
  leaveOfficeEvent,
  patchOfficeEvent,
  playOfficeEventAudio,
  setOfficeEventSpeaking,
  shareOfficeEventScreen,
} from './event-media.ts';
import { OfficeCard } from './office-card.tsx';

interface EventPanelProps {
  /** A visitor's. Members raise no hand. */
  token?: string;
  onJoin(eventId: string): void;
}

export function OfficeEventPanel(props: EventPanelProps) {
  const { o } = useOfficeEntryText();
  const event = visitorWorldStore((world) => world.event);
  // Outlives a single track or event while the panel is mounted: a screen hidden once stays hidden
  // when the next one is shared.
  const [showsScreen, setShowsScreen] = useState(true);
  // Stands after the hooks, which React needs in the same order on each render.
  if (!event) return null;
  const { phase, role, screen } = event;
  if (phase === 'left') return <WayBack event={event} onJoin={props.onJoin} />;
  const name = event.name;
  // Any role other than 'audience' is described as presenting.
  const standing = role === 'audience' ? 'eventListening' : 'eventPresenter';
  return (
    <>
      <OfficeCard
        icon={<Radio />}
        title={o(phase === 'joining' ? 'eventJoining' : 'eventLive', { name })}
        actions={
          <>
            <SoundButtons {...props} event={event} />
            {screen && (
              <IconButton
                label={o('eventScreen')}
                icon={<Presentation />}
                active={showsScreen}
                onClick={() => setShowsScreen(!showsScreen)}
              />
            )}
            <IconButton
              label={o('eventLeave')}
              icon={<LogOut />}
              onClick={() => leaveOfficeEvent(event)}
            />
          </>
        }
      >
        <small>{o(phase === 'failed' ? 'eventMediaFailed' : standing)}</small>
      </OfficeCard>
      {screen && showsScreen && (
        <SharedScreen track={screen} onHide={() => setShowsScreen(false)} />
      )}
    </>
  );
}

/**
 * Shown in phase 'left' in place of the whole card, so none of the sound buttons can act on a stay
 * that is gone.
 */
function WayBack({ event, onJoin }: Pick<EventPanelProps, 'onJoin'> & { event: OfficeEventState }) {
  const { o } = useOfficeEntryText();
  const { eventId, name } = event;
  function comeBack() {
    // The phase is changed first, because a new join writes to the card only once it has connected
    // or failed. Until then the way back would stay up.
    patchOfficeEvent(eventId, { phase: 'joining' });
    onJoin(eventId);
  }
  return (
    <OfficeCard
      icon={<Radio />}
      title={o('eventLive', { name })}
      actions={
        <SecondaryButton icon={<LogIn />} onClick={comeBack}>
          {o('eventReturn')}
        </SecondaryButton>
      }
    />
  );
}

function SoundButtons({ event, token, onJoin }: EventPanelProps & { event: OfficeEventState }) {
  const { o } = useOfficeEntryText();
  // During an assistant call the button for joining is held back. It appears when the call ends,
  // and the person then joins by hand.
  const isAtAiDesk = voiceSessionStore((call) => !!call.agentId && isAssistantCallActive(call));
  const { eventId, phase, needsGesture, canSpeak, speaking, sharing, handRaised } = event;
  const isOnStage = event.role !== 'audience';
  // 'joining' covers a join under way as well as one not yet begun. In the first case
  // joinOfficeEventMedia answers a press by just showing the card again.
  const mayJoin = phase === 'joining' && !isAtAiDesk;

  // One button, two tasks: in phase 'joining' it joins, while on a live stay whose sound the
  // browser refused it resumes that sound.
  const play = () => (mayJoin ? onJoin(eventId) : playOfficeEventAudio());
  // Asks for the opposite of what the card shows. The card itself is corrected by the media code,
  // whether or not this succeeds.
  const speak = () =>
    setOfficeEventSpeaking(!speaking).catch(() => addVisitorNotice(o('eventMicrophoneFailed')));

  const share = () =>
    shareOfficeEventScreen(!sharing).catch((failure: unknown) => {
      // Closing the browser's choice of screens is no failure.
      const isCancelled = failure instanceof DOMException && failure.name === 'NotAllowedError';
      // A DOMException named 'NotAllowedError' stays silent; one named 'NotReadableError' brings
      // the notice.
      if (!isCancelled) addVisitorNotice(o('eventShareFailed'));
    });

  async function switchHand(visitToken: string) {
    await publicOfficeApi.raiseHand(visitToken, eventId, !handRaised);
    // Reached only if the request succeeded. After a failure the card keeps the old state, and the
    // next press tries the same change again.
    patchOfficeEvent(eventId, { handRaised: !handRaised });
  }

  // The buttons for speaking, sharing and the hand need a live stay. Sharing also needs a browser
  // with getDisplayMedia; the fallback to an empty object covers pages where mediaDevices is
  // missing, such as insecure ones. A hand already raised can be lowered even after raising has
  // been switched off.
  return (
    <>
      {(mayJoin || needsGesture) && (
        <PrimaryButton icon={<Play />} onClick={play}>
          {o('eventPlayAudio')}
        </PrimaryButton>
      )}
      {phase === 'live' && (isOnStage || canSpeak) && (
        <SecondaryButton icon={speaking ? <MicOff /> : <Mic />} onClick={speak}>
          {o(speaking ? 'eventStopSpeaking' : 'eventSpeak')}
        </SecondaryButton>
      )}
      {phase === 'live' &&
        event.canShare &&
        'getDisplayMedia' in (navigator.mediaDevices ?? {}) && (
          <SecondaryButton icon={sharing ? <ScreenShareOff /> : <ScreenShare />} onClick={share}>
            {o(sharing ? 'eventStopSharing' : 'eventShare')}
          </SecondaryButton>
        )}
      {phase === 'live' && token && !isOnStage && (event.canRaiseHand || handRaised) && (
        <SecondaryButton
          icon={<Hand />}
          onClick={() => tolerate('Raising a hand', switchHand(token))}
        >
          {o(handRaised ? 'eventLowerHand' : 'eventRaiseHand')}
        </SecondaryButton>
      )}
    </>
  );
}

function SharedScreen({ track, onHide }: { track: MediaStreamTrack; onHide(): void }) {
  const { o } = useOfficeEntryText();
  const video = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    // What showVideo returns is handed to React as the cleanup, so it runs before another track is
    // shown and on unmount.
    if (video.current) return showVideo(track, video.current);
  }, [track]);
  return (
    <div className="vk-glass office-presentation">
      <video ref={video} aria-label={o('eventScreen')} muted playsInline autoPlay />
      <IconButton size="sm" label={o('dismiss')} icon={<X />} onClick={onHide} />
    </div>
  );
}
