/*
 * Ties React props to one long-lived portrait object. A hook opens it in the host element and
 * gives null until then, or for good if opening fails. Separate effects pass on the look, the
 * movement and the view, so that a change of animation does not dress the character again.
 */
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import type { AvatarAction } from '#world/avatar/character-visual.ts';
import { useCharacterText } from '#world/character-creator/character-texts.ts';
import type { CapturePortrait } from '#world/character-creator/creator-source.ts';
import { failureText } from '#world/vocabulary/failure-text.ts';
import type { FittingReports } from './fitting.ts';
import { Portrait } from './portrait.ts';
import type { PortraitView } from './portrait-camera.ts';

interface PortraitPreviewProps extends FittingReports {
  /** A new record means a new assembly. */
  appearance: CharacterRecipe;
  action: AvatarAction;
  spin: boolean;
  view: PortraitView;
  /** Makes a repeated request for the same view count again. */
  viewNonce: number;
  captureRef: RefObject<CapturePortrait | null>;
}

export function PortraitPreview(props: PortraitPreviewProps) {
  const { appearance, action, spin, view, viewNonce, captureRef } = props;
  const label = useCharacterText().t('portrait');
  const host = useRef<HTMLDivElement>(null);
  const portrait = usePortrait(host, props);

  // Compares the record by identity: an equal but newly made one is worn again.
  useEffect(() => portrait?.fitting.wear(appearance), [portrait, appearance]);

  useEffect(() => {
    if (!portrait) return;
    portrait.action = action;
    portrait.camera.isTurning = spin;
    portrait.stage.canvas.ariaLabel = label;
  }, [portrait, action, spin, label]);

  useEffect(() => {
    // At 0 nobody has asked for a view, and the camera already starts at the full one.
    if (viewNonce > 0) portrait?.camera.glideTo(view);
  }, [portrait, view, viewNonce]);

  useEffect(() => {
    // The async wrapper turns an exception from `capture` into a rejected promise. The cleanup
    // empties the slot, so that a disposed portrait cannot be reached through it.
    captureRef.current = portrait && (async (size) => portrait.capture(size));
    return () => {
      captureRef.current = null;
    };
  }, [portrait, captureRef]);

  return <div ref={host} className="cc-portrait" />;
}

function usePortrait(host: RefObject<HTMLElement | null>, reports: FittingReports) {
  const [portrait, setPortrait] = useState<Portrait | null>(null);
  // Effect events call the latest callbacks without being dependencies. As dependencies, callbacks
  // made anew by a parent's render would dispose the portrait and open another one.
  const onLoading = useEffectEvent(reports.onLoading);
  const onError = useEffectEvent(reports.onError);

  useEffect(() => {
    if (!host.current) return;
    try {
      const opened = new Portrait(host.current, { onLoading, onError });
      setPortrait(opened);
      return () => opened.dispose();
    } catch (failure) {
      // A browser may refuse a second 3D context; the look can be chosen by its tiles all the same.
      onError(`Error: ${failureText(failure)}`);
    }
  }, [host]);

  return portrait;
}
