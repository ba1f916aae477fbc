/*
 * Lays out the portrait with its view buttons, animation tabs and turning switch, and holds what
 * they choose. The choices go down to the preview as props, while loading and error reports come
 * back through callbacks. The look passes through a hook first, which holds it back during a drag
 * or a burst of changes. A capture asked for by the host reaches the current portrait through a
 * shared ref.
 */
import { IterationCw, PersonStanding, Rotate3d, ScanFace } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import type { AvatarAppearance } from '#contracts/office/appearance.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayLoading } from '#core/kit/overlay/states.tsx';
import { OverlayTabs } from '#core/kit/overlay/tabs.tsx';
import { useCharacterText } from '#world/character-creator/character-texts.ts';
import type { CapturePortrait, CreatorSource } from '#world/character-creator/creator-source.ts';
import { PREVIEW_NOT_READY } from './portrait.ts';
import type { PortraitView } from './portrait-camera.ts';
import { PortraitPreview } from './portrait-preview.tsx';
import { useFollowedRecipe } from './use-followed-recipe.ts';
import './portrait-pane.css';

/**
 * Each value is also part of a text key, as 'idle' is of `anim_idle`, so a new one needs its text
 * too.
 */
const PREVIEW_ANIMATIONS = ['idle', 'walk', 'sit', 'wave'] as const;

const VIEW_BUTTONS = [
  { view: 'full', text: 'viewFull', icon: <PersonStanding /> },
  { view: 'face', text: 'viewFace', icon: <ScanFace /> },
  { view: 'back', text: 'viewBack', icon: <IterationCw /> },
] as const;

interface PortraitPaneProps {
  look: AvatarAppearance;
  isDragging: boolean;
  /** Gets an empty text when another look is tried on. */
  onError(text: string): void;
  registerCapture: CreatorSource['registerCapture'];
}

/** The portrait with the controls for its angle and movement. */
export function PortraitPane({ look, isDragging, onError, registerCapture }: PortraitPaneProps) {
  const { t } = useCharacterText();
  const recipe = useFollowedRecipe(look, isDragging);
  const captureRef = useCaptureSlot(registerCapture);
  const [animation, setAnimation] = useState<(typeof PREVIEW_ANIMATIONS)[number]>('idle');
  const [isTurning, setTurning] = useState(false);
  // The nonce counts requests. It starts at 0, which the preview takes as no request, so the first
  // showing starts without a glide.
  const [camera, setCamera] = useState({ view: 'full' as PortraitView, nonce: 0 });
  const [isLoading, setLoading] = useState(false);

  // Turning has to end here, because the camera leaves its goal alone while it turns. The count
  // rises even for the view already chosen: two presses on the face give 1 and then 2, so the
  // second brings back a camera that was dragged away in between.
  function requestView(view: PortraitView) {
    setTurning(false);
    setCamera({ view, nonce: camera.nonce + 1 });
  }

  // A new loading clears the former error. Its end leaves the text alone, so an error reported on
  // the way stays readable.
  function noteLoading(hasBegun: boolean) {
    setLoading(hasBegun);
    if (hasBegun) onError('');
  }

  return (
    <div className="cc-preview">
      <div className="cc-stage">
        <PortraitPreview
          appearance={recipe}
          action={animation}
          spin={isTurning}
          view={camera.view}
          viewNonce={camera.nonce}
          captureRef={captureRef}
          onError={onError}
          onLoading={noteLoading}
        />
        <p className="cc-hint">{t('previewHint')}</p>
        {isLoading && <OverlayLoading label={t('loadingPiece')} />}
        <fieldset className="cc-views" aria-label={t('previewViews')}>
          {VIEW_BUTTONS.map(({ view, text, icon }) => (
            <IconButton
              key={view}
              label={t(text)}
              icon={icon}
              active={view === camera.view && !isTurning}
              onClick={() => requestView(view)}
            />
          ))}
        </fieldset>
      </div>
      <div className="cc-motion">
        <OverlayTabs
          label={t('previewAnimation')}
          items={PREVIEW_ANIMATIONS.map((value) => ({ value, label: t(`anim_${value}`) }))}
          value={animation}
          onChange={setAnimation}
        />
        <IconButton
          label={t('turnAround')}
          icon={<Rotate3d />}
          active={isTurning}
          onClick={() => setTurning(!isTurning)}
        />
      </div>
    </div>
  );
}

/** The host keeps one function, which serves whichever portrait is shown when it is called. */
function useCaptureSlot(registerCapture: CreatorSource['registerCapture']) {
  const slot = useRef<CapturePortrait | null>(null);
  // The registered function looks into the slot when it is called, so a portrait that is opened
  // later needs no new registration. While the slot is empty, the caller gets a rejected promise,
  // not an exception. A host may leave out `registerCapture`.
  useEffect(() => {
    registerCapture?.(
      (size) => slot.current?.(size) ?? Promise.reject(new Error(PREVIEW_NOT_READY)),
    );
  }, [registerCapture]);
  return slot;
}
