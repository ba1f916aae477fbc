/*
 * Installs a global function that poses a row of people, on seats if asked, and returns a picture
 * of them. One canvas and engine serve all shots, while each shot builds its own scene and
 * disposes of it at the end. People are placed in parallel, and only when all stand ready are the
 * frames rendered and the canvas read. Since a shot resizes the shared canvas, await one before
 * asking for the next.
 */
import { ArcRotateCamera } from '@babylonjs/core/Cameras/arcRotateCamera.js';
import { Engine } from '@babylonjs/core/Engines/engine.js';
import { DirectionalLight } from '@babylonjs/core/Lights/directionalLight.js';
import { HemisphericLight } from '@babylonjs/core/Lights/hemisphericLight.js';
import { ShadowGenerator } from '@babylonjs/core/Lights/Shadows/shadowGenerator.js';
import '@babylonjs/core/Lights/Shadows/shadowGeneratorSceneComponent.js';
import { Color3, Color4 } from '@babylonjs/core/Maths/math.color.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { CreateGround } from '@babylonjs/core/Meshes/Builders/groundBuilder.js';
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { Tools } from '@babylonjs/core/Misc/tools.js';
import { Scene } from '@babylonjs/core/scene.js';
import type { AvatarAppearance } from '#rules/avatar/appearance.ts';
import { createEntity, requireAsset } from '#rules/office/editing/entities.ts';
import { seatAnchor, seatHeight } from '#rules/office/space/seat-anchors.ts';
import { CharacterAssembler } from '#world/avatar/assembler.ts';
import type { AvatarAction } from '#world/avatar/character-visual.ts';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';
import { type AvatarCharacter, assembleRiggedAvatar } from '#world/avatar/rigged-avatar.ts';
import { MaterialLibrary } from '#world/scene/materials.ts';
import { AssetInstancer } from '#world/scene/office/asset-instancer.ts';

export interface Sitter {
  appearance: AvatarAppearance;
  /**
   * Chooses the builder: with a character the rigged avatar is assembled, without one the
   * character assembler makes the person.
   */
  character?: AvatarCharacter;
  action?: AvatarAction;
  /** Into the action. */
  seconds?: number;
  /**
   * Radians about the vertical axis. It turns the spot, so a seat turns along with its sitter.
   */
  turn?: number;
  /** The catalogue's piece to sit on. */
  seatId?: string;
}

export interface Shot {
  people: Sitter[];
  /**
   * Metres between neighbours. The row is centred on the camera's target.
   */
  spacing: number;
  /** The height that the camera looks at, and how many metres it sees from top to bottom. */
  target: number;
  viewHeight: number;
  /** From straight above. */
  beta?: number;
  /**
   * Width and height are the picture's size in pixels.
   */
  width: number;
  height: number;
}

declare global {
  /** A row of people in daylight, as a PNG data address. */
  function photograph(shot: Shot): Promise<string>;
}

const CAMERA_DISTANCE = 12;
const canvas = document.body.appendChild(document.createElement('canvas'));
/**
 * Keeps the drawn frame readable for toDataURL, as a browser may otherwise clear the buffer after
 * showing it.
 */
const engine = new Engine(canvas, false, { preserveDrawingBuffer: true });

globalThis.photograph = async (shot) => {
  engine.setSize(shot.width, shot.height);
  const scene = new Scene(engine);
  const target = new Vector3(0, shot.target, 0);
  const camera = new ArcRotateCamera(
    'camera',
    Math.PI / 2,
    shot.beta ?? 1.45,
    CAMERA_DISTANCE,
    target,
    scene,
  );
  // Half the visible height over the distance is the tangent of half the angle. To see 2.4 metres
  // from 12 away: 2 * atan(0.1), about 0.2 radians. This holds at the target's depth; nearer
  // things look larger.
  camera.fov = 2 * Math.atan(shot.viewHeight / 2 / CAMERA_DISTANCE);
  const assembler = new CharacterAssembler(scene, new MaterialLibrary(scene));
  const shadows = light(scene);
  const floor = CreateGround('floor', { width: 200, height: 200 }, scene);
  floor.material = assembler.materials.get('#c4c7c3');
  floor.receiveShadows = true;
  // Three people one metre apart get x = 1, 0 and -1. The camera looks along negative z, where
  // positive x is on the left, so the list reads from left to right.
  const middle = (shot.people.length - 1) / 2;
  await Promise.all(
    shot.people.map((person, index) =>
      place(person, (middle - index) * shot.spacing, assembler, shadows),
    ),
  );
  // The first frame decides each person's level of detail, whose materials then have to compile.
  for (let frame = 0; frame < 2; frame++) {
    // The argument makes the wait include render targets, such as the shadow map.
    await scene.whenReadyAsync(true);
    scene.render();
  }
  const picture = canvas.toDataURL();
  // Only the scene goes, after the picture is taken; the engine stays for the next shot.
  scene.dispose();
  return picture;
};

