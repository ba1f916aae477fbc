import { Buffer, VertexBuffer } from '@babylonjs/core/Buffers/buffer.js';
import { BoundingInfo } from '@babylonjs/core/Culling/boundingInfo.js';
import { Material } from '@babylonjs/core/Materials/material.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import { Geometry } from '@babylonjs/core/Meshes/geometry.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { bytesOf, itemAt, type PackFile, type Primitive, readPackFile } from './pack-file.ts';
import type { PackMaterials } from './pack-materials.ts';

const KINDS = [
  ['POSITION', VertexBuffer.PositionKind],
  ['NORMAL', VertexBuffer.NormalKind],
  ['COLOR_0', VertexBuffer.ColorKind],
  ['TEXCOORD_0', VertexBuffer.UVKind],
] as const;
const SHORT_MAX = 32767;

/**
 * A model of our own pack. Its files are all built alike, without bones, animations or hierarchy,
 * so an office reads its hundred in a fraction of the time that the engine's own loader needs.
 */
export class PackModel {
  readonly scene: Scene;
  readonly meshes: readonly Mesh[];

  constructor(bytes: Uint8Array, materials: PackMaterials, scene: Scene) {
    this.scene = scene;
    const file = readPackFile(bytes);
    this.meshes = file.nodes.flatMap(({ name, mesh, scale: [size] = [1] }) =>
      itemAt(file.meshes, mesh).primitives.map((primitive) => {
        const drawn = new Mesh(name, scene);
        geometryOf(primitive, file, scene).applyToMesh(drawn);
        drawn.material = materials.get(itemAt(file.materials, primitive.material), file);
        drawn.sideOrientation = Material.ClockWiseSideOrientation;
        // Files are for a right-handed world, and hold the mirror image.
        drawn.scaling.set(-size, size, size);
        // Or the first frames would take its copies for mirrored ones, and draw each by itself.
        drawn.computeWorldMatrix(true);
        return drawn;
      }),
    );
  }

  /** Instances, but for those meshes that are to have a material of their own. */
  copy(prefix: string, needsOwnMesh: (source: Mesh) => boolean): AbstractMesh[] {
    return this.meshes.map((source) => {
      const name = `${prefix}:${source.name}`;
      return needsOwnMesh(source) ? copyOf(source, name) : source.createInstance(name);
    });
  }

  dispose(): void {
    for (const mesh of this.meshes) mesh.dispose();
  }
}

/** The engine's `clone` goes through every property there is, which takes far longer. */
function copyOf(source: Mesh, name: string): Mesh {
  const copy = new Mesh(name, source.getScene());
  source.geometry?.applyToMesh(copy);
  copy.material = source.material;
  copy.sideOrientation = source.sideOrientation;
  copy.scaling.copyFrom(source.scaling);
  return copy;
}

function geometryOf({ attributes, indices }: Primitive, file: PackFile, scene: Scene): Geometry {
  const geometry = new Geometry('furniture', scene);
  const { bufferView, min, max } = itemAt(file.accessors, attributes.POSITION);
  // Without them, the engine would look at every vertex.
  geometry._boundingInfo = new BoundingInfo(corner(min), corner(max));
  geometry.useBoundingInfoFromGeometry = true;

  const engine = scene.getEngine();
  const buffer = new Buffer(engine, bytesOf(file, bufferView), false);
  for (const [attribute, kind] of KINDS) {
    const index = attributes[attribute];
    if (index === undefined) continue;
    const { count, type, byteOffset, ...values } = itemAt(file.accessors, index);
    const vertices = new VertexBuffer(engine, buffer, kind, {
      type: values.componentType,
      normalized: values.normalized,
      size: type === 'VEC2' ? 2 : 3,
      offset: byteOffset,
      stride: itemAt(file.bufferViews, bufferView).byteStride,
      useBytes: true,
      takeBufferOwnership: true,
    });
    geometry.setVerticesBuffer(vertices, count);
  }

  const triangles = itemAt(file.accessors, indices);
  const { buffer: memory, byteOffset } = bytesOf(file, triangles.bufferView);
  geometry.setIndices(new Uint16Array(memory, byteOffset + triangles.byteOffset, triangles.count));
  return geometry;
}

function corner(shares: readonly number[] = []): Vector3 {
  return Vector3.FromArray(shares).scaleInPlace(1 / SHORT_MAX);
}
