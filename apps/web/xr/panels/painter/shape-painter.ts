import { panelColours } from '#xr/panels/theme.ts';
import type { HitRegion, HitTone, Rect } from './hit-region.ts';
import type { LayoutMark } from './layout-audit.ts';

/** The smallest area that a laser or a pinch hits reliably. */
const SMALLEST_TARGET_PX = 64;

export interface PainterOptions {
  /** No text is drawn smaller. */
  minText?: number;
  windowed?: boolean;
  /** Keeps marks for `auditPanelLayout`. */
  audit?: boolean;
}

export interface HitOptions {
  radius?: number;
  tone?: HitTone | undefined;
  disabled?: boolean | undefined;
  drag?: boolean;
}

/**
 * Shapes and the regions that can be pressed. Callers count x from the leading edge, which is the
 * right one in Arabic; all that is kept or drawn is mirrored here.
 */
export class ShapePainter {
  readonly ctx: CanvasRenderingContext2D;
  readonly width: number;
  readonly height: number;
  readonly rtl: boolean;
  /** In the order of drawing. */
  readonly hits: HitRegion[] = [];
  readonly marks: LayoutMark[] | undefined;
  protected readonly hoveredId: string | undefined;
  protected readonly pressedId: string | undefined;
  protected readonly minText: number;
  protected readonly windowed: boolean;
  #clip: Rect | undefined;

  constructor(
    ctx: CanvasRenderingContext2D,
    width: number,
    height: number,
    rtl: boolean,
    hoveredId?: string,
    pressedId?: string,
    { minText = 22, windowed = false, audit = false }: PainterOptions = {},
  ) {
    this.ctx = ctx;
    this.width = width;
    this.height = height;
    this.rtl = rtl;
    this.hoveredId = hoveredId;
    this.pressedId = pressedId;
    this.minText = minText;
    this.windowed = windowed;
    this.marks = audit ? [] : undefined;
    ctx.direction = rtl ? 'rtl' : 'ltr';
  }

  physical({ x, y, w, h }: Rect): Rect {
    return { x: this.rtl ? this.width - x - w : x, y, w, h };
  }

  /** Traces a rounded rectangle, ready to be filled, stroked or clipped to. */
  path(rect: Rect, radius: number): void {
    const { x, y, w, h } = this.physical(rect);
    this.ctx.beginPath();
    this.ctx.roundRect(x, y, w, h, Math.max(0, Math.min(radius, w / 2, h / 2)));
  }

  box(rect: Rect, fill: string | CanvasGradient, radius = 18, stroke?: string): void {
    this.path(rect, radius);
    this.ctx.fillStyle = fill;
    this.ctx.fill();
    if (stroke) {
      this.ctx.strokeStyle = stroke;
      this.ctx.lineWidth = 2;
      this.ctx.stroke();
    }
    this.marks?.push({ kind: 'box', rect: this.physical(rect), clipped: this.isClipped });
  }

  background(): void {
    const { ctx, width, height } = this;
    ctx.clearRect(0, 0, width, height);
    const gradient = ctx.createLinearGradient?.(0, 0, 0, height);
    gradient?.addColorStop(0, panelColours.surfaceTop);
    gradient?.addColorStop(1, panelColours.surfaceBottom);
    const body = { x: 1, y: 1, w: width - 2, h: height - 2 };
    this.box(body, gradient ?? panelColours.surface, 32, panelColours.edge);
  }

  dot(x: number, y: number, r: number, colour: string): void {
    this.ctx.beginPath();
    this.ctx.arc(this.physicalX(x), y, Math.max(0, r), 0, 2 * Math.PI);
    this.ctx.fillStyle = colour;
    this.ctx.fill();
  }

  divider(y: number, x = 32, w = this.width - 64): void {
    const line = this.physical({ x, y, w, h: 2 });
    this.ctx.fillStyle = panelColours.line;
    this.ctx.fillRect(line.x, line.y, line.w, line.h);
  }

  /** Records a region; true while it is the hovered one. */
  hit(id: string, rect: Rect, onPress?: () => void, options: HitOptions = {}): boolean {
    const { radius = 16, disabled = false, drag = false } = options;
    const area = this.#withinClip(grownToTarget(rect));
    if (!area) return false;
    this.hits.push({
      id,
      rect: this.physical(area),
      onPress,
      radius: Math.min(radius, area.h / 2),
      tone: options.tone ?? (drag && !onPress ? 'none' : 'neutral'),
      ...(disabled && { disabled }),
      ...(drag && { drag }),
    });
    return id === this.hoveredId && !disabled;
  }

  /** Keeps the drawing, and the regions that it records, inside the rectangle. */
  clipped(rect: Rect, draw: () => void): void {
    const outer = this.#clip;
    this.ctx.save();
    this.path(rect, 0);
    this.ctx.clip();
    this.#clip = rect;
    try {
      draw();
    } finally {
      this.#clip = outer;
      this.ctx.restore();
    }
  }

  scrollbar(rect: Rect, scroll: number, contentHeight: number): void {
    const hidden = contentHeight - rect.h;
    if (hidden <= 0) return;
    const h = Math.max(60, rect.h ** 2 / contentHeight);
    const y = rect.y + ((rect.h - h) * scroll) / hidden;
    this.box({ x: rect.x + rect.w - 8, y, w: 6, h }, panelColours.scroll, 3);
  }

  protected get isClipped(): boolean {
    return this.#clip !== undefined;
  }

  protected physicalX(x: number): number {
    return this.rtl ? this.width - x : x;
  }

  /** Cut from above and below only: what is clipped scrolls up and down. */
  #withinClip(rect: Rect): Rect | undefined {
    if (!this.#clip) return rect;
    const top = Math.max(rect.y, this.#clip.y);
    const bottom = Math.min(rect.y + rect.h, this.#clip.y + this.#clip.h);
    return bottom > top ? { ...rect, y: top, h: bottom - top } : undefined;
  }
}

function grownToTarget({ x, y, w, h }: Rect): Rect {
  const wider = Math.max(0, SMALLEST_TARGET_PX - w);
  const higher = Math.max(0, SMALLEST_TARGET_PX - h);
  return { x: x - wider / 2, y: y - higher / 2, w: w + wider, h: h + higher };
}
