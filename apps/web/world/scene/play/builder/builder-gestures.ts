/*
 * Follows the pointer over the builder's canvas and decides what a press becomes. A press with a
 * drawing tool on a point that can be aimed at starts a shape; any other is a possible click,
 * which counts if the pointer has hardly moved on release. Moves update the preview, and releases
 * and drops run a command of `ToolActions`, whose failures go to the host. One gesture is held at
 * a time, and `cancel` is the way back to idle.
 */
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { type BuilderTool, builderToolStore } from '#world/builder/tool-settings.ts';
import {
  type PagePoint,
  PRIMARY_BUTTON,
  pixelsBetween,
  releasePointer,
} from '#world/scene/play/pointer.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import type { Ghost } from './ghosts.ts';
import type { PlacementPreview } from './placement-preview.ts';
import type { ToolActions } from './tool-actions.ts';

interface GestureHost {
  /** The tools are on, and the gizmo does not hold the pointer. */
  isListening(): boolean;
  /**
   * Receives whatever a command threw, which need not be an `Error`.
   */
  refuse(failure: unknown): void;
}

/**
 * `start` is a point in the world, fixed at the press, while `at` is in page pixels, to measure
 * how far the pointer has travelled.
 */
type Gesture =
  | { kind: 'idle' }
  | { kind: 'pressing'; at: PagePoint }
  | { kind: 'drawing'; start: Vec3; pointerId: number };

/** The type under which a dragged catalogue tile carries its asset's id. */
export const ASSET_DRAG_TYPE = 'application/kari-asset';
const DRAWING_TOOLS: readonly BuilderTool[] = ['wall', 'glass', 'room', 'floor'];
/** A press that travels this far has panned the camera. */
const CLICK_SLACK_PX = 6;

export function isDrawingTool(tool: BuilderTool): boolean {
  return DRAWING_TOOLS.includes(tool);
}

/** Turns presses, drags and drops on the canvas into previews and commands. */
export class BuilderGestures {
  readonly #canvas: HTMLCanvasElement;
  readonly #actions: ToolActions;
  readonly #preview: PlacementPreview;
  readonly #host: GestureHost;
  /**
   * One signal is tied to all the listeners, so aborting it removes them together.
   */
  readonly #lifetime = new AbortController();
  #gesture: Gesture = { kind: 'idle' };
  /**
   * Outlives the gesture, so that a change of tool or rotation can redraw the preview while the
   * pointer rests.
   */
  #lastMove: PagePoint | undefined;

  constructor(
    canvas: HTMLCanvasElement,
    actions: ToolActions,
    preview: PlacementPreview,
    host: GestureHost,
  ) {
    this.#canvas = canvas;
    this.#actions = actions;
    this.#preview = preview;
    this.#host = host;
    const { signal } = this.#lifetime;
    canvas.addEventListener('pointerdown', (event) => this.#press(event), { signal });
    canvas.addEventListener('pointermove', (event) => this.#move(event), { signal });
    canvas.addEventListener('pointerup', (event) => this.#release(event), { signal });
    canvas.addEventListener('pointercancel', () => this.cancel(), { signal });
    canvas.addEventListener('dragover', (event) => this.#dragOver(event), { signal });
    canvas.addEventListener('drop', (event) => this.#drop(event), { signal });
  }

  /** For where the pointer last was. */
  refreshPreview(): void {
    if (!this.#lastMove || !this.#host.isListening()) return;
    const { tool, assetId } = builderToolStore.getState();
    const placedId = tool === 'place' ? assetId : null;
    // An asset that the registry does not know leaves the preview as it is.
    if (placedId && !assetRegistry.get(placedId)) return;
    const ghost = this.#ghostAt(this.#lastMove, placedId);
    if (ghost) this.#preview.show(ghost);
    else this.#preview.hide();
  }

  cancel(): void {
    // Drawing is the one gesture that captures the pointer, so it alone has something to release.
    if (this.#gesture.kind === 'drawing') releasePointer(this.#canvas, this.#gesture.pointerId);
    this.#gesture = { kind: 'idle' };
    this.#preview.hide();
  }

  dispose(): void {
    this.cancel();
    this.#lifetime.abort();
  }

  #ghostAt(at: PagePoint, placedId: string | null): Ghost | undefined {
    // A shape being drawn comes before an object to place. With neither, there is no ghost and the
    // preview is hidden.
    if (this.#gesture.kind === 'drawing')
      return this.#actions.ghostOfShape(this.#gesture.start, at);
    return placedId ? this.#actions.ghostOfObject(at, placedId) : undefined;
  }

  #press(event: PointerEvent): void {
    const { tool, busy } = builderToolStore.getState();
    if (event.button !== PRIMARY_BUTTON || !this.#host.isListening()) return;
    if (busy || worldUiStore.getState().modal) return;
    // If nothing is aimed at, even a drawing tool falls through to a plain press.
    const start = isDrawingTool(tool) ? this.#actions.aim(event)?.point : undefined;
    if (start) {
      this.#gesture = { kind: 'drawing', start, pointerId: event.pointerId };
      // Keeps moves and the release coming to the canvas when the pointer leaves it in the middle
      // of a drawing.
      this.#canvas.setPointerCapture(event.pointerId);
    } else {
      this.#gesture = { kind: 'pressing', at: event };
    }
  }

  #move(at: PagePoint): void {
    this.#lastMove = at;
    this.refreshPreview();
  }

  #release(event: PointerEvent): void {
    if (!this.#host.isListening()) return;
    // Kept aside because `cancel` resets the field, and the command below still needs the start.
    const gesture = this.#gesture;
    // With two buttons down, only the last to go up is reported: it ends the gesture either way.
    this.cancel();
    if (event.button !== PRIMARY_BUTTON) return;
    if (gesture.kind === 'drawing') {
      // No least distance is asked of a drawing here: a shape that is too short is refused by the
      // command itself.
      this.#attempt(() => this.#actions.draw(gesture.start, event));
    } else if (gesture.kind === 'pressing' && pixelsBetween(gesture.at, event) < CLICK_SLACK_PX) {
      // A press at (100, 100) released at (105, 100) has moved 5 px and clicks; at (106, 100) it
      // has moved 6 and does not.
      this.#attempt(() => this.#actions.click(event));
    }
  }

  #dragOver(event: DragEvent): void {
    if (!this.#host.isListening()) return;
    // The browser allows a drop only where the default of `dragover` is prevented. The drag also
    // counts as a move, so the preview follows a tile.
    event.preventDefault();
    this.#move(event);
  }

  #drop(event: DragEvent): void {
    if (!this.#host.isListening()) return;
    event.preventDefault();
    this.cancel();
    // `getData` gives an empty text when the drag carries no such type, so foreign drags place
    // nothing.
    const assetId = event.dataTransfer?.getData(ASSET_DRAG_TYPE);
    if (assetId) this.#attempt(() => this.#actions.place(event, assetId));
  }

  #attempt(command: () => void): void {
    // Catches what is thrown while the command runs; a promise that is rejected later would slip
    // through.
    try {
      command();
    } catch (failure) {
      this.#host.refuse(failure);
    }
  }
}
