/*
 * Creates the parts that draw, move or sound in one office and returns them as one object, from
 * which other code picks what it needs. The order of creation follows the dependencies: materials
 * before the assets made of them, doors before the architecture that takes them, the camera before
 * the tools that guard its panning. One collision world is shared by furniture, walls, doors,
 * player, camera and navigation, so that all of them go by the same obstacles. Parts passed to
 * `lifetime.own` end with the office.
 */
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { findById } from '#rules/office/editing/entities.ts';
import type { OfficeCommands } from '#rules/office/editing/office-commands.ts';
import { GridNavigator } from '#rules/office/navigation/grid-navigator.ts';
import { CollisionWorld } from '#rules/office/space/collision-world.ts';
import { floorElevationIn } from '#rules/office/space/floor-elevation.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import type { Stage } from '#world/engine/stage.ts';
import type { XrLink } from '#world/engine/views/xr-link.ts';
import { WorldBackdrop } from '#world/scene/backdrop.ts';
import { MaterialLibrary } from '#world/scene/materials.ts';
import { ArchitectureBuilder } from '#world/scene/office/architecture.ts';
import { AssetInstancer } from '#world/scene/office/asset-instancer.ts';
import { OfficeDressing } from '#world/scene/office/dressing.ts';
import { EntityManager } from '#world/scene/office/entity-manager.ts';
import { FurnitureBatches } from '#world/scene/office/furniture-batches.ts';
import { OfficeLighting } from '#world/scene/office/lighting.ts';
import { MeetingScreens } from '#world/scene/office/meeting-screens.ts';
import { SlidingDoors } from '#world/scene/office/sliding-doors.ts';
import { BoundsDebugView } from '#world/scene/play/builder/bounds-debug-view.ts';
import { BuilderTools } from '#world/scene/play/builder/builder-tools.ts';
import { WorkplaceCamera } from '#world/scene/play/camera/workplace-camera.ts';
import { WorldTones } from '#world/scene/play/player/footsteps.ts';
import { LocalPlayer } from '#world/scene/play/player/local-player.ts';
import { PerformanceMonitor } from '#world/scene/play/quality/performance-monitor.ts';
import { ZoneStreamer } from '#world/scene/play/streaming/zone-streamer.ts';

/** The engine's concerns never take it whole: each names the members that it uses. */
export type Systems<Name extends keyof SceneSystems> = Pick<SceneSystems, Name>;
/**
 * Derived from the return value below. Read-only applies to the members themselves: none can be
 * swapped, but each can still change inside.
 */
type SceneSystems = Readonly<ReturnType<typeof createSceneSystems>>;

/**
 * Everything that draws or moves in one office, still without a wall or a chair. All of it holds
 * on to `world`, whose contents are changed in place from then on.
 */
export function createSceneSystems(
  world: WorldDocument,
  commands: OfficeCommands,
  stage: Stage,
  lifetime: Lifetime,
  xr: Pick<XrLink, 'presenting'>,
) {
  const { canvas, engine } = stage;
  const sceneManager = stage.prepareScene();
  const { scene } = sceneManager;
  // Comes before the parts below are made, so that they find a scene that already knows its world.
  sceneManager.applyWorld(world);

  // Starts empty. Whatever registers or asks for obstacles must get this instance; a second one
  // would let the player walk through what the first one holds.
  const collision = new CollisionWorld();
  const materials = lifetime.own(new MaterialLibrary(scene, world.companyTheme.primaryColor));
  const assets = lifetime.own(new AssetInstancer(scene, materials, world.metadata.templateId));
  // Gets a way to look up floor elevations in this world, and not the document itself.
  const entities = lifetime.own(new EntityManager(assets, collision, floorElevationIn(world)));
  const background = lifetime.own(new WorldBackdrop(scene));
  const doors = lifetime.own(new SlidingDoors(scene, materials, collision));
  const geometry = lifetime.own(new ArchitectureBuilder(scene, materials, collision, doors));
  const look = lifetime.own(new OfficeDressing(scene, world));
  const lighting = lifetime.own(new OfficeLighting(scene, world));

  const player = lifetime.own(new LocalPlayer(scene, materials, collision));
  // Looked up at each call, so a floor whose elevation has changed is met at its new height. An
  // unknown floor gives undefined.
  player.floorLevel = (floorId) => findById(world.floors, floorId)?.elevation;
  // The headset's camera, which may be older than the office, keeps the view only while it is worn.
  const wornCamera = xr.presenting && scene.activeCamera;
  // Takes the preferences as they stand at this moment; this line does not subscribe to later
  // changes.
  const camera = lifetime.own(
    new WorkplaceCamera(scene, canvas, usePreferences.getState(), collision),
  );
  scene.activeCamera = wornCamera ?? camera.camera;
  const builder = lifetime.own(new BuilderTools(scene, canvas, entities, commands));
  // Set afterwards because the tools are made after the camera. The camera asks at the time of
  // panning, so the answer follows what the tools are doing then.
  camera.panGuard = () => builder.canPan();

  /** Gives furniture that has just arrived its shadows and its props. */
  function settleFurniture(): void {
    // Goes over all entities and not only the new ones, so both steps must bear being repeated:
    // the zone streamer is given this function, and the loading calls it once before the reveal.
    look.sync(entities.entities);
    // Comes second, so that meshes added by the dressing are already in the scene's list and can
    // cast shadows too.
    lighting.addCasters(scene.meshes);
  }

  // The members created inside this object need nothing from each other, only constants from
  // above. `batches` reaches the lighting through a function, so that shadow casters are renewed
  // when it asks and not now.
  return {
    world,
    canvas,
    engine,
    sceneManager,
    scene,
    collision,
    materials,
    assets,
    entities,
    background,
    doors,
    geometry,
    look,
    lighting,
    player,
    camera,
    builder,
    settleFurniture,
    navigation: new GridNavigator(world, collision),
    mediaScreens: lifetime.own(new MeetingScreens(scene, entities, world, meetingMedia)),
    batches: lifetime.own(new FurnitureBatches(entities, () => lighting.renewCasters())),
    audio: lifetime.own(new WorldTones()),
    monitor: lifetime.own(new PerformanceMonitor(engine, scene)),
    debug: lifetime.own(new BoundsDebugView(scene)),
    streaming: lifetime.own(new ZoneStreamer(world, entities, settleFurniture)),
  };
}
