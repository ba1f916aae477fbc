/*
 * Shows a drawing board for the current world and turns pointer movement into strokes. A stroke in
 * progress lives in the canvas component; when the pointer is released it goes up through onStroke
 * and into the store, where boards are kept by world id. Undo and drawing both replace the whole
 * list of strokes. Exporting serializes the very SVG that is on screen.
 */
import { Download, Undo2 } from 'lucide-react';
import { memo, type PointerEvent, type Ref, useLayoutEffect, useRef, useState } from 'react';
import { saveFile } from '#core/browser/files.ts';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useSessionStore } from '#core/session/session-store.ts';
import { WorldDialog } from '#world/dialog.tsx';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { closeModal } from '#world/page/navigation/destinations.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import {
  CANVAS,
  handBoardsTo,
  MOST_STROKES,
  PENS,
  type Stroke,
  scratchpadStore,
  toCanvasPoint,
  withPoint,
  withStroke,
} from './sketch.ts';
import './scratchpad-dialog.css';

const PAPER = '#f9fafc';
/**
 * One shared array, because a new [] from the store selector would count as a changed value at
 * every read.
 */
const NO_STROKES: readonly Stroke[] = [];

export function ScratchpadDialog() {
  const { t } = useHudText();
  const worldId = worldUiStore(({ world }) => world?.worldId ?? '');
  const strokes = scratchpadStore(({ boards }) => boards[worldId] ?? NO_STROKES);
  const keep = (next: readonly Stroke[]) => scratchpadStore.getState().setBoard(worldId, next);
  const [pen, setPen] = useState<string>(PENS[0]);
  const canvas = useRef<SVGSVGElement>(null);
  const userId = useSessionStore(({ me }) => me?.user.id);
  // A layout effect runs before the browser paints, so the sketches of the previous user are
  // dropped before they can be seen.
  useLayoutEffect(() => handBoardsTo(userId), [userId]);

  function exportSketch() {
    if (!canvas.current) return;
    const text = new XMLSerializer().serializeToString(canvas.current);
    saveFile('velkari-scratchpad.svg', new Blob([text], { type: 'image/svg+xml' }));
  }

  return (
    <WorldDialog wide title={t('scratchpad')} subtitle={t('scratchpadLead')} onClose={closeModal}>
      <div className="velkari-scratchpad">
        <div className="velkari-scratchpad-tools">
          {PENS.map((colour) => (
            <button
              key={colour}
              type="button"
              className="velkari-pen"
              style={{ background: colour }}
              aria-label={`${t('penColor')} ${colour}`}
              aria-pressed={colour === pen}
              onClick={() => setPen(colour)}
            />
          ))}
          <IconButton
            label={t('undoStroke')}
            icon={<Undo2 />}
            disabled={strokes.length === 0}
            onClick={() => keep(strokes.slice(0, -1))}
          />
          <SecondaryButton icon={<Download />} onClick={exportSketch}>
            {t('exportSketch')}
          </SecondaryButton>
        </div>
        <Canvas
          ref={canvas}
          pen={pen}
          strokes={strokes}
          onStroke={(stroke) => keep(withStroke(strokes, stroke))}
        />
        <p className="velkari-scratchpad-notes">
          <span>{t('scratchpadLead')}</span>
          <bdi dir="ltr">{`${strokes.length}/${MOST_STROKES}`}</bdi>
        </p>
      </div>
    </WorldDialog>
  );
}

interface CanvasProps {
  ref: Ref<SVGSVGElement>;
  pen: string;
  strokes: readonly Stroke[];
  onStroke(stroke: Stroke): void;
}

/** It is saved as it stands, so all that the file needs is written in attributes. */
function Canvas({ ref, pen, strokes, onStroke }: CanvasProps) {
  const [drawing, setDrawing] = useState<Stroke | null>(null);
  // Beside a busy 3D view a whole stroke can pass between two renders.
  const latest = useRef<Stroke | null>(null);
  const pointOf = (event: PointerEvent) =>
    toCanvasPoint(event, event.currentTarget.getBoundingClientRect());

  // Writes the ref for the next pointer event and the state for the next render. Handlers read the
  // ref, since the state they closed over may be several points behind.
  function draw(stroke: Stroke | null) {
    latest.current = stroke;
    setDrawing(stroke);
  }

  function begin(event: PointerEvent) {
    // Further fingers and other mouse buttons start nothing; a touch or a pen tip reports button 0
    // as well.
    if (!event.isPrimary || event.button !== 0) return;
    // With the pointer captured, moves and the release still arrive here after it has left the
    // canvas.
    event.currentTarget.setPointerCapture(event.pointerId);
    draw({ id: crypto.randomUUID(), color: pen, points: [pointOf(event)] });
  }

  function extend(event: PointerEvent) {
    // Moves also arrive while nothing is pressed; the ref is null then and no point is added.
    if (event.isPrimary && latest.current) draw(withPoint(latest.current, pointOf(event)));
  }

  function finish({ isPrimary }: PointerEvent) {
    // A cancelled pointer ends here too, so what was drawn up to then is kept. Once the ref is
    // null, a second ending event does nothing.
    if (!isPrimary || !latest.current) return;
    // Both updates land in one render, so the line passes from the draft to the kept strokes
    // without a gap. A lone click has one point, and withStroke drops it.
    onStroke(latest.current);
    draw(null);
  }

  return (
    <svg
      ref={ref}
      viewBox={`0 0 ${CANVAS.width} ${CANVAS.height}`}
      preserveAspectRatio="none"
      role="img"
      aria-label="Drawing canvas"
      onPointerDown={begin}
      onPointerMove={extend}
      onPointerUp={finish}
      onPointerCancel={finish}
    >
      <rect {...CANVAS} fill={PAPER} />
      {[...strokes, ...(drawing ? [drawing] : [])].map((stroke) => (
        <Line key={stroke.id} stroke={stroke} />
      ))}
    </svg>
  );
}

/**
 * Kept strokes are the same objects from render to render, so memo redraws just the line that is
 * growing.
 */
const Line = memo(function Line({ stroke }: { stroke: Stroke }) {
  return (
    <polyline
      points={stroke.points.map((point) => point.join(',')).join(' ')}
      stroke={stroke.color}
      strokeWidth="3"
      strokeLinecap="round"
      strokeLinejoin="round"
      fill="none"
    />
  );
});
