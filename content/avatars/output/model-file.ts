/*
 * Writes baked meshes and sampled clips into one binary glTF file. The rig is built first, because
 * meshes refer to joints by their order in the skin and clips refer to them by name. Each mesh
 * then becomes a skinned node with its notes as extras, and each clip is sampled through
 * `toJoints` into tracks for the joints that the file holds. Tracks with equal keys share their
 * data, and materials are shared by name.
 */
import {
  type Accessor,
  Document,
  Extension,
  type GLTF,
  type Node,
  NodeIO,
  type Skin,
} from '@gltf-transform/core';
import { steps } from '#content/avatars/kit/curves.ts';
import type { Vertex } from '#content/avatars/kit/shape.ts';
import type { Clip } from '#content/avatars/motion/clips.ts';
import { toJoints } from '#content/avatars/motion/pose.ts';
import type { Material } from '#content/avatars/part.ts';
import { JOINTS, type Joint } from '#content/avatars/rig.ts';
import { linearColour } from '#content/shared/colour.ts';
import { add, clamp, subtract, type Vec3 } from '#content/shared/vector.ts';
import { FEMININE_TARGET } from '#world/avatar/rig/surface-notes.ts';
import type { BakedMesh } from './bake.ts';

export interface Model {
  meshes: BakedMesh[];
  /**
   * Without clips, or with an empty list, the file holds only the joints that its meshes need.
   */
  clips?: Clip[];
  /** Normals and morphs as small integers. Complete outfits must do without any extension. */
  isQuantized: boolean;
}

type SignedIntegers = typeof Int8Array | typeof Int16Array;

/**
 * Reading and writing do nothing, because the integers already sit in ordinary accessors. The
 * class exists so that the file declares the extension.
 */
class MeshQuantization extends Extension {
  static override readonly EXTENSION_NAME = 'KHR_mesh_quantization';
  override readonly extensionName = MeshQuantization.EXTENSION_NAME;
  override read = () => this;
  override write = () => this;
}

/** A blink is over in a fifth of a second, so eyelids need many more keys than the body. */
const EYELID_KEYS_PER_SECOND = 30;

export function toGlb({ meshes, clips = [], isQuantized }: Model): Promise<Uint8Array> {
  // Clips may move joints that no vertex follows, such as a parent in between, so a file with
  // clips takes the whole rig.
  const file = new ModelFile(clips.length > 0 ? JOINTS : jointsCarrying(meshes), isQuantized);
  for (const mesh of meshes) file.addMesh(mesh);
  for (const clip of clips) file.addClip(clip);
  return new NodeIO().registerExtensions([MeshQuantization]).writeBinary(file.document);
}

/** A piece is bound by joint names, so it need bring only the joints it hangs from. */
function jointsCarrying(meshes: readonly BakedMesh[]): Joint[] {
  // The masculine or only shape decides alone, since the feminine vertices later supply positions
  // and normals but no weights.
  const vertices = meshes.flatMap(({ shape }) => shape.vertices);
  const shares = vertices.flatMap(({ weights = {} }) => Object.entries(weights));
  const needed = new Set(shares.filter(([, share]) => share > 0).map(([joint]) => joint));
  // Children come before their parents in this reversed order, so one pass gathers whole chains up
  // to the root. It relies on `JOINTS` listing each parent ahead of its children.
  for (const { name, parent } of JOINTS.toReversed()) {
    if (parent && needed.has(name)) needed.add(parent);
  }
  return JOINTS.filter(({ name }) => needed.has(name));
}

class ModelFile {
  readonly document = new Document();
  readonly #buffer = this.document.createBuffer();
  readonly #scene = this.document.createScene('VLK');
  /**
   * Insertion order is the joint's index in the skin, which the vertices store, so both must be
   * filled together.
   */
  readonly #joints = new Map<string, Node>();
  readonly #keyframes = new Map<string, Accessor>();
  readonly #skin: Skin;
  readonly #isQuantized: boolean;

