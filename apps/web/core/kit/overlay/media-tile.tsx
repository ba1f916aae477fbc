/*
 * Draws a selectable tile with a picture or a fallback, a label and an optional corner mark. The
 * whole tile is one button, so `corner` and `fallback` must not hold controls of their own.
 */
import { Check } from 'lucide-react';
import type { DragEventHandler, ReactNode, SyntheticEvent } from 'react';
import './media-tile.css';

interface MediaTileProps {
  label: string;
  src?: string | null;
  selected?: boolean;
  onSelect?(): void;
  /** "square", "portrait" or "wide"; 4 to 3 otherwise. */
  ratio?: string;
  /** Shown when there is no picture at all, not when one fails to load. */
  fallback?: ReactNode;
  corner?: ReactNode;
  title?: string;
  draggable?: boolean;
  onDragStart?: DragEventHandler<HTMLButtonElement>;
}

export function MediaTile({
  label,
  src,
  selected,
  onSelect,
  ratio,
  fallback,
  corner,
  title,
  ...dragging
}: MediaTileProps) {
  // The drag handlers land on the button, while the image is not draggable, so that a drag takes
  // the tile and not the bare picture.
  return (
    <button
      type="button"
      className="vk-tile"
      aria-pressed={selected}
      data-ratio={ratio}
      title={title ?? label}
      onClick={onSelect}
      {...dragging}
    >
      <span className="vk-tile-media">
        {src ? (
          <img key={src} src={src} alt="" loading="lazy" draggable={false} onError={hideImage} />
        ) : (
          fallback
        )}
      </span>
      <span className="vk-tile-label">{label}</span>
      {selected && (
        <span className="vk-tile-check">
          <Check strokeWidth={3} />
        </span>
      )}
      {corner && <span className="vk-tile-corner">{corner}</span>}
    </button>
  );
}

function hideImage(event: SyntheticEvent<HTMLImageElement>): void {
  // Set on the element itself, outside React's state. The image is keyed by its `src`, so another
  // picture gets a new element and is not hidden by an earlier failure.
  event.currentTarget.hidden = true;
}
