/*
 * Provides the parts that the office's cards share: the card itself, the mute buttons and the list
 * of notices. A card that unmounts while it holds the focus passes it on to another card or the
 * office. Notices are read from the visitor store and go after a while, when dismissed, or once
 * their action has been started.
 */
import { Mic, MicOff, X } from 'lucide-react';
import { type ComponentProps, type ReactNode, useEffect, useLayoutEffect, useRef } from 'react';
import { spatialVoice } from '#communications/media/spatial-voice.ts';
import { voiceStore } from '#communications/media/voice/voice-store.ts';
import { isFocusLost } from '#core/browser/use-heading-focus.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Button, IconButton } from '#core/kit/overlay/buttons.tsx';
import { removeVisitorNotice, visitorWorldStore } from '#entry/visits/visitor-world-store.ts';
import { useOfficeEntryText } from '#entry/visits/world-texts.ts';
import '#core/kit/overlay/glass.css';
import './office-cards.css';

const NOTICE_MS = 8000;

/**
 * The section's own title is left out because here it is required, and serves as both heading and
 * accessible name.
 */
interface OfficeCardProps extends Omit<ComponentProps<'section'>, 'title'> {
  icon: ReactNode;
  title: string;
  actions: ReactNode;
}

/**
 * The remaining props are spread after the defaults and win over them: a request card's aria-live
 * 'assertive' replaces 'polite'.
 */
export function OfficeCard({ icon, title, actions, children, ...section }: OfficeCardProps) {
  const card = useRef<HTMLElement>(null);
  // A layout effect's cleanup runs while the card is still in the document, so it can tell whether
  // the focus is inside. An ordinary effect's cleanup could come after the removal.
  useLayoutEffect(() => {
    const { current } = card;
    return () => {
      // Waits for React to finish the update, so that goOn can find a card that replaces this one.
      if (current?.contains(document.activeElement)) queueMicrotask(goOn);
    };
  }, []);
  return (
    <section
      ref={card}
      className="vk-glass office-card"
      aria-label={title}
      aria-live="polite"
      {...section}
    >
      <span className="office-card-icon">{icon}</span>
      <div className="office-card-words">
        <strong>{title}</strong>
        {children}
      </div>
      <div ref={keepFocusInList} className="office-card-actions">
        {actions}
      </div>
    </section>
  );
}

/** Whose card goes has the focus on the one that took its place, or else in the office. */
function goOn(): void {
  if (!isFocusLost()) return;
  // Takes the first enabled card button in document order; preventScroll keeps the page from
  // jumping to it.
  const next = document.querySelector<HTMLElement>('.office-card-actions button:enabled');
  (next ?? document.getElementById('world-canvas'))?.focus({ preventScroll: true });
}

/**
 * onMute receives the wanted state, not the present one: with muted true, a click calls
 * onMute(false).
 */
export function MuteButton({ muted, onMute }: { muted: boolean; onMute(muted: boolean): void }) {
  const { o } = useOfficeEntryText();
  return (
    <IconButton
      label={o(muted ? 'deskUnmute' : 'deskMute')}
      icon={muted ? <MicOff /> : <Mic />}
      active={muted}
      onClick={() => onMute(!muted)}
    />
  );
}

/** A talk between a member and a visitor runs over proximity voice. */
export function ProximityMuteButton() {
  const isEnabled = voiceStore(({ enabled }) => enabled);
  const isMuted = voiceStore(({ muted }) => muted);
  // Without proximity voice there is nothing to mute, so a card may include this button without
  // asking first.
  if (!isEnabled) return null;
  return <MuteButton muted={isMuted} onMute={(muted) => void spatialVoice.setMuted(muted)} />;
}

export function OfficeNotices() {
  const { o } = useOfficeEntryText();
  const notices = visitorWorldStore((world) => world.notices);
  // Only the oldest notice is timed, and any change to the list starts its 8000 ms again. If a
  // second notice comes after 5000 ms, the first goes at 13000 ms and the second at 21000 ms,
  // unless something else changes the list.
  useEffect(() => {
    const [oldest] = notices;
    if (!oldest) return;
    const timer = setTimeout(() => removeVisitorNotice(oldest.id), NOTICE_MS);
    return () => clearTimeout(timer);
  }, [notices]);
  if (notices.length === 0) return null;
  return (
    <div className="office-notices" role="status">
      {notices.map(({ id, text, action }) => (
        <div key={id} className="vk-glass office-notice">
          <span>{text}</span>
          {action && (
            <Button
              size="sm"
              variant="secondary"
              onClick={() => {
                // Not awaited, so the notice goes at once whatever becomes of the action.
                action.run();
                removeVisitorNotice(id);
              }}
            >
              {action.label}
            </Button>
          )}
          <IconButton
            size="sm"
            label={o('dismiss')}
            icon={<X />}
            onClick={() => removeVisitorNotice(id)}
          />
        </div>
      ))}
    </div>
  );
}
