import type { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Quaternion } from '@babylonjs/core/Maths/math.vector.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { CanvasTexture } from '#world/scene/painting/canvas-texture.ts';
import { paintPanel } from '#xr/panels/paint-panel.ts';
import type { HitRegion } from '#xr/panels/painter/hit-region.ts';
import type { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { createCurvedPanelMesh } from './curved-panel-mesh.ts';
import { PIXELS_PER_METRE } from './panel-curve.ts';
import { PanelHover } from './panel-hover.ts';
import { PANEL_RENDERING_GROUP, panelMaterial } from './panel-material.ts';

const FIRST_ALPHA_INDEX = 10;

/** One panel in the scene: its surface, what was last painted there, and who points at what. */
export class PanelMesh {
  readonly view: XrPanel;
  /** Looks away from the viewer, along its own z. */
  readonly root: TransformNode;
  readonly plane: Mesh;
  readonly texture: CanvasTexture;
  readonly material: StandardMaterial;
  readonly hover: PanelHover;
  /** By pointer: the region that it rests on, and the one that it holds down. */
  readonly hoverIds = new Map<number, string | undefined>();
  readonly pressed = new Map<number, string | undefined>();
  hits: readonly HitRegion[] = [];
  problems: readonly string[] = [];
  painted = false;
  /** On the manager's clock, in seconds. */
  lastPaint = 0;

  constructor(scene: Scene, view: XrPanel) {
    const { id, width, height, density } = view;
    this.view = view;
    this.root = new TransformNode(`xr:panel-root:${id}`, scene);
    this.root.rotationQuaternion = Quaternion.Identity();
    this.root.setEnabled(false);

    const pixels = {
      width: Math.round(width * density),
      height: Math.round(height * density),
      mipmaps: true,
    };
    this.texture = new CanvasTexture(`xr:panel-texture:${id}`, pixels, scene, () => {});
    this.texture.hasAlpha = true;
    this.texture.anisotropicFilteringLevel = 4;
    this.material = panelMaterial(`xr:panel-material:${id}`, scene);
    this.material.emissiveTexture = this.texture;
    this.material.opacityTexture = this.texture;

    const [w, h] = [width / PIXELS_PER_METRE, height / PIXELS_PER_METRE];
    this.plane = createCurvedPanelMesh(`xr:panel:${id}`, w, h, view.curveRadius, scene);
    this.plane.parent = this.root;
    this.plane.material = this.material;
    this.plane.renderingGroupId = PANEL_RENDERING_GROUP;
    this.plane.isPickable = view.interactive;
    this.plane.visibility = 0;
    // By this, rays and the manager tell panels from the office.
    this.plane.metadata = { xrPanel: id };
    this.hover = new PanelHover(this.root, view);
  }

  /** How many panels it covers. Each takes three steps: for itself, its light and that one's ring. */
  set layer(layer: number) {
    this.plane.alphaIndex = FIRST_ALPHA_INDEX + 3 * layer;
    this.hover.alphaIndex = this.plane.alphaIndex + 1;
  }

  paint(context: PanelContext, clock: number, audit: boolean): void {
    this.lastPaint = clock;
    this.texture.repaint((pen) => {
      const { hits, problems } = paintPanel(this.view, pen, context, { audit });
      this.hits = hits;
      this.problems = problems;
    });
    this.painted = true;
  }

  /** Of several pointers, the one that came first to something that can be pressed. */
  hoverTarget(): { region: HitRegion; down: boolean } | undefined {
    for (const [pointer, id] of this.hoverIds) {
      const region = this.hits.find((hit) => hit.id === id && !hit.disabled);
      if (region) return { region, down: this.pressed.get(pointer) === id };
    }
    return undefined;
  }

  refreshHover(): void {
    const target = this.hoverTarget();
    this.hover.set(target?.region, target?.down ?? false);
  }

  dispose(): void {
    this.hover.dispose();
    this.root.dispose(false, true);
  }
}
