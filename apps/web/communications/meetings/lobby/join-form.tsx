/*
 * The step before entering a meeting: a preview of one's own microphone and camera, a name field
 * for guests, and the button to join. Preview and form read the same localMediaStore, so what the
 * preview shows is what joining asks for. When the panel context says that the user is waiting,
 * the name and the button give way to a waiting notice with a way to stop. Meanwhile each switch
 * of a device is passed on to the session as a wish.
 */
import { Mic, MicOff, Video, VideoOff } from 'lucide-react';
import { type FormEvent, useEffect, useState } from 'react';
import { DeviceCheck } from '#communications/meetings/media/device-check.tsx';
import { localMediaStore } from '#communications/meetings/media/local-media-store.ts';
import { StreamVideo } from '#communications/meetings/media/stream-video.tsx';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import {
  changeWish,
  joinMeeting,
  leaveMeeting,
} from '#communications/meetings/session/meeting-session.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import type { MeetingDetail } from '#contracts/communications/meetings.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Button, IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';

/** Bookings allow longer ones, which then stand here already. */
const LONGEST_NAME = 80;

/** One joins as the preview shows: with the microphone and camera that are on in it. */
export function JoinForm({ id, meeting }: { id: string; meeting: MeetingDetail }) {
  const text = useMeetingText();
  const { org, api, action, isWaiting, statusNotice } = usePanel();
  const { microphone, camera, stop } = localMediaStore();
  // The store still names this meeting but has no connection to it, which means that the user was
  // in it and fell out. The warning above the preview rests on this.
  const wasDropped = communicationsPanelStore(
    (state) => state.meeting?.id === meeting.id && state.connection === 'idle',
  );
  // The booked name is read only for the first render, so later updates of the meeting do not
  // overwrite what the guest types. A name of 95 characters is cut to 80 to fit the field's own
  // limit.
  const [guestName, setGuestName] = useState(meeting.self?.name?.slice(0, LONGEST_NAME) ?? '');
  const [isChecking, setChecking] = useState(false);
  // Guests who have been admitted are not asked again. If the meeting has no entry for oneself,
  // admission is undefined and the name is asked for.
  const asksName = !org && meeting.self?.admission !== 'admitted';
  const devices = { microphone: microphone !== null, camera: camera !== null };
  // The effect does nothing but return stop as its cleanup, so the preview's devices are released
  // when the form goes away. Joining receives only on or off for each device, not the preview's
  // streams.
  useEffect(() => stop, [stop]);
  useWishWhileWaiting(devices);

  function join(event: FormEvent) {
    event.preventDefault();
    // The name is sent only if it was asked for. Spreading false adds nothing, so for others the
    // guestName key is absent and not empty.
    void action.run(() => joinMeeting(api, id, { ...devices, ...(asksName && { guestName }) }));
  }

  return (
    <form className="meeting-stack" onSubmit={join}>
      {wasDropped && <Callout tone="warning">{text('cmWasDropped')}</Callout>}
      <Preview />
      {isWaiting ? (
        <Waiting onStop={() => action.run(() => leaveMeeting(api))} />
      ) : (
        <>
          {asksName && (
            <Field label={text('cmYourName')}>
              <TextInput
                value={guestName}
                onChange={setGuestName}
                maxLength={LONGEST_NAME}
                autoComplete="name"
                required
              />
            </Field>
          )}
          <PrimaryButton
            type="submit"
            size="lg"
            disabled={
              action.busy || statusNotice?.callsUnavailable || (asksName && !guestName.trim())
            }
          >
            {text('cmJoin')}
          </PrimaryButton>
        </>
      )}
      <Button
        variant="tertiary"
        aria-expanded={isChecking}
        onClick={() => setChecking(!isChecking)}
      >
        {text('cmCheckDevices')}
      </Button>
      {isChecking && <DeviceCheck />}
    </form>
  );
}

/**
 * A device counts as on when the store holds a stream for it; there is no separate flag that could
 * disagree with the picture.
 */
function Preview() {
  const text = useMeetingText();
  const { microphone, camera, pending, toggle } = localMediaStore();
  return (
    <div className="meeting-preview">
      {camera ? <StreamVideo stream={camera} /> : <p>{text('cmCameraOff')}</p>}
      <div className="meeting-controls" aria-busy={pending !== null}>
        <IconButton
          label={text('cmMicrophone')}
          icon={microphone ? <Mic /> : <MicOff />}
          active={microphone !== null}
          onClick={() => toggle('microphone')}
        />
        <IconButton
          label={text('cmCamera')}
          icon={camera ? <Video /> : <VideoOff />}
          active={camera !== null}
          onClick={() => toggle('camera')}
        />
      </div>
    </div>
  );
}

/**
 * Only the text is in the status region, so the button is not read out along with it.
 */
function Waiting({ onStop }: { onStop(): void }) {
  const text = useMeetingText();
  return (
    <div className="meeting-waiting">
      <span className="vk-spinner" aria-hidden="true" />
      <p role="status">
        <b>{text('cmWaitingTitle')}</b>
        <small className="vk-note">{text('cmWaitingLead')}</small>
      </p>
      <SecondaryButton onClick={onStop}>{text('cmStopWaiting')}</SecondaryButton>
    </div>
  );
}

/** Who switches the camera off while waiting, or closes the preview, must not come in with it on. */
function useWishWhileWaiting({ microphone, camera }: { microphone: boolean; camera: boolean }) {
  // The effect depends on the two booleans, not on the object, which is new on each render. When
  // the camera is switched off, the cleanup first sets an empty wish, and then the new one is set
  // with camera false. On unmount the empty wish remains.
  useEffect(() => {
    changeWish({ microphone, camera });
    return () => changeWish({});
  }, [microphone, camera]);
}
