/*
 * Wires one office together: a document, the scene that follows it, and the moving, people and
 * building concerns on top of both. A change in the document goes into a queue, and the queue
 * shows it in the scene. Several callbacks read constants that are declared further down, so they
 * may run only once those constants are set. The scene stays without walls and furniture until the
 * returned `load` has run, and the keyboard shortcuts do nothing until that load has started the
 * frames.
 */
import type { Node } from '@babylonjs/core/node.js';
import type { LiveConnection } from '#core/live/live-connection.ts';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import { OfficeCommands } from '#rules/office/editing/office-commands.ts';
import { OfficeDocument } from '#rules/office/editing/office-document.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { catalogPrefsStore, forgetBuildSession } from '#world/builder/tool-settings.ts';
import { BuildMode } from '#world/engine/building/build-mode.ts';
import { Busy } from '#world/engine/building/busy.ts';
import { Drafts, type StudioHost } from '#world/engine/building/drafts.ts';
import { Following } from '#world/engine/building/newer-version.ts';
import { OfficeEdits } from '#world/engine/building/office-edits.ts';
import { Publishing } from '#world/engine/building/publishing.ts';
import { showInScene } from '#world/engine/building/scene-sync.ts';
import { SelectionEdits } from '#world/engine/building/selection-edits.ts';
import { SyncQueue } from '#world/engine/building/sync-queue.ts';
import { FrameLoop } from '#world/engine/frame/frame-loop.ts';
import { Scenery } from '#world/engine/frame/scenery.ts';
import { ScreenAnchors } from '#world/engine/frame/screen-anchors.ts';
import { Steering } from '#world/engine/frame/steering.ts';
import { Whereabouts } from '#world/engine/frame/whereabouts.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import { DoubleClickWalk } from '#world/engine/movement/double-click-walk.ts';
import { Fade } from '#world/engine/movement/fade.ts';
import { Interactions } from '#world/engine/movement/interactions.ts';
import { Movement } from '#world/engine/movement/movement.ts';
import { RouteLine } from '#world/engine/movement/route-line.ts';
import type { AiAgents } from '#world/engine/people/ai-agents.ts';
import { Appearance } from '#world/engine/people/appearance.ts';
import type { LiveEntry } from '#world/engine/people/live-entry.ts';
import { OwnPlace } from '#world/engine/people/own-place.ts';
import { Presence } from '#world/engine/people/presence.ts';
import { rejoin, returnToCompany, saveAppearance } from '#world/engine/people/rejoin.ts';
import { RemotePeople } from '#world/engine/people/remote-people.ts';
import { runShortcut } from '#world/engine/shortcuts.ts';
import type { Stage } from '#world/engine/stage.ts';
import { Framing } from '#world/engine/views/framing.ts';
import { Quality } from '#world/engine/views/quality.ts';
import { ViewSettings } from '#world/engine/views/view-settings.ts';
import { findPiece } from '#world/engine/views/world-piece.ts';
import type { XrLink } from '#world/engine/views/xr-link.ts';
import { KeyboardInput } from '#world/scene/play/player/keyboard-input.ts';
import type { OfficeRepository } from '#world/storage/offices-on-this-device.ts';
import type { ChosenOffice } from './choose-office.ts';
import { SceneLoad } from './scene-load.ts';
import { createSceneSystems } from './scene-systems.ts';

/** What an engine has before it has an office. */
interface Surroundings {
  lifetime: Lifetime;
  stage: Stage;
  live: LiveConnection;
  repository: OfficeRepository;
  agents: AiAgents;
  xr: XrLink;
  /**
   * Undefined outside the studio. The view settings learn only whether there is one, while the
   * building concerns get the host itself.
   */
  studio: StudioHost | undefined;
}

/**
 * Taken from the return value, so a member added there is typed here without a second list to keep
 * in step.
 */
export type OpenOffice = ReturnType<typeof openOffice>;

/**
 * The one place where the engine's concerns meet. Each names in its `Parts` the scene systems and
 * the operations of other concerns that it uses, and knows nothing of the rest.
 */
