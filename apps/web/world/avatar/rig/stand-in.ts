import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { Geometry } from '@babylonjs/core/Meshes/geometry.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { VertexData } from '@babylonjs/core/Meshes/mesh.vertexData.js';
import type { FloatArray } from '@babylonjs/core/types.js';
import { CrowdMaterial } from './crowd-material.ts';
import type { WornSurface } from './dressing.ts';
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
  const used = [...new Set(indices)];
  const places = new Uint32Array(mesh.getTotalVertices());
  for (const [place, index] of used.entries()) places[index] = place;
  const pick = (values: FloatArray | null, size: number) => {
    const picked = new Float32Array(used.length * size).fill(1);
    if (!values) return picked;
    let to = 0;
    for (const from of used) {
      for (let at = from * size; at < from * size + size; at++) picked[to++] = values[at] ?? 1;
    }
    return picked;
  };
  const albedo = mesh.material instanceof PBRMaterial ? mesh.material.albedoColor : Color3.White();
  const tint = albedo.asArray();
  const copy = new VertexData();
  copy.indices = indices.map((index) => places[index] ?? 0);
  copy.positions = pick(vertices.positions, 3);
  copy.normals = pick(vertices.normals, 3);
  copy.colors = pick(vertices.colors, 4).map((value, at) => value * (tint[at % 4] ?? 1));
  copy.matricesIndices = pick(vertices.matricesIndices, 4);
  copy.matricesWeights = pick(vertices.matricesWeights, 4);
  return copy;
}
