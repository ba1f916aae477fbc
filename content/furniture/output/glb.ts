/*
 * Packs baked surfaces into a binary glTF. Surfaces are grouped by material; a group shares one
 * base colour, its corners become whole-number vertices with x mirrored, and equal vertices are
 * merged before the group is written as one primitive. The largest coordinate of the whole model
 * has to be known first: positions are divided by it and the nodes multiply it back in. Tint and
 * shade go into vertex colours relative to the base colour, unless the material fixes its own
 * colour.
 */
import { Document, Extension, NodeIO, type Primitive } from '@gltf-transform/core';
import { remembered } from '#content/furniture/kit/lists.ts';
import { MATERIALS, type Material, type MaterialName } from '#content/furniture/kit/materials.ts';
import {
  boundsOf,
  type Mesh,
  mapVertices,
  pointsOf,
  reversed,
} from '#content/furniture/kit/mesh.ts';
import { linearColour } from '#content/shared/colour.ts';
import { multiply, scale, type Vec2, type Vec3 } from '#content/shared/vector.ts';
import { type BakedSurface, shadeOf } from './occlusion.ts';
import { surfacePicture } from './surface-pictures.ts';

const SHORT_MAX = 32767;
const WHITE: Vec3 = [1, 1, 1];

/** Only declares that positions and normals are stored as whole numbers. */
class MeshQuantization extends Extension {
  static override readonly EXTENSION_NAME = 'KHR_mesh_quantization';
  override readonly extensionName = MeshQuantization.EXTENSION_NAME;

  /**
   * The extension has no data of its own, so reading and writing have nothing to transfer.
   */
  read(): this {
    return this;
  }

  write(): this {
    return this;
  }
}

interface StoredVertex {
  position: Vec3;
  normal: Vec3;
  colour: Vec3;
  uv: Vec2;
}

/** One node "body" with a primitive for each material, and one node "display" for the pictures. */
export async function glbOf(surfaces: readonly BakedSurface[]): Promise<Uint8Array> {
  const document = new Document();
  document.createExtension(MeshQuantization).setRequired(true);
  // The accessors name no buffer of their own, so the writer needs this one to put their data in.
  document.createBuffer();
  const scene = document.createScene();
  document.getRoot().setDefaultScene(scene);
  const { min, max } = boundsOf(surfaces.flatMap(({ mesh }) => pointsOf(mesh)));
  // One scale for all three axes, so that normals keep their direction. With a reach of 0.8, an x
  // of 0.2 is stored as -8192 and read back as -8192 / 32767 * 0.8, about -0.2.
  const reach = Math.max(...[...min, ...max].map(Math.abs));
  // A node comes into being when its name is first asked for, so a model without a display gets no
  // empty "display" node; later materials add their primitives to the same mesh.
  const meshNamed = remembered((name: string) => {
    const mesh = document.createMesh(name);
    scene.addChild(document.createNode(name).setMesh(mesh).setScale([reach, reach, reach]));
    return mesh;
  });
  // The promise is what is remembered, so materials that share a picture also share one texture.
  const textureOf = remembered(async (picture: 'grain' | 'weave') =>
    document
      .createTexture(picture)
      .setMimeType('image/jpeg')
      .setImage(await surfacePicture(picture)),
  );
  for (const name of new Set(surfaces.map(({ finish }) => finish.material))) {
    const own = surfaces.filter(({ finish }) => finish.material === name);
    const { texture, isDisplay } = MATERIALS[name];
    const base = baseColour(name, own);
    const material = materialOf(document, name, base);
    if (texture?.picture === 'grain') material.setBaseColorTexture(await textureOf('grain'));
    if (texture?.picture === 'weave')
      material.setNormalTexture(await textureOf('weave')).setNormalScale(0.4);
    const mesh = own.flatMap((surface, index) => stored(surface, index, base, reach));
    meshNamed(isDisplay ? 'display' : 'body').addPrimitive(
      primitiveOf(document, MATERIALS[name], mesh).setMaterial(material),
    );
  }
  // The writer leaves out extensions that are not registered with it, even when the document
  // requires them.
  return new NodeIO().registerExtensions([MeshQuantization]).writeBinary(document);
}

/** A tintable material carries its brightest colour itself; piping and seams are shades of it. */
function baseColour(name: MaterialName, surfaces: readonly BakedSurface[]): Vec3 {
  const { colour, isTintable } = MATERIALS[name];
  // The maximum is taken channel by channel: (0.6, 0.2, 0.1) and (0.3, 0.4, 0.1) give (0.6, 0.4,
  // 0.1). No tint of the group can then exceed 1, which is the most a vertex colour can hold.
  if (isTintable) return boundsOf(surfaces.map(({ finish }) => finish.colour)).max;
  return colour ? linearColour(colour) : WHITE;
}

