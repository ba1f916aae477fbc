/*
 * Draws the bar below a meeting: microphone, camera, screen, reactions, leaving, and whatever the
 * caller places at its end. What each button shows comes from the shared panel store, while a
 * press goes to meetingMedia or to the session. The buttons thus do not remember a press: they
 * change when the store does. Starting a source or reacting needs a live connection and the
 * matching grant.
 */
import {
  Mic,
  MicOff,
  PhoneOff,
  ScreenShare,
  ScreenShareOff,
  Smile,
  Video,
  VideoOff,
} from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { MEETING_REACTIONS } from '#communications/media/meeting/meeting-reactions.ts';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { leaveMeeting } from '#communications/meetings/session/meeting-session.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';

/**
 * The keys are both the field read from a peer and the kind passed to meetingMedia.toggle. The
 * screen's icons look swapped beside the others: microphone and camera show their present state,
 * the screen shows what a press will do.
 */
const SOURCES = {
  microphone: { label: 'cmMicrophone', grant: 'audio', On: Mic, Off: MicOff },
  camera: { label: 'cmCamera', grant: 'video', On: Video, Off: VideoOff },
  screen: { label: 'cmShareScreen', grant: 'screen', On: ScreenShareOff, Off: ScreenShare },
} as const;

/** The children stand at its end. */
export function ControlBar({ children }: { children: ReactNode }) {
  const text = useMeetingText();
  const { api, action, detail } = usePanel();
  // The panel does not wait for the request to leave. It closes at once if it was opened for the
  // call, and otherwise stays as it was.
  function leave() {
    void action.run(() => leaveMeeting(api));
    communicationsPanelStore.setState(({ open, isForCall }) => ({ open: open && !isForCall }));
  }
  // Screen sharing is offered where the browser has getDisplayMedia. The fallback object matters
  // because mediaDevices can be undefined, and the in operator throws on undefined.
  return (
    <footer className="meeting-bar">
      <div className="meeting-controls">
        <SourceButton kind="microphone" />
        <SourceButton kind="camera" />
        {'getDisplayMedia' in (navigator.mediaDevices ?? {}) && <SourceButton kind="screen" />}
        <Reactions />
        <IconButton
          className="meeting-leave"
          label={text(detail.data?.type === 'direct_call' ? 'cmHangUp' : 'cmLeave')}
          icon={<PhoneOff />}
          onClick={leave}
        />
      </div>
      <div className="meeting-sides">{children}</div>
    </footer>
  );
}

export function SourceButton({ kind }: { kind: keyof typeof SOURCES }) {
  const text = useMeetingText();
  const { label, grant, On, Off } = SOURCES[kind];
  // The first peer is read as the reader's own; with no peers yet the source counts as off.
  const isOn = communicationsPanelStore(({ peers }) => peers[0]?.[kind] ?? false);
  // Both are needed, because a grant may still be in the store while the connection is down.
  const mayStart = communicationsPanelStore(
    ({ grants, connection }) => connection === 'connected' && grants?.[grant],
  );
  // Disabled just when the source is off and may not start, so one that is on can still be turned
  // off after its grant or the connection is lost.
  return (
    <IconButton
      label={text(label)}
      icon={isOn ? <On /> : <Off />}
      active={isOn}
      disabled={!isOn && !mayStart}
      onClick={() => meetingMedia.toggle(kind)}
    />
  );
}

function Reactions() {
  const text = useMeetingText();
  const [isOpen, setOpen] = useState(false);
  const mayReact = communicationsPanelStore(
    ({ grants, connection }) => connection === 'connected' && grants?.data,
  );
  // Listens for Escape while the list is open, so that a closed list does not take the key from
  // other layers.
  useEscape(() => setOpen(false), 'menu', isOpen);

  // The list closes before the reaction is sent, and a failure to send is left to tolerate instead
  // of reaching the reader through action.
  function react(emoji: string) {
    setOpen(false);
    void tolerate('Sending a reaction', meetingMedia.reaction(emoji));
  }

  return (
    <>
      <IconButton
        label={text('cmReact')}
        icon={<Smile />}
        aria-expanded={isOpen}
        disabled={!mayReact}
        onClick={() => setOpen(!isOpen)}
      />
      {isOpen && <ReactionList onReact={react} />}
    </>
  );
}

/**
 * A component of its own, so that useFocusReturn lives exactly as long as the open list.
 */
function ReactionList({ onReact }: { onReact(emoji: string): void }) {
  useFocusReturn();
  return (
    <div className="meeting-reactions">
      {MEETING_REACTIONS.map((emoji) => (
        <button key={emoji} type="button" onClick={() => onReact(emoji)}>
          {emoji}
        </button>
      ))}
    </div>
  );
}
