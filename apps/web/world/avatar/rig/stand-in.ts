import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { Geometry } from '@babylonjs/core/Meshes/geometry.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { VertexData } from '@babylonjs/core/Meshes/mesh.vertexData.js';
import type { FloatArray } from '@babylonjs/core/types.js';
import type { WornSurface } from './clothes.ts';
import { CrowdMaterial } from './crowd-material.ts';
import { unpackIndices } from './packed-indices.ts';
import { fixBounds, type Mount, mountMesh } from './surfaces.ts';

export type StandInDetail = 'fine' | 'coarse';

/**
 * A whole dressed person as one mesh, with their colours in its vertices. All stand-ins share one
 * material, so each costs a single cheap draw call where the separate pieces cost a dozen.
 */
export class StandIn {
  readonly mesh: Mesh;
  readonly #worn: readonly WornSurface[];
  readonly #geometries = new Map<StandInDetail, Geometry>();

  /** Models from elsewhere may have textures, which cannot be merged. */
  static canReplace(worn: readonly WornSurface[]): boolean {
    return worn.every(({ surface }) => surface.notes.coarseIndices !== undefined);
  }

  constructor(name: string, worn: readonly WornSurface[], mount: Mount) {
    const scene = mount.modelRoot.getScene();
    this.#worn = worn.filter(({ mesh }) => !mesh.material?.needAlphaBlendingForMesh(mesh));
    this.mesh = new Mesh(name, scene);
    this.mesh.material = CrowdMaterial.of(scene);
    this.mesh.sideOrientation = worn[0]?.mesh.sideOrientation ?? this.mesh.sideOrientation;
    this.show('coarse');
    mountMesh(this.mesh, mount, 'skin');
  }

  isBuilt(detail: StandInDetail): boolean {
    return this.#geometries.has(detail);
  }

  show(detail: StandInDetail): void {
    const geometry =
      this.#geometries.get(detail) ??
      new Geometry(Geometry.RandomId(), this.mesh.getScene(), merge(this.#worn, detail));
    this.#geometries.set(detail, geometry);
    geometry.applyToMesh(this.mesh);
    // A mesh keeps its old range of triangles if it fits: of the fine figure, that is the head.
    this.mesh.subdivide(1);
    fixBounds(this.mesh);
  }

  dispose(): void {
    for (const geometry of this.#geometries.values()) geometry.dispose();
    this.mesh.dispose();
  }
}

function merge(worn: readonly WornSurface[], detail: StandInDetail): VertexData {
  const [first = new VertexData(), ...others] = worn
    .map((part) => paintedCopy(part, detail))
    .filter(({ indices }) => indices?.length);
  return first.merge(others, true);
}

/** Only the vertices that the triangles of this detail use, with the material's colour in them. */
function paintedCopy({ surface, mesh }: WornSurface, detail: StandInDetail): VertexData {
  const { vertices, notes } = surface;
  const indices =
    detail === 'coarse' ? unpackIndices(notes.coarseIndices ?? '') : [...(vertices.indices ?? [])];
  // Our models begin with the vertices of the coarse triangles.
  const count = indices.reduce((most, index) => Math.max(most, index + 1), 0);
  const firstOf = (values: FloatArray | null, size: number) =>
    values?.slice(0, count * size) ?? new Float32Array(count * size).fill(1);
  const albedo = mesh.material instanceof PBRMaterial ? mesh.material.albedoColor : Color3.White();
  const colours = firstOf(vertices.colors, 4);
  for (const [channel, share] of albedo.asArray().entries()) {
    for (let at = channel; at < colours.length; at += 4) colours[at] = (colours[at] ?? 1) * share;
  }
  const copy = new VertexData();
  copy.indices = indices;
  copy.positions = firstOf(vertices.positions, 3);
  copy.normals = firstOf(vertices.normals, 3);
  copy.colors = colours;
  copy.matricesIndices = firstOf(vertices.matricesIndices, 4);
  copy.matricesWeights = firstOf(vertices.matricesWeights, 4);
  return copy;
}
