/*
 * Gives the headset mode a set of functions through which it reads the engine and acts on it. They
 * ask for the office again at each call, so the same object serves before an office is open and
 * after. Most readers then answer null, undefined, false or an empty list instead of throwing. The
 * build group edits through the office's commands and reports a failed move, placement or
 * publication as a sentence.
 */
import type { Node } from '@babylonjs/core/node.js';
import { logger } from '#core/kit/logger.ts';
import type { LiveConnection } from '#core/live/live-connection.ts';
import { hasCode } from '#core/service/api-error.ts';
import { findById } from '#rules/office/editing/entities.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { messageOf, safe } from '#world/engine/notices.ts';
import type { AiAgents } from '#world/engine/people/ai-agents.ts';
import type { Stage } from '#world/engine/stage.ts';
import type { OpenOffice } from '#world/engine/start/open-office.ts';
import { SelectionOutline } from '#world/scene/play/builder/selection-outline.ts';
import { officeToReplace } from '#world/state/office-stay.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { worldText } from '#world/vocabulary/world-texts.ts';
import type { QualityOverride, XrLink } from './xr-link.ts';

export type XrWorldAccess = ReturnType<typeof createXrAccess>;

interface Parts {
  stage: Pick<Stage, 'engine' | 'prepareScene'>;
  live: LiveConnection;
  agents: Pick<AiAgents, 'byId'>;
  xr: Pick<XrLink, 'qualityOverride'>;
  /** Asked at every call: the headset may attach before the office opens. */
  office(): OpenOffice | undefined;
}

/** Null when it was done, else the sentence to show. */
type Refusal = string | null;

const HEADSET_MESH_PREFIX = 'xr:';

/** All that the headset mode gets of the engine. */
export function createXrAccess({ stage, live, agents, xr, office }: Parts) {
  const systems = () => office()?.systems;
  const ready = () => office()?.frames.isRunning ?? false;
  return {
    engine: stage.engine,
    // Goes through the stage and not the office, so it does not depend on one being open.
    scene: () => stage.prepareScene().scene,
    ready,
    // The world is held back until the frames run, whereas the player, collision and navigation
    // are given as soon as the office is there.
    world: () => (ready() && systems()?.world) || null,
    player: () => systems()?.player ?? null,
    collision: () => systems()?.collision ?? null,
    navigation: () => systems()?.navigation ?? null,
    interactions: () => office()?.interactions.current ?? null,
    desktopCamera: () => systems()?.camera.camera ?? null,
    live: () => live,
    // The list is new at each call, but the position in it is the person's own object, not a copy.
    remotePeople: () =>
      [...(office()?.people.bySession.values() ?? [])].map(
        ({ sessionId, position, floorId, actorType }) => ({
          sessionId,
          position,
          floorId,
          actorType,
        }),
      ),
    aiPeople: () =>
      [...agents.byId.values()].map(({ agent: { id, name, floorId }, position, seated, root }) => ({
        agentId: id,
        name,
        position,
        floorId,
        seated,
        root,
      })),
    // Told by the name alone, so a mesh of the headset mode counts as part of the world unless its
    // name begins with the prefix.
    isWorldMesh: (mesh: Node) => !mesh.name.startsWith(HEADSET_MESH_PREFIX),
    // Without an office the fields just stay on the link, where the next apply of quality reads
    // them. Null lifts the override.
    setQualityOverride(fields: QualityOverride | null): void {
      xr.qualityOverride = fields;
      office()?.quality.apply();
    },
    interact: () => office()?.interactions.current.interact(),
    startOfWays: () => office()?.movement.start,
    /** Empty, too, where nobody can stand. */
    routeTo(point: Vec3, floorId: string): Vec3[] {
      const { systems, movement } = office() ?? {};
      // Routes stay on the player's floor. With no office open the left side is undefined, which
      // differs from the floor asked for, so the list is empty then too.
      if (systems?.player.floorId !== floorId) return [];
      try {
        return movement?.routeTo(point) ?? [];
      } catch (failure) {
        logger.debug('Nobody can stand there.', failure);
        return [];
      }
    },
    onceStanding: (go: () => void) => office()?.movement.onceStanding(go),
    notify: (text: string) => worldUiStore.getState().notify(text),
    build: createBuildAccess(office),
  };
}

function createBuildAccess(office: Parts['office']) {
  const history = () => office()?.commands.document.history;

  // For actions that make no sense without an office. It throws where the readers would answer
  // null, and place and publish turn that into a sentence further down.
  function opened(): OpenOffice {
    const open = office();
    if (!open) throw new Error(worldText('actionFailed'));
    return open;
  }

  function move(entityId: string, position: Vec3, yaw: number): Refusal {
    const commands = office()?.commands;
    const entity = commands && findById(commands.document.current.entities, entityId);
    if (!entity) return worldText('actionFailed');
    try {
      const rotation = { x: 0, y: yaw, z: 0 };
      // Keeps the rest of the transform, but sets the turn about x and z to 0. The answer comes
      // before the scene has followed: nothing here waits for the sync queue.
      commands.transform(entityId, { ...entity.transform, position, rotation });
      return null;
    } catch (failure) {
      return messageOf(failure);
    }
  }

  async function place(assetId: string, position: Vec3, rotation: number): Promise<Refusal> {
    const { commands, systems, sync } = opened();
    commands.place(assetId, position, systems.player.floorId, rotation);
    // Waiting here means that null is answered only after the queue has settled; an error on the
    // way rejects and becomes a sentence in the caller.
    await sync.settled();
    return null;
  }

  async function publish(): Promise<Refusal> {
    const { presence, publishing } = opened();
    // Checked before publishing, so that nothing goes out while another office is due to replace
    // this one.
    if (officeToReplace(presence.stay)) return worldText('officeReplacedOnDesktop');
    return (await publishing.publish(false)) ? null : worldText('officeChangesOnDesktop');
  }

  return {
    active: () => office()?.buildMode.isInHeadset ?? false,
    // Being async, it rejects when no office is open instead of throwing at the call. It gives no
    // sentence, so the caller has to handle the rejection.
    setActive: async (on: boolean) => opened().buildMode.setXrBuilding(on),
    pieceOf: (mesh: Node) => office()?.pieceOf(mesh) ?? null,
    move,
    place: (assetId: string, position: Vec3, rotation: number) =>
      place(assetId, position, rotation).catch(messageOf),
    remove: (id: string) => safe(() => opened().commands.remove({ kind: 'entity', id })),
    duplicate: (id: string) =>
      safe(() => opened().commands.duplicate({ kind: 'entity', id })) ?? null,
    undo: () => history()?.undo(),
    redo: () => history()?.redo(),
    canUndo: () => history()?.canUndo ?? false,
    canRedo: () => history()?.canRedo ?? false,
    /** Also without a single edit since, where a draft of earlier was taken up. */
    dirty: () => !builderToolStore.getState().isAsPublished,
    // A version conflict has a sentence of its own; other errors show their message. The caller
    // gets a sentence or null in place of a rejection.
    publish: () =>
      publish().catch((failure) =>
        hasCode(failure, 'VERSION_CONFLICT')
          ? worldText('officeOvertakenInHeadset')
          : messageOf(failure),
      ),
    /** Plain `renderOutline` draws nothing on instances, which nearly all furniture is. */
    createOutline: (colour: string, widthM: number) => new SelectionOutline(colour, widthM),
    gridSize: () => builderToolStore.getState().gridSize,
  };
}
