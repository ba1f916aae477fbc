import {
  type FocusEvent,
  type MouseEvent,
  type PointerEvent,
  useCallback,
  useEffect,
  useRef,
  useState,
} from 'react';
import { useMediaQuery } from '#core/kit/styles/use-media-query.ts';
import type { FlowLayout, Point } from './flow-layout.ts';

export const CANVAS_HEIGHT = 560;
const PANEL_ROOM = 300;
const PANEL_BELOW = '(max-width: 800px)';
const CLICK_WITHIN_PX = 5;
const SCALE = { least: 0.3, most: 2.5, mostFitted: 1.2 };

const clamp = (scale: number, most: number) => Math.min(most, Math.max(SCALE.least, scale));

/** Panning and zooming. `x` counts from the edge where reading starts, so both languages begin alike. */
export function useFlowView({ width, height }: FlowLayout, isRtl: boolean) {
  const panelRoom = useMediaQuery(PANEL_BELOW) ? 0 : PANEL_ROOM;
  const [view, setView] = useState({ x: panelRoom, y: 0, k: 1 });
  const canvas = useRef<SVGSVGElement>(null);
  const drag = useRef<{ pointer: Point; offset: Point } | null>(null);

  const hasPanned = useRef(false);

  const zoom = useCallback(
    (factor: number) => setView((was) => ({ ...was, k: clamp(was.k * factor, SCALE.most) })),
    [],
  );

  // React's own wheel listener is passive, and could not keep the page from scrolling.
  useEffect(() => {
    const shown = new AbortController();
    function onWheel(event: WheelEvent) {
      event.preventDefault();
      zoom(event.deltaY < 0 ? 1.1 : 0.9);
    }
    canvas.current?.addEventListener('wheel', onWheel, { passive: false, signal: shown.signal });
    return () => shown.abort();
  }, [zoom]);

  function fit() {
    const room = Math.max(200, (canvas.current?.clientWidth ?? 0) - panelRoom);
    const k = clamp(Math.min(room / width, CANVAS_HEIGHT / height), SCALE.mostFitted);
    setView({ k, x: panelRoom + (room - width * k) / 2, y: (CANVAS_HEIGHT - height * k) / 2 });
  }

  function shift(from: Point, right: number, down: number) {
    setView(({ k }) => ({ k, x: from.x + (isRtl ? -right : right), y: from.y + down }));
  }

  /** The keyboard cannot drag, so what it reaches outside the canvas comes to the middle. */
  function reveal({ target, currentTarget }: FocusEvent<Element>) {
    if (!target.matches(':focus-visible')) return;
    const [part, all] = [target.getBoundingClientRect(), currentTarget.getBoundingClientRect()];
    const left = all.left + (isRtl ? 0 : panelRoom);
    const right = all.right - (isRtl ? panelRoom : 0);
    const isBeside = part.left < left || part.right > right;
    const isBeyond = part.top < all.top || part.bottom > all.bottom;
    shift(
      view,
      isBeside ? (left + right - part.left - part.right) / 2 : 0,
      isBeyond ? (all.top + all.bottom - part.top - part.bottom) / 2 : 0,
    );
  }

  function endDrag() {
    drag.current = null;
  }

  const canvasProps = {
    ref: canvas,
    onFocus: reveal,
    onPointerDown({ button, clientX, clientY }: PointerEvent) {
      hasPanned.current = false;
      // A context menu keeps the release to itself, and the drawing would stick to the pointer.
      if (button === 0) drag.current = { pointer: { x: clientX, y: clientY }, offset: view };
    },
    onPointerMove({ clientX, clientY }: PointerEvent) {
      if (!drag.current) return;
      const { pointer, offset } = drag.current;
      const [right, down] = [clientX - pointer.x, clientY - pointer.y];
      hasPanned.current ||= Math.hypot(right, down) > CLICK_WITHIN_PX;
      shift(offset, right, down);
    },
    // A box moves along under the pointer, so a drag that began on it ends in a click on it.
    onClickCapture(event: MouseEvent) {
      if (hasPanned.current) event.stopPropagation();
      hasPanned.current = false;
    },
    onPointerUp: endDrag,
    onPointerLeave: endDrag,
  };

  const x = isRtl ? -view.x - width * view.k : view.x;
  const transform = `translate(${x} ${view.y}) scale(${view.k})`;
  return { scale: view.k, transform, zoom, fit, canvasProps };
}
