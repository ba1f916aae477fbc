import type { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { PointerRay } from '#xr/panels/wearer.ts';
import { poseFacing } from './panel-poses.ts';
import type { StandingPanel } from './standing-panel.ts';

const PITCH = 0.04;
const SHARE_PER_FRAME = 0.5;

/** A panel on the end of a pointer's ray, as far away as it was grabbed. */
export class PanelDrag {
  readonly panel: StandingPanel;
  readonly pointerId: number;
  readonly #distance: number;
  readonly #offset: Vector3;

  constructor(panel: StandingPanel, pointerId: number, { origin, direction }: PointerRay) {
    this.panel = panel;
    this.pointerId = pointerId;
    const { position } = panel.root;
    this.#distance = position.subtract(origin).length();
    this.#offset = position.subtract(origin.add(direction.scale(this.#distance)));
  }

  /** One frame; without a ray the panel waits where it is. */
  follow(ray: PointerRay | undefined): void {
    if (!ray) return;
    const { position } = this.panel.root;
    const goal = ray.origin.add(ray.direction.scale(this.#distance)).addInPlace(this.#offset);
    const next = position.add(goal.subtractInPlace(position).scaleInPlace(SHARE_PER_FRAME));
    this.panel.standAt(poseFacing(next, ray.origin, PITCH));
  }
}
