/*
 * Sends the scale that the callback returns to the session on a running XR frame, once per view.
 * Whether the session supports this is asked on the first frame that has views, and one refusal
 * ends it for good.
 */
import type { WebXRSessionManager } from '@babylonjs/core/XR/webXRSessionManager.js';
import { logger } from '#core/kit/logger.ts';

/** Asks the headset to draw fewer pixels, where it can do so from one frame to the next. */
export class ViewportScaling {
  /** Unknown before the first frame. */
  isOffered: boolean | undefined;
  readonly #session: WebXRSessionManager;
  readonly #frames;
  #applied = 1;

  constructor(session: WebXRSessionManager, wantedScale: () => number) {
    this.#session = session;
    this.#frames = session.onXRFrameObservable.add(() => this.#request(wantedScale()));
  }

  dispose(): void {
    this.#frames.remove();
  }

  #request(scale: number): void {
    const { currentFrame, referenceSpace } = this.#session;
    const views = currentFrame?.getViewerPose(referenceSpace)?.views.length;
    if (this.isOffered === false || !views) return;
    try {
      this.isOffered ??= this.#session.isViewportScaleSupported(0);
      // An unchanged scale costs no request.
      if (!this.isOffered || scale === this.#applied) return;
      for (let view = 0; view < views; view++) this.#session.requestViewportScale(view, scale);
      // Noted only once every view has taken it, so two eyes stand for two requests and one note.
      this.#applied = scale;
    } catch (failure) {
      logger.debug('The headset refuses to scale its views', failure);
      this.isOffered = false;
    }
  }
}