/**
 * The sun shines from the camera's side and alone casts shadows; the rim light comes from behind
 * the people to set off their outlines. The returned generator draws only what is added to it as a
 * caster, which is done for each person's meshes.
 */
function light(scene: Scene): ShadowGenerator {
  scene.clearColor = new Color4(0.884, 0.89, 0.876, 1);
  const sky = new HemisphericLight('sky', new Vector3(0.2, 1, 0.3), scene);
  sky.intensity = 0.8;
  sky.groundColor = new Color3(0.42, 0.4, 0.4);
  const rim = new DirectionalLight('rim', new Vector3(0.7, -0.4, 0.8), scene);
  rim.intensity = 0.7;
  rim.diffuse = new Color3(0.75, 0.82, 1);
  const sun = new DirectionalLight('sun', new Vector3(-0.55, -1, -0.7), scene);
  sun.intensity = 1.7;
  sun.diffuse = new Color3(1, 0.965, 0.91);
  sun.autoCalcShadowZBounds = true;
  const shadows = new ShadowGenerator(2048, sun);
  shadows.usePercentageCloserFiltering = true;
  shadows.bias = 0.012;
  shadows.darkness = 0.25;
  return shadows;
}

async function place(
  person: Sitter,
  x: number,
  assembler: CharacterAssembler,
  shadows: ShadowGenerator,
) {
  const { scene } = assembler;
  const { appearance, character, seatId, action = 'idle', seconds = 0, turn = 0 } = person;
  const recipe = toCharacterRecipe(appearance);
  const visual = character
    ? assembleRiggedAvatar(scene, 'ai', recipe, { character })
    : assembler.assemble('person', recipe);
  const spot = new TransformNode('spot', scene);
  spot.position.x = x;
  spot.rotation.y = turn;
  visual.root.parent = spot;
  await visual.ready;
  // The seat comes before the pose, because the height of its surface is an input to the single
  // update that sets the pose.
  const height = seatId ? await placeSeat(seatId, spot, assembler) : undefined;
  visual.update(seconds, action, false, height);
  for (const mesh of visual.meshes) {
    // The long lens stands far off, where the assistant would show a coarser level.
    for (const level of [...mesh.getLODLevels()]) level.distanceOrScreenCoverage += CAMERA_DISTANCE;
    shadows.addShadowCaster(mesh);
  }
}

/** Puts the piece where its sitting place is the spot, and gives the height of its seat. */
async function placeSeat(
  id: string,
  spot: TransformNode,
  { scene, materials }: CharacterAssembler,
) {
  // Created at the origin, so the anchor's position serves directly as the offset from the piece's
  // own origin to its sitting place.
  const [entity, asset] = [createEntity(id, Vector3.Zero(), 'floor'), requireAsset(id)];
  const { position, yaw } = seatAnchor(entity, asset);
  const { root } = await new AssetInstancer(scene, materials).instantiate(entity);
  // An extra node separates the turn from the shift. The piece is moved inside it until the
  // sitting place lies at its origin, so undoing the yaw swings the piece around the sitter and
  // not around its own middle.
  const turned = new TransformNode('seat', scene);
  turned.parent = spot;
  turned.rotation.y = Tools.ToRadians(-yaw);
  root.parent = turned;
  // With an anchor at x = 0.5 the piece moves to x = -0.5, which puts the anchor exactly on the
  // spot.
  root.position.set(-position.x, -position.y, -position.z);
  return seatHeight(entity, asset);
}
