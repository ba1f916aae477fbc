import type { AssetContainer } from '@babylonjs/core/assetContainer.js';
import type { Skeleton } from '@babylonjs/core/Bones/skeleton.js';
import { BoundingInfo } from '@babylonjs/core/Culling/boundingInfo.js';
import { Matrix, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { VertexData } from '@babylonjs/core/Meshes/mesh.vertexData.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Node } from '@babylonjs/core/node.js';
import type { FigureName } from '#world/avatar/figure.ts';
import { RIG_ID } from '#world/avatar/wardrobe.ts';
import { boneNames, remapJoints } from './joints.ts';
import { FEMININE_TARGET, type SurfaceNotes, surfaceNotesSchema } from './surface-notes.ts';

/** One mesh of a model, fitted to a skeleton and a figure. All who wear it share its geometry. */
export interface Surface {
  /** The mesh in the loaded model: it gives the name and the material. */
  source: Mesh;
  /** Outside the scene; keeps the geometry alive while nobody wears it. */
  keeper: Mesh;
  vertices: VertexData;
  notes: SurfaceNotes;
}

const BOUNDS_MIN = new Vector3(-0.8, -0.35, -0.8);
const BOUNDS_MAX = new Vector3(0.8, 1.9, 0.8);
const JOINTS_PER_VERTEX = 4;

/** By figure and bones, then by mesh, whatever somebody has worn. */
const fittings = new WeakMap<AssetContainer, Map<string, Map<Mesh, Surface>>>();

export function drawnMeshes(model: AssetContainer): Mesh[] {
  return model.meshes
    .filter((mesh) => mesh instanceof Mesh)
    .filter((mesh) => mesh.getTotalVertices() > 0);
}

export function fitSurfaces(
  model: AssetContainer,
  skeleton: Skeleton,
  figure: FigureName,
  isWanted: (source: Mesh) => boolean = () => true,
): Surface[] {
  const names = boneNames(skeleton);
  const known = fittingsOf(model, [figure, ...names].join());
  const wanted = drawnMeshes(model)
    .filter(isWanted)
    .map((source) => ({ source, notes: notesOf(source) }))
    .filter(({ notes }) => (notes.figure ?? figure) === figure);
  const fresh = wanted
    .filter(({ source }) => !known.has(source))
    .map((surface) => ({
      ...surface,
      vertices: fitVertices(surface.source, model, names, figure),
    }));
  // Only now that every mesh has proved sound is anything made that would have to be released.
  for (const surface of fresh) {
    known.set(surface.source, { ...surface, keeper: keep(surface.source, surface.vertices) });
  }
  return wanted.flatMap(({ source }) => known.get(source) ?? []);
}

function fittingsOf(model: AssetContainer, key: string): Map<Mesh, Surface> {
  const byKey = fittings.get(model) ?? new Map<string, Map<Mesh, Surface>>();
  fittings.set(model, byKey);
  const surfaces = byKey.get(key) ?? new Map<Mesh, Surface>();
  byKey.set(key, surfaces);
  return surfaces;
}

function notesOf(mesh: Mesh): SurfaceNotes {
  return surfaceNotesSchema.safeParse(mesh.metadata?.gltf?.extras).data ?? {};
}

function fitVertices(source: Mesh, model: AssetContainer, names: string[], figure: FigureName) {
  const vertices = VertexData.ExtractFromMesh(source, true, true);
  const feminine = source.morphTargetManager?.getTargetByName(FEMININE_TARGET);
  if (feminine && figure === 'feminine') {
    vertices.positions = feminine.getPositions()?.slice() ?? vertices.positions;
    vertices.normals = feminine.getNormals()?.slice() ?? vertices.normals;
  }
  const placement = placementInModel(source);
  if (!placement.isIdentity()) vertices.transform(placement);
  if (source.skeleton && vertices.matricesIndices) {
    const own = boneNames(source.skeleton);
    vertices.matricesIndices = remapJoints(vertices.matricesIndices, own, names);
    vertices.matricesIndicesExtra &&= remapJoints(vertices.matricesIndicesExtra, own, names);
  } else {
    followCarryingJoint(vertices, source, model);
  }
  return vertices;
}

/** Relative to the loader's top node, which mirrors the whole model into the scene. */
function placementInModel(node: TransformNode): Matrix {
  let top: Node = node;
  while (top.parent) top = top.parent;
  return node.computeWorldMatrix(true).multiply(Matrix.Invert(top.computeWorldMatrix(true)));
}

/** A rigid mesh hung from a joint, a hat for instance, is skinned to that joint. */
function followCarryingJoint(vertices: VertexData, source: Mesh, model: AssetContainer): void {
  const carriers = model.skeletons[0]?.bones.filter((bone) => {
    const joint = bone.getTransformNode();
    return joint && bone.getIndex() >= 0 && source.isDescendantOf(joint);
  });
  const bone = carriers?.at(-1);
  const joint = bone?.getTransformNode();
  if (!bone || !joint) return;
  const atRest = bone.getAbsoluteInverseBindMatrix().multiply(placementInModel(joint));
  vertices.transform(atRest.invert());
  const length = source.getTotalVertices() * JOINTS_PER_VERTEX;
  vertices.matricesIndices = new Float32Array(length).fill(bone.getIndex());
  vertices.matricesWeights = new Float32Array(length).fill(1 / JOINTS_PER_VERTEX);
}

function keep(source: Mesh, vertices: VertexData): Mesh {
  const scene = source.getScene();
  const keeper = new Mesh(source.name, scene);
  scene.removeMesh(keeper);
  vertices.applyToMesh(keeper);
  scene.onDisposeObservable.addOnce(() => keeper.dispose());
  return keeper;
}

/** A person's own mesh for a surface, still without a material. */
export function createSurfaceMesh(
  name: string,
  surface: Surface,
  mount: Mount,
  slot: string,
): Mesh {
  const mesh = new Mesh(name, surface.source.getScene());
  surface.keeper.geometry?.applyToMesh(mesh);
  mesh.sideOrientation = surface.source.sideOrientation;
  mesh.hasVertexAlpha = surface.source.hasVertexAlpha;
  mesh.numBoneInfluencers = surface.source.numBoneInfluencers;
  mountMesh(mesh, mount, slot);
  return mesh;
}

export interface Mount {
  modelRoot: TransformNode;
  skeleton: Skeleton;
}

export function mountMesh(mesh: Mesh, { modelRoot, skeleton }: Mount, slot: string): void {
  mesh.parent = modelRoot;
  mesh.skeleton = skeleton;
  mesh.isPickable = false;
  mesh.receiveShadows = true;
  mesh.metadata = { avatarModel: RIG_ID, characterSlot: slot };
  fixBounds(mesh);
}

/** Wide enough for every pose, so that bounds never have to follow the skeleton. */
export function fixBounds(mesh: Mesh): void {
  mesh.setBoundingInfo(new BoundingInfo(BOUNDS_MIN, BOUNDS_MAX, mesh.getWorldMatrix()));
}