export function openOffice(world: WorldDocument, surroundings: Surroundings) {
  const { lifetime, stage, live, repository, agents, xr, studio } = surroundings;

  // The document, and the scene that follows it
  const busy = new Busy(lifetime);
  // `systems`, `settings`, `movement` and `interactions` are declared below and read when a change
  // is shown. A change shown before they are set would throw. The written return type spares the
  // compiler from inferring it through constants that themselves depend on `sync`.
  const sync = new SyncQueue(lifetime, busy, (changed): Promise<void> => {
    return showInScene(changed, {
      ...systems,
      lifetime,
      document,
      settings,
      movement,
      interactions,
    });
  });
  // The document does not touch the scene itself: what it reports as changed waits in the queue.
  const document = new OfficeDocument(world, (changed) => sync.queue(changed));
  // `placed` is taken out of the store once, when the office opens.
  const commands = new OfficeCommands(document, catalogPrefsStore.getState().placed);
  const systems = createSceneSystems(world, commands, stage, lifetime, xr);
  const { scene, canvas, player } = systems;

  // What is seen
  const route = lifetime.own(new RouteLine(scene));
  const quality = lifetime.own(new Quality({ ...systems, xr }));
  const settings = new ViewSettings({ ...systems, lifetime, quality, route, isStudio: !!studio });
  const framing = new Framing(systems);

  // Moving
  const fade = new Fade(lifetime);
  const whereabouts = new Whereabouts(systems);
  const movement = new Movement({ ...systems, live, fade, route, whereabouts });
  const interactions = lifetime.own(new Interactions({ ...systems, live, movement, agents }));

  // People
  const appearance = new Appearance({ player, lifetime, quality });
  const ownPlace = new OwnPlace({ ...systems, live, fade, whereabouts });
  const people = new RemotePeople(systems);
  const onStoodUp = () => movement.stoodUp();
  const presence = lifetime.own(
    new Presence({ ...systems, live, ownPlace, people, agents, movement, onStoodUp }),
  );

  // Building
  lifetime.onEnd(forgetBuildSession);
  // One bag for everything that keeps, publishes or replaces the document, so that all of them
  // share the same queue, busy state and repository.
  const storage = { lifetime, busy, document, sync, repository, studio, presence };
  const drafts = new Drafts(storage);
  const publishing = new Publishing(storage);
  const following = new Following({ ...storage, live });
  // Before the session ends: what the draft starts from is then still known.
  lifetime.onEnd(() => drafts.keepLastEdits());
  // The type is written out because `buildMode` and `forRejoin` refer to each other, and the
  // compiler cannot infer such a circle.
  const buildMode: BuildMode = new BuildMode({
    ...systems,
    ...storage,
    drafts,
    following,
    movement,
    // `forRejoin` is set only after this constructor has returned, so it must be read at the call
    // and not passed as a value. Unlike the `returnToCompany` that the office hands out below,
    // this one does not go through `busy.during`.
    returnToCompany: () => returnToCompany(forRejoin),
  });
  const selection = new SelectionEdits({ ...systems, commands, sync, movement });
  const edits = new OfficeEdits({ ...systems, commands });
  // Gathered once for the three operations that change the visitor's standing in the live office:
  // joining, returning to the company's version and saving the look.
  const forRejoin = { ...storage, fade, drafts, buildMode, following, appearance, movement };
  // The connection has one place for this handler, so opening an office replaces the handler that
  // stood there.
  live.onPublished = (version) => following.follow(version);

  // Each frame, keys and pointer
  const forKeys = { ...systems, document, movement, interactions, buildMode, selection, drafts };
  // Until the frames run, a key press stops at `isRunning` and reaches no shortcut. Browsers hold
  // back sound until the visitor has acted on the page, so the audio is unlocked from here.
  const input = lifetime.own(
    new KeyboardInput(
      canvas,
      (key, event) => frames.isRunning && runShortcut(key, event, forKeys),
      () => systems.audio.unlock(),
    ),
  );
  lifetime.own(new DoubleClickWalk(scene, canvas, player, (to) => movement.navigateToPoint(to)));
  // The written type breaks another circle: the steering takes `input`, and the key callback of
  // `input` reads `frames`.
  const frames: FrameLoop = new FrameLoop({
    ...systems,
    xr,
    people,
    agents,
    quality,
    whereabouts,
    interactions,
    steering: new Steering({ ...systems, live, input, ownPlace, route, buildMode }),
    scenery: new Scenery({ ...systems, framing }),
    anchors: new ScreenAnchors({ ...systems, people, agents, whereabouts }),
  });
  // What the loading needs beyond the scene systems; `load` spreads both into one object.
  const opening = {
    lifetime,
    xr,
    sync,
    appearance,
    presence,
    movement,
    settings,
    whereabouts,
    frames,
  };

  return {
    systems,
    commands,
    sync,
    quality,
    framing,
    movement,
    interactions,
    appearance,
    people,
    presence,
    drafts,
    publishing,
    buildMode,
    selection,
    edits,
    frames,
    // `run` takes only the look and the join from `chosen` and builds the world that `openOffice`
    // was given, so both must stem from the same choice.
    load: (chosen: ChosenOffice) => new SceneLoad({ ...systems, ...opening }).run(chosen),
    joinLive: (entry: LiveEntry) => rejoin(entry, forRejoin),
    returnToCompany: () => busy.during(() => returnToCompany(forRejoin)),
    saveAppearance: (recipe: CharacterRecipe) => saveAppearance(recipe, forRejoin),
    // Reads the current document at each call, so that a piece is looked up as it is now and not
    // as it was at the opening.
    pieceOf: (mesh: Node) => findPiece(mesh, document.current, systems.entities.entities),

    // Few visits need these two, so their code is fetched at the first use.
    async loadLibrary() {
      const { WorldLibrary } = await import('#world/engine/building/world-library.ts');
      return new WorldLibrary({ ...storage, drafts, buildMode });
    },
    async captureStill(preset: string, width: number) {
      const { captureStill } = await import('#world/engine/views/stills.ts');
      return captureStill(preset, width, { ...systems, lifetime, sync, framing, settings });
    },
  };
}
