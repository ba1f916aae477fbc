import { Undo2, ZoomIn, ZoomOut } from 'lucide-react';
import { type KeyboardEvent, type MouseEvent, type ReactNode, useState } from 'react';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { pointOnPage } from './field-box.tsx';
import type { FieldEditing } from './use-field-editing.ts';

/** In fifths, which add up without rounding. */
const ZOOM = { least: 3, plain: 5, most: 10 };
const MIDDLE = { x: 0.5, y: 0.5 };

interface PageStageProps {
  note: string;
  problem: ReactNode;
  editing: FieldEditing;
  children: ReactNode;
}

export function PageStage({ note, problem, editing, children }: PageStageProps) {
  const { s } = useSignText();
  const [zoom, setZoom] = useState(ZOOM.plain);
  return (
    <div className="sign-editor-stage">
      <div className="sign-editor-tools">
        <span className="app-note" role="status">
          {note}
        </span>
        <IconButton
          size="sm"
          label={s('undo')}
          icon={<Undo2 />}
          disabled={!editing.canUndo}
          onClick={editing.undo}
        />
        <IconButton
          size="sm"
          label={s('zoomOut')}
          icon={<ZoomOut />}
          disabled={zoom === ZOOM.least}
          onClick={() => setZoom(zoom - 1)}
        />
        <IconButton
          size="sm"
          label={s('zoomIn')}
          icon={<ZoomIn />}
          disabled={zoom === ZOOM.most}
          onClick={() => setZoom(zoom + 1)}
        />
      </div>
      {problem}
      <div
        className="sign-editor-desk"
        dir="ltr"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll it
        tabIndex={0}
        style={{ '--zoom': zoom / ZOOM.plain }}
      >
        {children}
      </div>
    </div>
  );
}

interface PlacingLayerProps {
  onPlace(centre: { x: number; y: number }): void;
  onCancel(): void;
}

/** Covers the page beneath the fields. It takes the keyboard, which places in the middle. */
export function PlacingLayer({ onPlace, onCancel }: PlacingLayerProps) {
  const { s } = useSignText();

  /** Enter places at once: it may follow closely on the one that chose the type. */
  function actByKey(event: KeyboardEvent) {
    if (event.key !== 'Escape' && event.key !== 'Enter') return;
    event.preventDefault();
    if (event.key === 'Escape') onCancel();
    else if (!event.repeat) onPlace(MIDDLE);
  }

  return (
    <button
      ref={takeKeyboard}
      type="button"
      className="sign-placing"
      aria-label={s('placeHint')}
      onClick={(event: MouseEvent) => onPlace(event.detail === 0 ? MIDDLE : pointOnPage(event))}
      onKeyDown={actByKey}
    />
  );
}

function takeKeyboard(element: HTMLElement | null): void {
  element?.focus({ preventScroll: true });
  // On a phone the page lies below the types to choose from.
  element?.scrollIntoView({ block: 'nearest' });
}
