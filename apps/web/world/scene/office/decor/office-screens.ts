/*
 * Replaces the plain dashboard on loaded displays with painted pictures. `sync` chooses a kind for
 * each display and creates its material on first use, so all displays of a kind show the same
 * texture. `update` moves a common clock forward and repaints a single material at a time, which
 * spreads the cost over frames. The painters read that clock when they run.
 */
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { EntityType } from '#rules/office/world-document.ts';
import { DASHBOARD_MATERIAL } from '#world/scene/materials.ts';
import type { LoadedEntities } from '#world/scene/office/entity-instance.ts';
import { drawnMeshOf } from '#world/scene/office/furniture/model-visual.ts';
import type { Pen } from '#world/scene/painting/canvas-texture.ts';
import { PaintedMaterial } from '#world/scene/painting/painted-material.ts';
import { chat, dashboard, kanban, mail, sign } from './application-screens.ts';
import { call, code, welcome } from './full-screens.ts';
import { SCREEN_PX } from './screen-painting.ts';

const SCREEN_PAINTERS = { code, dashboard, mail, chat, kanban, sign, call, welcome };

type ScreenKind = keyof typeof SCREEN_PAINTERS;

const DESK_ROTATION = ['code', 'dashboard', 'mail', 'chat', 'kanban', 'sign'] as const;
const FIXED_KINDS: Partial<Record<EntityType, ScreenKind>> = {
  screen: 'call',
  reception: 'welcome',
};
const REPAINT_EVERY_S = 0.45;

/** Brings monitors to life with pictures of people's work: one texture a kind, repainted in turn. */
export class OfficeScreens {
  readonly #scene: Scene;
  readonly #company: string;
  readonly #screens = new Map<ScreenKind, PaintedMaterial>();
  #next = 0;
  #clock = 0;
  #sinceRepaint = 0;
  #seenEntities = 0;

  constructor(scene: Scene, company: string) {
    this.#scene = scene;
    this.#company = company;
  }

  /** Touches only displays that still carry the plain dashboard, never one that shows a meeting. */
  sync(entities: LoadedEntities): void {
    if (entities.size === this.#seenEntities) return;
    this.#seenEntities = entities.size;
    let desks = 0;
    for (const { definition, meshes } of entities.values()) {
      for (const mesh of meshes) {
        if (mesh.material?.name !== DASHBOARD_MATERIAL) continue;
        // The counter advances only when no fixed kind applies, so screens and receptions take no
        // turn from the desks. The seventh desk has index 6, and 6 % 6 leads back to "code".
        const kind = FIXED_KINDS[definition.entityType] ?? deskKind(desks++);
        // A Babylon instance has no material of its own, so the picture goes to the mesh that does
        // the drawing. Its new material name also makes the check above skip it next time.
        drawnMeshOf(mesh).material = this.#screen(kind);
      }
    }
  }

  update(dt: number): void {
    this.#clock += dt;
    this.#sinceRepaint += dt;
    if (this.#sinceRepaint < REPAINT_EVERY_S || this.#screens.size === 0) return;
    this.#sinceRepaint = 0;
    // One kind is repainted per interval, in the order of creation. With all 8 kinds in use, each
    // one gets its turn about every 3.6 seconds.
    [...this.#screens.values()][this.#next++ % this.#screens.size]?.repaint();
  }

  dispose(): void {
    // The second argument frees the painted texture too.
    for (const material of this.#screens.values()) material.dispose(false, true);
    this.#screens.clear();
  }

  #screen(kind: ScreenKind): PaintedMaterial {
    const known = this.#screens.get(kind);
    if (known) return known;
    // Reads the clock at each repaint, not at creation; a copied value would freeze the picture.
    const paint = (pen: Pen) => SCREEN_PAINTERS[kind](pen, this.#clock, this.#company);
    const format = { ...SCREEN_PX, mipmaps: false };
    const material = new PaintedMaterial(`office-screen:${kind}`, format, this.#scene, paint);
    material.diffuseColor = Color3.Black();
    material.emissiveColor = new Color3(0.86, 0.86, 0.86);
    // With lighting off and the diffuse colour black, the picture glows at the same strength by
    // day and at dusk.
    material.disableLighting = true;
    this.#screens.set(kind, material);
    return material;
  }
}

function deskKind(index: number): ScreenKind {
  return DESK_ROTATION[index % DESK_ROTATION.length] ?? DESK_ROTATION[0];
}
