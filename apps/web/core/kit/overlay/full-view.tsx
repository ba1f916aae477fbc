/*
 * Shows an element in full view, natively if possible and otherwise through an attribute for the
 * style sheet. `enter` asks the browser and turns to the fallback when that fails; the native
 * state follows the `fullscreenchange` event alone, so it is also right when the browser leaves by
 * itself. The caller puts `ref` and `props` on the same element.
 */
import { ArrowLeft } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { logger } from '#core/kit/logger.ts';
import { useText } from '#core/texts/dictionary.ts';
import { SecondaryButton } from './buttons.tsx';
import './full-view.css';

/** Lets a media element fill the screen or, where the browser refuses that, the page. */
export function useFullView<Element extends HTMLElement>() {
  const ref = useRef<Element>(null);
  const [native, setNative] = useState(false);
  const [fallback, setFallback] = useState(false);
  const active = native || fallback;
  useEscape(exit, 'menu', active);

  useEffect(() => {
    // Kept for the cleanup, by which time React may have cleared the ref.
    const element = ref.current;
    // Without the first check, an unmounted element and no full screen would compare null with
    // null and count as active.
    const follow = () => setNative(!!ref.current && document.fullscreenElement === ref.current);
    document.addEventListener('fullscreenchange', follow);
    return () => {
      document.removeEventListener('fullscreenchange', follow);
      if (document.fullscreenElement === element) leaveFullscreen();
    };
  }, []);

  async function enter() {
    try {
      // The state is not set here on success, as the event does that. A browser without this
      // method throws, which ends in the fallback just as a refusal does.
      await ref.current?.requestFullscreen({ navigationUI: 'hide' });
    } catch (failure) {
      logger.debug('Full screen is not to be had', failure);
      setFallback(true);
    }
  }

  // Ends both kinds without asking which is on: leaving does nothing when there is no full screen,
  // and the fallback may already be false.
  function exit() {
    leaveFullscreen();
    setFallback(false);
  }

  const toggle = () => (active ? exit() : void enter());
  // The attribute marks the fallback only; in native full screen it is absent, though `active` is
  // true.
  const props = { 'data-full-view': fallback ? '' : undefined, onDoubleClick: toggle };
  return { ref, active, enter, exit, toggle, props };
}

function leaveFullscreen(): void {
  // `exitFullscreen` rejects when nothing fills the screen.
  if (!document.fullscreenElement) return;
  document.exitFullscreen().catch((failure) => logger.debug('Full screen was not left', failure));
}

/** A child of the element, seen only in full view. */
export function FullViewHeader({ name, onBack }: { name: string; onBack(): void }) {
  const { t } = useText();
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: only keeps the press from the element below
    <div className="vk-full-view-header" onDoubleClick={(event) => event.stopPropagation()}>
      <SecondaryButton size="sm" icon={<ArrowLeft className="vk-mirror" />} onClick={onBack}>
        {t('back')}
      </SecondaryButton>
      <b>{name}</b>
    </div>
  );
}
