/*
 * Wraps a mesh whose outline is rewritten while its triangles stay as they are. The constructor
 * fixes the number of vertices and the indices; reshape then fills the same position array again
 * and uploads it. Colour and visibility are set apart from the shape, so a fade touches no
 * vertices.
 */
import { VertexBuffer } from '@babylonjs/core/Buffers/buffer.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { VertexData } from '@babylonjs/core/Meshes/mesh.vertexData.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { parseColour } from '#xr/panels/theme.ts';
import { PANEL_RENDERING_GROUP, panelMaterial } from './panel-material.ts';

interface LayerForm {
  inFrontM: number;
  vertices: number;
  indices: number[];
}

/** A coloured shape just in front of a panel, whose corners are moved in place. */
export class HoverLayer {
  readonly #mesh: Mesh;
  readonly #material;
  readonly #positions: Float32Array;

  /** Named after its kind and its panel. */
  constructor(kind: string, panelId: string, root: TransformNode, form: LayerForm) {
    const scene = root.getScene();
    this.#positions = new Float32Array(3 * form.vertices);
    // Gives each vertex the normal (0, 0, -1), towards the viewer.
    const normals = Array.from({ length: 3 * form.vertices }, (_, at) => (at % 3 === 2 ? -1 : 0));
    this.#mesh = new Mesh(`xr:${kind}:${panelId}`, scene);
    const { indices } = form;
    // The second argument makes the buffers updatable, without which reshape could not write new
    // positions.
    Object.assign(new VertexData(), { positions: this.#positions, normals, indices }).applyToMesh(
      this.#mesh,
      true,
    );
    this.#mesh.parent = root;
    // The root's z points away from the viewer, so a negative offset brings the layer nearer.
    this.#mesh.position.z = -form.inFrontM;
    this.#mesh.renderingGroupId = PANEL_RENDERING_GROUP;
    // Rays have to go through to the panel behind, or the light would hide the region that it
    // marks.
    this.#mesh.isPickable = false;
    this.#mesh.setEnabled(false);

    this.#material = panelMaterial(`xr:${kind}-material:${panelId}`, scene);
    this.#material.backFaceCulling = false;
    // At equal depth it wins against the panel.
    this.#material.zOffset = -2;
    this.#mesh.material = this.#material;
  }

  set alphaIndex(index: number) {
    this.#mesh.alphaIndex = index;
  }

  /** At 0 it is not drawn. */
  show(visibility: number): void {
    this.#mesh.setEnabled(visibility > 0);
    this.#mesh.visibility = visibility;
  }

  colour(text: string): void {
    const { r, g, b, a } = parseColour(text);
    // The colour's own alpha goes to the material and the fade to the mesh; the two multiply.
    this.#material.emissiveColor = new Color3(r, g, b);
    this.#material.alpha = a;
  }

  /**
   * The callback must write into the array it is given, which has three numbers for each vertex.
   * The last argument also renews the bounds: they began with all corners at zero, and culling
   * would go by those.
   */
  reshape(write: (positions: Float32Array) => void): void {
    write(this.#positions);
    this.#mesh.updateVerticesData(VertexBuffer.PositionKind, this.#positions, true);
  }

  dispose(): void {
    // Takes the material along, which belongs to this layer alone.
    this.#mesh.dispose(false, true);
  }
}