function materialOf(document: Document, name: MaterialName, base: Vec3) {
  const {
    roughness,
    metallic = 0,
    opacity = 1,
    glow = '#000000',
    isTwoSided = false,
  } = MATERIALS[name];
  return document
    .createMaterial(name)
    .setBaseColorFactor([...base, opacity])
    .setAlphaMode(opacity < 1 ? 'BLEND' : 'OPAQUE')
    .setRoughnessFactor(roughness)
    .setMetallicFactor(metallic)
    .setEmissiveFactor([...linearColour(glow)])
    .setDoubleSided(isTwoSided);
}

/** The office is left-handed and its loader mirrors x, so the file holds the mirror image. */
function stored(
  { finish, mesh }: BakedSurface,
  index: number,
  base: Vec3,
  reach: number,
): Mesh<StoredVertex> {
  const { texture, isDisplay, isTintable } = MATERIALS[finish.material];
  const whole = ([x, y, z]: Vec3, by: number): Vec3 => [
    Math.round(x * by),
    Math.round(y * by),
    Math.round(z * by),
  ];
  const mirrored = ([x, y, z]: Vec3): Vec3 => [-x, y, z];
  // Viewers multiply the vertex colour by the base colour, so the base is divided out here: a
  // channel of 0.3 over a base of 0.6 is stored as 0.5.
  const tint = multiply(finish.colour, [1 / base[0], 1 / base[1], 1 / base[2]]);
  // The same bounce in all three channels keeps a tintable material's shade grey, free of the
  // present hue.
  const bounce = isTintable ? scale(WHITE, finish.colour[1]) : finish.colour;
  // Each board is cut from another place of the tree.
  const cut = (index * 0.618) % 1;
  const tiled = ([u, v]: Vec2): Vec2 =>
    texture ? [u / texture.tileMetres + cut, v / texture.tileMetres + cut] : [0, 0];
  // Mirroring one axis turns every triangle inside out; reversing the corner order turns it back.
  return mapVertices(reversed(mesh), (corner) => ({
    position: whole(mirrored(corner.position), SHORT_MAX / reach),
    normal: whole(mirrored(corner.normal), 127),
    colour: whole(multiply(tint, shadeOf(corner, bounce)), 255),
    uv: isDisplay ? corner.uv : tiled(corner.uv),
  }));
}

function primitiveOf(document: Document, material: Material, mesh: Mesh<StoredVertex>): Primitive {
  const vertices: StoredVertex[] = [];
  const known = new Map<string, number>();
  const indices = mapVertices(mesh, (corner) => {
    // Rounding comes before this comparison, so corners that differ by less than a storage step
    // merge. Zero and minus zero, which mirroring produces, read the same in the key.
    const key = `${corner.position} ${corner.normal} ${corner.colour} ${corner.uv}`;
    const index = known.get(key) ?? vertices.push(corner) - 1;
    known.set(key, index);
    return index;
  });
  const all = (field: keyof StoredVertex) => vertices.flatMap((corner) => corner[field]);
  // Normalized means that readers divide by the type's largest value, giving -1 to 1 for positions
  // and normals and 0 to 1 for colours.
  const shares = (
    values: Int16Array<ArrayBuffer> | Int8Array<ArrayBuffer> | Uint8Array<ArrayBuffer>,
  ) => document.createAccessor().setType('VEC3').setArray(values).setNormalized(true);
  const primitive = document
    .createPrimitive()
    .setIndices(document.createAccessor().setArray(Uint16Array.from(indices.flat())))
    .setAttribute('POSITION', shares(Int16Array.from(all('position'))))
    .setAttribute('NORMAL', shares(Int8Array.from(all('normal'))));
  // Where the material has a fixed colour, its base colour says it all. Elsewhere the clamped
  // array stops values above 255 from wrapping round to dark ones.
  if (!material.colour)
    primitive.setAttribute(
      'COLOR_0',
      shares(new Uint8Array(Uint8ClampedArray.from(all('colour')))),
    );
  if (material.texture || material.isDisplay) {
    primitive.setAttribute(
      'TEXCOORD_0',
      document
        .createAccessor()
        .setType('VEC2')
        .setArray(Float32Array.from(all('uv'))),
    );
  }
  return primitive;
}
