/*
 * Moves the listener of an audio context along with the wearer's head, gliding where the browser
 * offers audio parameters and in steps where it does not.
 */
import type { Vec3 } from '#rules/office/world-document.ts';
import { glideVector } from './glide.ts';

/**
 * A time constant: about 63% of a move is done after 20 ms and 95% after 60 ms.
 */
const GLIDE_S = 0.02;

/** The wearer's head, from which all placed voices are heard. */
export class Ear {
  readonly #context: AudioContext;
  readonly #axes;

  constructor(context: AudioContext) {
    this.#context = context;
    const { listener: ear } = context;
    // Firefox has no such parameters.
    this.#axes =
      ear.positionX &&
      ({
        position: [ear.positionX, ear.positionY, ear.positionZ],
        forward: [ear.forwardX, ear.forwardY, ear.forwardZ],
        up: [ear.upX, ear.upY, ear.upZ],
      } as const);
  }

  update(position: Vec3, forward: Vec3, up: Vec3): void {
    const { listener, currentTime } = this.#context;
    if (this.#axes) {
      glideVector(this.#axes.position, position, currentTime, GLIDE_S);
      glideVector(this.#axes.forward, forward, currentTime, GLIDE_S);
      glideVector(this.#axes.up, up, currentTime, GLIDE_S);
    } else {
      // `glideVector` turns the sign of z on the other path; here it is done by hand.
      listener.setPosition(position.x, position.y, -position.z);
      listener.setOrientation(forward.x, forward.y, -forward.z, up.x, up.y, -up.z);
    }
  }
}
