/*
 * Draws the row of quick controls for devices, reactions and menus, and decides which of them a
 * session gets. One piece of local state names the open popup, so opening one closes another. The
 * state of the devices is not kept here: it is read from useMediaState, and a press only calls
 * toggleMedia or stopAllMedia, after which the hook's new values redraw the buttons. Reactions are
 * passed up through onReact.
 */
import {
  ChevronUp,
  Ellipsis,
  Mic,
  MicOff,
  ScreenShare,
  Smile,
  Square,
  Video,
  VideoOff,
} from 'lucide-react';
import { useState } from 'react';
import type { Reaction } from '#contracts/office/live.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { openModal } from '#world/page/navigation/destinations.ts';
import { Overlay } from '#world/page/overlays/overlays.tsx';
import { useWhenCovered } from '#world/page/overlays/use-when-covered.ts';
import { stopAllMedia, toggleMedia, useMediaState } from '#world/page/voice/media-controls.ts';
import { useWorldSession } from '#world/state/world-contexts.ts';
import { MoreMenu, ViewMenu } from './capsule-menus.tsx';
import { CapsuleControl, CapsuleSlot, Popover } from './capsule-parts.tsx';
import { ReactionPicker } from './reaction-picker.tsx';
import './control-capsule.css';

/**
 * All popups of the capsule share this one type, which is why two of them cannot be open together.
 */
type CapsuleMenu = 'reaction' | 'more' | 'view' | 'audio' | 'video';

export function ControlCapsule({ onReact }: { onReact(reaction: Reaction): void }) {
  const { t } = useHudText();
  const { mode } = useWorldSession();
  const hasLabels = usePreferences(({ hud }) => hud.controlLabels);
  const media = useMediaState();
  const [menu, setMenu] = useState<CapsuleMenu | null>(null);
  const close = () => setMenu(null);
  // Compares with the menu of the current render: pressing the open one gives null, any other
  // replaces it. The More button cannot rely on this alone, since its second page is 'view':
  // toggle('more') would lead back to the first page there, so it calls close instead.
  const toggle = (wanted: CapsuleMenu) => setMenu(menu === wanted ? null : wanted);
  useWhenCovered(close);

  const isMember = mode === 'member';
  // Gives the three device buttons the same behaviour. While a change is pending all three are
  // disabled, not just the one that was pressed.
  const switchFor = (device: 'microphone' | 'camera' | 'share') => ({
    isOn: media[device],
    disabled: media.isPending,
    // The promise is not awaited here; whether the button looks on follows from media[device] and
    // not from this call's result.
    onClick: () => void toggleMedia(device, { isMember, pausedNotice: t('voicePrivate') }),
  });
  // Called as a function inside the row, so each caret shares the capsule's menu state. A guest
  // gets the audio caret only, a member both.
  const caretFor = (kind: 'audio' | 'video') => (
    <DeviceCaret kind={kind} isOpen={menu === kind} onToggle={() => toggle(kind)} close={close} />
  );

  // A demo has no device switches. A guest has the microphone with its caret, and a member also
  // has the camera, its caret and sharing. Stop depends on media.isSending alone and not on the
  // mode.
  return (
    <fieldset className="vk-glass velkari-capsule" aria-label={t('quick')} data-labels={hasLabels}>
      {mode !== 'demo' && (
        <>
          <CapsuleControl
            label={t('micLabel')}
            icon={media.microphone ? <Mic /> : <MicOff />}
            data-voice={media.marker}
            {...switchFor('microphone')}
          />
          {caretFor('audio')}
          {isMember && (
            <CapsuleControl
              label={t('cameraLabel')}
              icon={media.camera ? <Video /> : <VideoOff />}
              {...switchFor('camera')}
            />
          )}
          {isMember && caretFor('video')}
          <span className="velkari-divider" />
        </>
      )}
      <CapsuleSlot
        popup={(slot) =>
          menu === 'reaction' && <ReactionPicker slot={slot} onReact={onReact} onClose={close} />
        }
      >
        <CapsuleControl
          label={t('reactLabel')}
          icon={<Smile />}
          aria-expanded={menu === 'reaction'}
          data-optional
          onClick={() => toggle('reaction')}
        />
      </CapsuleSlot>
      {isMember && (
        <CapsuleControl label={t('shareLabel')} icon={<ScreenShare />} {...switchFor('share')} />
      )}
      <CapsuleSlot
        popup={(slot) => (
          <>
            {menu === 'more' && (
              <MoreMenu slot={slot} onChooseView={() => setMenu('view')} onClose={close} />
            )}
            {menu === 'view' && <ViewMenu slot={slot} onClose={close} />}
          </>
        )}
      >
        <CapsuleControl
          label={t('moreLabel')}
          icon={<Ellipsis />}
          aria-haspopup="menu"
          aria-expanded={menu === 'more' || menu === 'view'}
          onClick={() => (menu === 'view' ? close() : toggle('more'))}
        />
      </CapsuleSlot>
      {media.isSending && (
        <CapsuleControl
          label={t('stopLabel')}
          icon={<Square />}
          data-tone="danger"
          onClick={() => void stopAllMedia()}
        />
      )}
    </fieldset>
  );
}

interface DeviceCaretProps {
  kind: 'audio' | 'video';
  isOpen: boolean;
  onToggle(): void;
  close(): void;
}

/**
 * Holds no open state itself: the capsule passes isOpen, and both ways out, the caret and the
 * popover's onClose, report back to it.
 */
function DeviceCaret({ kind, isOpen, onToggle, close }: DeviceCaretProps) {
  const label = useHudText().t(kind === 'audio' ? 'audioDevices' : 'videoDevices');
  // The second argument is the modal's detail, here the devices part of the settings.
  const onOpenSettings = () => openModal('settings', 'devices');
  return (
    <CapsuleSlot
      popup={(slot) =>
        isOpen && (
          <Popover slot={slot} onClose={close}>
            <Overlay name="devices" props={{ kind, onOpenSettings }} />
          </Popover>
        )
      }
    >
      <button
        type="button"
        className="velkari-caret"
        aria-label={label}
        aria-expanded={isOpen}
        data-tip={label}
        onClick={onToggle}
      >
        <ChevronUp size={12} />
      </button>
    </CapsuleSlot>
  );
}
