/*
 * Keeps one plate for each person or agent in sight. Five times a second at most it asks who
 * should have a plate, reuses the plates of those who left, creates what is still lacking and
 * disposes of the rest. In between, the existing plates still turn to the wearer's head on each
 * update.
 */
import type { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { NamePlate } from './name-plate.ts';
import { type PeopleAccess, type PlateLabels, platesInSight } from './people-in-sight.ts';

const REFRESH_S = 0.2;
const ABOVE_FEET_M = { standing: 2.08, seated: 1.62 };

/** Who is who around the wearer, and who speaks. */
export class NamePlates {
  readonly #scene: Scene;
  readonly #access: PeopleAccess;
  readonly #labels: PlateLabels;
  readonly #plates = new Map<string, NamePlate>();
  #elapsed = 0;

  constructor(scene: Scene, access: PeopleAccess, labels: PlateLabels) {
    this.#scene = scene;
    this.#access = access;
    this.#labels = labels;
  }

  get count(): number {
    return this.#plates.size;
  }

  update(seconds: number, head: Vector3): void {
    this.#elapsed += seconds;
    // Time has been added already, so once a player exists the refresh need not wait a full
    // interval again.
    if (!this.#access.player()) return;
    if (this.#elapsed >= REFRESH_S) {
      this.#elapsed = 0;
      this.#refresh();
    }
    for (const plate of this.#plates.values()) plate.face(head);
  }

  dispose(): void {
    for (const plate of this.#plates.values()) plate.dispose();
    this.#plates.clear();
  }

  #refresh(): void {
    const wanted = platesInSight(this.#access, this.#labels);
    // Has to come before the loop, so that plates of people who left are free for newcomers.
    const free = this.#takeFrom(new Set(wanted.map(({ key }) => key)));
    for (const { key, content, feet, isSeated } of wanted) {
      // Keeps the person's own plate if there is one, then takes a free one, and builds a new one
      // last. With two gone and one arrived, one plate is reused and one disposed of below.
      const plate =
        this.#plates.get(key) ?? (free.pop() ?? new NamePlate(this.#scene)).assignTo(key);
      this.#plates.set(key, plate);
      const height = isSeated ? ABOVE_FEET_M.seated : ABOVE_FEET_M.standing;
      plate.show(content, feet.x, feet.y + height, feet.z);
    }
    for (const plate of free) plate.dispose();
  }

  /** In a crowd somebody comes near whenever another leaves: they get that one's plate. */
  #takeFrom(staying: ReadonlySet<string>): NamePlate[] {
    const gone = [...this.#plates].filter(([key]) => !staying.has(key));
    for (const [key] of gone) this.#plates.delete(key);
    return gone.map(([, plate]) => plate);
  }
}