  constructor(joints: readonly Joint[], isQuantized: boolean) {
    this.#isQuantized = isQuantized;
    const root = this.document.getRoot().setDefaultScene(this.#scene);
    root.getAsset().generator = 'Velkari';
    // Required, not merely used: a reader that does not know the extension must refuse the file
    // instead of misreading its integers.
    if (isQuantized) this.document.createExtension(MeshQuantization).setRequired(true);
    // Joints rest without any rotation, so undoing a joint's rest place takes only a translation.
    const inverseBinds = joints.flatMap(({ position }) => movingToOrigin(position));
    this.#skin = this.document
      .createSkin('VLK_Rig')
      .setInverseBindMatrices(this.#accessor('MAT4', Float32Array.from(inverseBinds)));
    for (const { name, parent, position } of joints) {
      // Rig positions are measured from the common origin, whereas a node's translation is
      // measured from its parent.
      const origin = joints.find((joint) => joint.name === parent)?.position ?? [0, 0, 0];
      const node = this.document.createNode(name).setTranslation([...subtract(position, origin)]);
      // A joint whose parent is not yet in the map hangs from the scene, so parents have to come
      // first.
      (this.#joints.get(parent ?? '') ?? this.#scene).addChild(node);
      this.#joints.set(name, node);
      this.#skin.addJoint(node);
    }
  }

  addMesh({ name, material, shape: { vertices, indices }, feminine, notes }: BakedMesh): void {
    const jointNames = [...this.#joints.keys()];
    const influences = vertices.map((vertex) => strongestJoints(vertex, jointNames));
    // Opacity counts only for translucent materials; elsewhere alpha stays 1 whatever the vertex
    // says.
    const colours = vertices.flatMap(({ colour, opacity = 1 }) => [
      ...colour,
      material.isTranslucent ? opacity : 1,
    ]);
    // Indices are written in sixteen bits and joint numbers in eight, so a mesh may have at most
    // 65,535 vertices and a rig at most 256 joints.
    const primitive = this.document
      .createPrimitive()
      .setMaterial(this.#material(material))
      .setIndices(this.#accessor('SCALAR', Uint16Array.from(indices)))
      .setAttribute(
        'POSITION',
        this.#accessor('VEC3', Float32Array.from(vertices.flatMap(({ position }) => position))),
      )
      .setAttribute(
        'NORMAL',
        this.#vectors(
          vertices.map(({ normal }) => normal),
          Int8Array,
        ),
      )
      .setAttribute(
        'COLOR_0',
        this.#accessor(
          'VEC4',
          Uint8Array.from(colours, (value) => Math.round(255 * clamp(value, 0, 1))),
        ).setNormalized(true),
      )
      .setAttribute(
        'JOINTS_0',
        this.#accessor('VEC4', Uint8Array.from(influences.flatMap(({ joints }) => joints))),
      )
      .setAttribute(
        'WEIGHTS_0',
        this.#accessor(
          'VEC4',
          Uint8Array.from(influences.flatMap(({ shares }) => shares)),
        ).setNormalized(true),
      );
    if (feminine) {
      // Vertices are paired by index, which is why `bake` sorts both figures in the same order.
      // The morph stores differences, and when quantized each component is limited to between -1
      // and 1.
      const changes = (of: 'position' | 'normal') =>
        vertices.map((vertex, index) => subtract((feminine[index] ?? vertex)[of], vertex[of]));
      primitive.addTarget(
        this.document
          .createPrimitiveTarget(FEMININE_TARGET)
          .setAttribute('POSITION', this.#vectors(changes('position'), Int16Array))
          .setAttribute('NORMAL', this.#vectors(changes('normal'), Int8Array)),
      );
    }
    const mesh = this.document.createMesh(name).addPrimitive(primitive);
    this.#scene.addChild(
      this.document.createNode(name).setMesh(mesh).setSkin(this.#skin).setExtras(notes),
    );
  }

  addClip({ name, seconds, keys, pose }: Clip): void {
    const animation = this.document.createAnimation(name);
    const addTrack = (
      joint: string,
      path: 'rotation' | 'translation',
      values: Array<readonly number[]>,
    ) => {
      // A joint that holds still needs just two equal keys, at the start and the end, which keep
      // the track as long as the clip.
      const isStill = values.every((value) => value.join() === values[0]?.join());
      const kept = isStill ? values.slice(0, 2) : values;
      const input = this.#shared('SCALAR', Float32Array.from(steps(kept.length - 1, 0, seconds)));
      const output =
        path === 'rotation'
          ? this.#shared('VEC4', quantized(kept.flat(), Int16Array)).setNormalized(true)
          : this.#shared('VEC3', Float32Array.from(kept.flat()));
      const sampler = this.document.createAnimationSampler().setInput(input).setOutput(output);
      const channel = this.document
        .createAnimationChannel()
        .setTargetNode(this.#joints.get(joint) ?? null)
        .setTargetPath(path);
      animation.addSampler(sampler).addChannel(channel.setSampler(sampler));
    };
    // Both ends of the clip are sampled, so 24 steps give 25 frames. Over 6 seconds the eyelids
    // get 180 steps instead.
    const sample = (count: number) => steps(count).map((phase) => toJoints(pose(phase)));
    const frames = sample(keys);
    const eyelidFrames = sample(Math.ceil(seconds * EYELID_KEYS_PER_SECOND));
    for (const [joint, node] of this.#joints) {
      const rotations = frames.flatMap(({ rotations }) =>
        rotations[joint] ? [rotations[joint]] : [],
      );
      // A quaternion whose w is 1 turns nothing, so a joint that stays unturned throughout gets no
      // rotation track.
      if (rotations.some(([, , , w]) => w < 1)) addTrack(joint, 'rotation', rotations);
      const shifts = (joint.startsWith('eyelid') ? eyelidFrames : frames).flatMap(({ shifts }) =>
        shifts[joint] ? [shifts[joint]] : [],
      );
      // A track replaces the node's translation instead of adding to it, so the rest place has to
      // be included in each key.
      if (shifts.length > 0)
        addTrack(
          joint,
          'translation',
          shifts.map((shift) => add(node.getTranslation(), shift)),
        );
    }
  }

  /** Many tracks are alike: all the fingers of a hand, the three joints of the spine. */
  #shared(type: GLTF.AccessorType, values: Parameters<Accessor['setArray']>[0]): Accessor {
    // The type belongs in the key because it also settles the number format here: rotations are
    // normalized integers, times and translations are floats.
    const key = `${type} ${values}`;
    const accessor = this.#keyframes.get(key) ?? this.#accessor(type, values);
    this.#keyframes.set(key, accessor);
    return accessor;
  }

  #material({ name, colour, roughness, isTranslucent }: Material) {
    // The name alone identifies a material, so two that differ must not share one; the later would
    // take on the first one's look.
    const existing = this.document
      .getRoot()
      .listMaterials()
      .find((material) => material.getName() === name);
    return (
      existing ??
      this.document
        .createMaterial(name)
        .setBaseColorFactor([...linearColour(colour), 1])
        .setMetallicFactor(0)
        .setRoughnessFactor(roughness)
        .setDoubleSided(!isTranslucent)
        .setAlphaMode(isTranslucent ? 'BLEND' : 'OPAQUE')
    );
  }

  #vectors(vectors: readonly Vec3[], Integers: SignedIntegers): Accessor {
    // Floats for normals and morphs avoid the extension. Rotations, colours and weights may be
    // normalized integers in plain glTF, so they ignore this flag.
    if (!this.#isQuantized) return this.#accessor('VEC3', Float32Array.from(vectors.flat()));
    return this.#accessor('VEC3', quantized(vectors.flat(), Integers)).setNormalized(true);
  }

  #accessor(type: GLTF.AccessorType, values: Parameters<Accessor['setArray']>[0]): Accessor {
    return this.document.createAccessor().setType(type).setArray(values).setBuffer(this.#buffer);
  }
}

/**
 * Column by column, as glTF stores matrices, so the translation comes last.
 */
function movingToOrigin([x, y, z]: Vec3): number[] {
  const columns = [
    [1, 0, 0, 0],
    [0, 1, 0, 0],
    [0, 0, 1, 0],
    [-x, -y, -z, 1],
  ];
  return columns.flat();
}

/** Values from -1 to 1, over the whole range of the integers. */
function quantized(values: readonly number[], Integers: SignedIntegers) {
  // 127 for bytes and 32,767 for sixteen bits. The lowest integer stays unused, so that 1 and -1
  // are equally far from 0.
  const most = 2 ** (8 * Integers.BYTES_PER_ELEMENT - 1) - 1;
  return new Integers(values.map((value) => Math.round(clamp(value, -1, 1) * most)));
}

/** The four strongest joints, with shares in bytes that add up to exactly 255. */
function strongestJoints({ weights, position }: Vertex, jointNames: readonly string[]) {
  if (!weights) throw new Error(`The vertex at ${position} follows no joint`);
  const strongest = Object.entries(weights)
    .toSorted(([, a], [, b]) => b - a)
    .slice(0, 4);
  const total = strongest.reduce((sum, [, share]) => sum + share, 0);
  // Only the three lesser shares are rounded, and the strongest takes what is left. Weights of
  // 0.5, 0.25 and 0.25 become 127, 64, 64 and 0, whereas rounding each would add up to 256.
  const lesser = [1, 2, 3].map((rank) => Math.round((255 * (strongest[rank]?.[1] ?? 0)) / total));
  const shares = [lesser.reduce((rest, share) => rest - share, 255), ...lesser];
  const joints = shares.map((share, rank) => {
    // An empty rank, or a share that rounds to 0, points at joint 0 without any effect. A joint
    // that does count must be in the skin, or the export stops.
    const index = share === 0 ? 0 : jointNames.indexOf(strongest[rank]?.[0] ?? '');
    if (index < 0) throw new Error(`Unknown joint: ${strongest[rank]?.[0]}`);
    return index;
  });
  return { joints, shares };
}
