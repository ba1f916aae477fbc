// biome-ignore-all lint/a11y/useSemanticElements: a fieldset would bring its own layout
import { type ReactNode, useState } from 'react';
import { classNames } from '#core/kit/styles/class-names.ts';
import './badge.css';
import './glass.css';
import './bubbles.css';

/** Pixels from the top left, as the office projects them, in either direction of writing. */
interface BubblePlace {
  x: number;
  y: number;
  label: string;
}

interface PromptBubbleProps extends BubblePlace {
  text: ReactNode;
  keyHint?: string;
  icon?: ReactNode;
  onPress(): void;
  extra?: { label: string; icon: ReactNode; onPress(): void };
}

export function PromptBubble({
  x,
  y,
  label,
  text,
  keyHint,
  icon,
  onPress,
  extra,
}: PromptBubbleProps) {
  // While the view still moves, the button must not slip from under the hand that is about to press.
  const [held, setHeld] = useState<Pick<BubblePlace, 'x' | 'y'>>();
  const place = held ?? { x, y };
  return (
    <div
      className="vk-prompt"
      style={{ left: place.x, top: place.y }}
      role="group"
      aria-label={label}
      onPointerMove={() => setHeld(place)}
      onPointerLeave={() => setHeld(undefined)}
    >
      <button type="button" className="vk-prompt-main" onClick={onPress}>
        {keyHint && <kbd className="vk-kbd vk-prompt-key">{keyHint}</kbd>}
        {icon && <span className="vk-prompt-icon">{icon}</span>}
        <span className="vk-prompt-text">{text}</span>
      </button>
      {extra && (
        <button
          type="button"
          className="vk-prompt-extra"
          aria-label={extra.label}
          title={extra.label}
          onClick={extra.onPress}
        >
          {extra.icon}
        </button>
      )}
    </div>
  );
}

/** Nearer to the top than this, a bubble would lie under the top bar. */
const ROOM_ABOVE_PX = 220;

interface OverlayBubbleProps extends BubblePlace {
  placement?: 'above' | 'below';
  className?: string;
  children: ReactNode;
}

export function OverlayBubble({
  x,
  y,
  placement = y < ROOM_ABOVE_PX ? 'below' : 'above',
  className,
  label,
  children,
}: OverlayBubbleProps) {
  return (
    <div
      className={classNames('vk-glass vk-bubble', className)}
      style={{ left: x, top: y }}
      data-placement={placement}
      role="group"
      aria-label={label}
    >
      {children}
    </div>
  );
}
