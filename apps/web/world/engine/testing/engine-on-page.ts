import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Vec3 } from '#rules/office/world-document.ts';
import { WorldEngine } from '#world/engine/world-engine.ts';

export type EngineOnPage = ReturnType<typeof mountEngine>;

/** An engine on a canvas of its own in the page's top left corner; sizes are CSS lengths. */
export function mountEngine(width: string, height: string) {
  const canvas = document.body.appendChild(document.createElement('canvas'));
  canvas.tabIndex = 0;
  canvas.style.cssText = `position: fixed; inset: 0; outline: 0; width: ${width}; height: ${height}`;
  const engine = new WorldEngine(canvas);

  // A headset that never presents changes nothing, and its access shows what the engine holds.
  const inside = engine.attachXr({
    presenting: false,
    showSelf: false,
    update() {},
    networkMovement: () => null,
    dispose() {},
  });

  return {
    canvas,
    engine,
    inside,

    async frames(count: number): Promise<void> {
      const { onEndFrameObservable } = inside.engine;
      for (let drawn = 0; drawn < count; drawn++) {
        await new Promise((resolve) => onEndFrameObservable.addOnce(resolve));
      }
    },

    /** Where a point of the office is on the page. */
    onPage({ x, y, z }: Vec3): { x: number; y: number } {
      const view = inside.scene().getTransformMatrix();
      const clipped = Vector3.TransformCoordinates(new Vector3(x, y, z), view);
      return {
        x: ((1 + clipped.x) / 2) * canvas.clientWidth,
        y: ((1 - clipped.y) / 2) * canvas.clientHeight,
      };
    },

    close(): void {
      engine.dispose();
      canvas.remove();
    },
  };
}
