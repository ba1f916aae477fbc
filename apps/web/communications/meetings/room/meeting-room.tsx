/*
 * Puts the room of a running meeting together: notices on top, the stage with at most one side
 * panel next to it, and the control bar below. The name of the open side is the one piece of state
 * here, and it steers the panel, the pressed look of its button and whether a knock is announced.
 * The sides are rebuilt from the panel context on each render, so an open one follows new meeting
 * details. Media, people and files are left to the components placed here.
 */
import { CircleDot, Paperclip, Settings2, Users, X } from 'lucide-react';
import { type ReactNode, useRef, useState } from 'react';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { DeviceCheck } from '#communications/meetings/media/device-check.tsx';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { MeetingCaptures } from '#communications/meetings/recordings/recording-controls.tsx';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { useFocusOnOpening } from '#core/kit/layers/use-focus-trap.ts';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { ControlBar } from './control-bar.tsx';
import { MeetingFiles } from './meeting-files.tsx';
import { DoorButtons, MeetingPeople } from './meeting-people.tsx';
import { MeetingStage } from './meeting-stage.tsx';
import { RecordingNotice } from './recording-notice.tsx';
import { useKnock } from './use-knock.ts';
import './meeting-room.css';

/**
 * One entry serves twice: name, label and icon make the button in the bar, and label and content
 * fill the panel. The name must be unique, as it is the key and the value kept in state.
 */
interface Side {
  name: string;
  label: string;
  icon: ReactNode;
  content: ReactNode;
}

export function MeetingRoom() {
  const sides = useSides();
  // Null means that no side is open. The name is stored rather than the side itself, whose content
  // would go stale.
  const [sideName, setSideName] = useState<string | null>(null);
  // Undefined when nothing is open, and also when the open side is no longer offered; the panel
  // then disappears without an error.
  const side = sides.find(({ name }) => name === sideName);
  // Pressing the button of the open side closes it, and another button switches over. The key on
  // the panel makes React mount it anew on a switch, so the focus moves to the new side too.
  // Knocks are not announced while the people are open, since the same door buttons are in that
  // list.
  return (
    <>
      <RoomNotices showsDoor={sideName !== 'people'} />
      <div className="meeting-room">
        <MeetingStage />
        {side && (
          <RoomSide key={side.name} label={side.label} onClose={() => setSideName(null)}>
            {side.content}
          </RoomSide>
        )}
      </div>
      <ControlBar>
        {sides.map(({ name, label, icon }) => (
          <IconButton
            key={name}
            label={label}
            icon={icon}
            active={name === sideName}
            onClick={() => setSideName(name === sideName ? null : name)}
          />
        ))}
      </ControlBar>
    </>
  );
}

interface RoomSideProps {
  label: string;
  onClose(): void;
  children: ReactNode;
}

/** It stands before the controls that open it, so it takes the focus, and gives it back. */
function RoomSide({ label, onClose, children }: RoomSideProps) {
  const { t } = useText();
  // The section has a tabIndex of -1, which lets a script focus it without making it a stop for
  // the Tab key.
  const section = useRef<HTMLElement>(null);
  useFocusOnOpening(section);
  return (
    <section ref={section} className="meeting-side" aria-label={label} tabIndex={-1}>
      <header>
        <h3>{label}</h3>
        <IconButton size="sm" label={t('close')} icon={<X />} onClick={onClose} />
      </header>
      <div className="communications-body">{children}</div>
    </section>
  );
}

/**
 * Before the details have loaded, the sides are offered with empty content, so the buttons in the
 * bar do not jump about. Captures need an organization and are left out without one; the device
 * check needs no meeting.
 */
function useSides(): Side[] {
  const text = useMeetingText();
  const { org, detail } = usePanel();
  const meeting = detail.data;
  // The extra types are what "org &&" leaves behind when org is missing or empty.
  const sides: (Side | null | undefined | '')[] = [
    {
      name: 'people',
      label: text('cmTabPeople'),
      icon: <Users />,
      content: meeting && <MeetingPeople meeting={meeting} />,
    },
    {
      name: 'files',
      label: text('files'),
      icon: <Paperclip />,
      content: meeting && <MeetingFiles meeting={meeting} />,
    },
    org && {
      name: 'captures',
      label: text('cmTabCaptures'),
      icon: <CircleDot />,
      content: meeting && <MeetingCaptures org={org} meeting={meeting} />,
    },
    { name: 'devices', label: text('cmTabDevices'), icon: <Settings2 />, content: <DeviceCheck /> },
  ];
  // A missing side becomes an empty array, which flatMap drops, so the result holds real sides
  // alone.
  return sides.flatMap((side) => side || []);
}

/**
 * The surrounding element stays mounted even when it has nothing to say. Screen readers announce
 * changes inside a live region that already exists, and can miss one that arrives together with
 * its text.
 */
function RoomNotices({ showsDoor }: { showsDoor: boolean }) {
  const text = useMeetingText();
  const { detail, action } = usePanel();
  const { connection, needsAudio, peers } = communicationsPanelStore();
  const people = detail.data?.participants ?? [];
  const knocking = useKnock();
  // The reader's own entry is found by the identity of the first peer. Without peers that is
  // undefined and matches nobody, so no notice appears before the connection stands.
  const isMuted = people.some(({ id, muted }) => muted && id === peers[0]?.identity);
  return (
    <div className="meeting-notices" aria-live="polite">
      {connection === 'reconnecting' && (
        <Callout tone="warning">{text('cmReconnectingLead')}</Callout>
      )}
      <RecordingNotice />
      {isMuted && <Callout>{text('cmMutedByHost')}</Callout>}
      {needsAudio && (
        <Callout tone="warning">
          <p>{text('cmSoundBlocked')}</p>
          <SecondaryButton size="sm" onClick={() => action.run(() => meetingMedia.resumeAudio())}>
            {text('cmEnableSound')}
          </SecondaryButton>
        </Callout>
      )}
      {knocking && showsDoor && (
        <Callout key={knocking.id} tone="primary">
          <p>{knocking.line}</p>
          <DoorButtons participantId={knocking.id} />
        </Callout>
      )}
    </div>
  );
}
