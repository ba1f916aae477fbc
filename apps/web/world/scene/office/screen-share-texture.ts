import '@babylonjs/core/Engines/Extensions/engine.videoTexture.js';
import { Texture } from '@babylonjs/core/Materials/Textures/texture.js';
import { VideoTexture } from '@babylonjs/core/Materials/Textures/videoTexture.js';
import type { Scene } from '@babylonjs/core/scene.js';

/** What is needed of the meeting's media client. */
export interface ScreenShares {
  /** Plays a participant's shared screen in the element; gives the function that ends it. */
  attach(identity: string, source: 'screen', video: HTMLVideoElement): () => void;
}

interface Share {
  shares: ScreenShares;
  /** Whose screen it is. */
  identity: string;
  invertY: boolean;
}

/** Somebody's shared screen, for as long as the texture lasts. */
export class ScreenShareTexture extends VideoTexture {
  #detach: (() => void) | undefined;
  #uploadedFrames = 0;

  constructor(name: string, scene: Scene, { shares, identity, invertY }: Share) {
    const video = document.createElement('video');
    Object.assign(video, { muted: true, autoplay: true, playsInline: true });
    const detach = shares.attach(identity, 'screen', video);
    const playing = { autoPlay: true, muted: true };
    super(name, video, scene, false, invertY, Texture.BILINEAR_SAMPLINGMODE, playing);
    this.#detach = detach;
  }

  /**
   * The 3D engine asks whenever the texture is drawn. A share brings far fewer pictures than that,
   * and each is large: without a graphics card, sending one there takes longer than a frame.
   */
  override update(): void {
    const { totalVideoFrames } = this.video.getVideoPlaybackQuality();
    if (totalVideoFrames === this.#uploadedFrames) return;
    this.#uploadedFrames = totalVideoFrames;
    super.update();
  }

  /** A lost graphics context has forgotten the picture too. */
  override _rebuild(): void {
    this.#uploadedFrames = 0;
    super._rebuild();
  }

  override dispose(): void {
    super.dispose();
    this.#detach?.();
    this.#detach = undefined;
    this.video.srcObject = null;
  }
}
