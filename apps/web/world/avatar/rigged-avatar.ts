import type { AssetContainer } from '@babylonjs/core/assetContainer.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { logger } from '#core/kit/logger.ts';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import {
  type AvatarAction,
  BASE_SEAT,
  type CharacterVisual,
  DEFAULT_SEAT_HEIGHT_M,
  type Seat,
} from './character-visual.ts';
import { ClipPlayer, nextRestingTempo } from './clip-player.ts';
import { figureOf } from './figure.ts';
import { choosePieces, findOutfit, leavesOwnHead, wantedItemIds } from './outfit-choice.ts';
import {
  hideCoveredSurfaces,
  isChosenHair,
  isHair,
  type Worn,
  type WornSurface,
  wearModel,
  wearWardrobeItem,
} from './rig/clothes.ts';
import { joinCrowd } from './rig/crowd.ts';
import { kneeLiftDegrees } from './rig/low-seat.ts';
import { loadCharacterModel } from './rig/model-cache.ts';
import { PosedSkeleton, PoseLibrary } from './rig/poses.ts';
import { StandIn } from './rig/stand-in.ts';
import type { Mount } from './rig/surfaces.ts';
import { BASE_AVATAR_FILE, loadWardrobeCatalog, RIG_ID, type WardrobeItem } from './wardrobe.ts';

/** A complete model with its own clothes. */
export interface AvatarCharacter extends Seat {
  url: string;
}

// Measures of the model, before the root scales it.
const EYE_HEIGHT = 1.25;
const SEATED_EYE_DROP = 0.248;

/**
 * Metres at which `chainLevelsOfDetail` changes the mesh. Beyond `nothing` the character is not
 * drawn.
 */
const LOD_DISTANCES_M = { second: 9, third: 22, nothing: 70 };

/**
 * Returns before a model is loaded. With a character the recipe still sets the scale, but its
 * outfit and wardrobe are skipped.
 */
export function assembleRiggedAvatar(
  scene: Scene,
  name: string,
  recipe: CharacterRecipe,
  options: { character?: AvatarCharacter } = {},
): Required<CharacterVisual> {
  return new RiggedAvatar(scene, name, recipe, options.character);
}

class RiggedAvatar implements CharacterVisual {
  readonly root: TransformNode;
  /**
   * Grows while `#build` runs, so a list read before `ready` may be incomplete.
   */
  readonly meshes: Mesh[] = [];
  readonly ready: Promise<void>;

  readonly #name: string;
  readonly #recipe: CharacterRecipe;
  readonly #seat: Seat;
  readonly #scale: number;
  readonly #worn: WornSurface[] = [];
  /**
   * Run in the order they were added, once, when the root is disposed. Something added after that
   * would never run.
   */
  readonly #releases: Array<() => void> = [];
  /**
   * The latest request, kept so that `#build` can apply what was asked for during loading.
   */
  readonly #wanted = {
    action: 'idle' as AvatarAction,
    instant: false,
    seatHeight: DEFAULT_SEAT_HEIGHT_M,
  };
  /**
   * Null until a model is mounted, and again after the root is disposed.
   */
  #rig: { poses: PoseLibrary; skeleton: PosedSkeleton; player: ClipPlayer } | null = null;

  constructor(scene: Scene, name: string, recipe: CharacterRecipe, character?: AvatarCharacter) {
    this.#name = name;
    this.#recipe = recipe;
    this.#seat = character ?? BASE_SEAT;
    // A body height of 0.5 gives 1.04 + 0.06 = 1.1.
    this.#scale = 1.04 + 0.12 * recipe.body.height;
    this.root = new TransformNode(`${name}:${RIG_ID}`, scene);
    this.root.scaling.setAll(this.#scale);
    // The root also goes with its parent and with the scene.
    this.root.onDisposeObservable.addOnce(() => this.#release());
    // Started last, because `#build` runs at once up to its first await and uses the fields set
    // above.
    this.ready = this.#build(scene, character);
  }

  get skeleton() {
    return this.#rig?.skeleton ?? null;
  }

  /**
   * Measured from the root's parent. At scale 1.1 a standing avatar has its eyes at 1.25 × 1.1 =
   * 1.375; fully seated it is 1.002 × 1.1 = 1.1022, plus the height by which the seat moved the
   * root.
   */
  get eyeHeight(): number {
    const drop = SEATED_EYE_DROP * (this.#rig?.player.sittingBlend ?? 0);
    return (EYE_HEIGHT - drop) * this.#scale + this.root.position.y;
  }

  update(
    dt: number,
    action: AvatarAction,
    instant = false,
    seatHeight = DEFAULT_SEAT_HEIGHT_M,
  ): void {
    this.#wanted.action = action;
    this.#wanted.instant = instant;
    this.#wanted.seatHeight = seatHeight;
    if (!this.#rig) return;
    const { player, poses, skeleton } = this.#rig;
    // Must come before the blend is read, so that the root and the knees follow this frame's clip.
    player.advance(dt, action, instant);
    const blend = player.sittingBlend;
    // Brings the scaled seat surface of the body to the height of the seat. For a seat at 0.5, a
    // seat surface of 0.4 and scale 1.1, the root rises by 0.5 - 0.44 = 0.06 when fully seated, by
    // half of that at blend 0.5, and stays at 0 when standing.
    this.root.position.y = (seatHeight - this.#seat.seatSurface * this.#scale) * blend;
    this.root.position.z = this.#seat.seatBack * this.#scale * blend;
    // The root's scale enlarges the legs too, so the seat height is divided by it to get back to
    // the model's own measures.
    const kneeLift = kneeLiftDegrees(seatHeight / this.#scale, blend);
    if (player.clip) skeleton.pose = poses.pose(player.clip, player.phase, kneeLift);
  }

  reset(): void {
    this.root.position.setAll(0);
    if (!this.#rig) return;
    this.#rig.player.reset();
    this.#rig.skeleton.pose = this.#rig.poses.pose('VLK_Idle', 0);
  }

  dispose(): void {
    // Disposing the root is enough: its observer calls `#release`, and the nodes below it go
    // along.
    if (!this.root.isDisposed()) this.root.dispose();
  }

  #release(): void {
    // From here on `update` just records the request and `eyeHeight` counts as standing.
    this.#rig = null;
    for (const release of this.#releases.splice(0)) release();
  }

  /**
   * A model that cannot be loaded rejects `ready`. A missing catalogue or wardrobe piece is
   * logged, and the rest is still shown.
   */
  async #build(scene: Scene, character?: AvatarCharacter): Promise<void> {
    const outfit = character ? undefined : await findOutfit(this.#recipe);
    if (this.root.isDisposed()) return;
    const leavesHead = outfit !== undefined && leavesOwnHead(outfit);
    // An outfit that leaves the avatar's own head needs the base model as well, as the source of
    // the hair.
    const [model, hairModel] = await Promise.all([
      loadCharacterModel(scene, character?.url ?? outfit?.file ?? BASE_AVATAR_FILE),
      leavesHead ? loadCharacterModel(scene, BASE_AVATAR_FILE) : null,
    ]);
    if (this.root.isDisposed()) return;

    const { whole, pieces } = this.#mount(model);
    const isBase = !character && !outfit;
    // Surfaces other than hair always stay. The base avatar keeps the hair that the recipe chose,
    // a character or an outfit with its own head keeps all its hair, and an outfit that leaves the
    // head loses it to the base model's.
    const isKept = (source: Mesh) =>
      !isHair(source) || (isBase ? isChosenHair(source, this.#recipe) : !leavesHead);
    this.#add(wearModel(this.#name, model, pieces, this.#recipe, isKept));
    if (hairModel) {
      const isChosen = (source: Mesh) => isChosenHair(source, this.#recipe);
      this.#add(wearModel(this.#name, hairModel, pieces, this.#recipe, isChosen));
    }
    // No time passes, but the model takes the latest requested pose and place now instead of
    // waiting for the next frame.
    this.update(0, this.#wanted.action, this.#wanted.instant, this.#wanted.seatHeight);
    if (character) {
      chainLevelsOfDetail(this.meshes);
      return;
    }
    // An outfit that brings its own head is complete, so the wardrobe is for the base avatar and
    // for outfits that leave the head.
    if (!outfit || leavesHead) await this.#wearWardrobe(scene, pieces, outfit);
    if (this.root.isDisposed()) return;
    hideCoveredSurfaces(this.#worn);
    this.#joinCrowd(whole, pieces.modelRoot);
  }

  /** `whole` carries everything; below it `pieces` can give way to the stand-in at one stroke. */
  #mount(model: AssetContainer): { whole: Mount; pieces: Mount } {
    const poses = PoseLibrary.of(model);
    const skeleton = new PosedSkeleton(`${this.#name}:${poses.skeleton.name}`, poses.skeleton);
    this.#releases.push(() => skeleton.dispose());
    this.#rig = { poses, skeleton, player: new ClipPlayer(poses.clips, nextRestingTempo()) };

    const whole = this.#createNode('model', this.root);
    // The loader's top node mirrors the model into the scene's handedness.
    const [top] = model.meshes;
    if (top) {
      whole.scaling.copyFrom(top.scaling);
      // Cloned, so that turning this node cannot turn the loaded model's own quaternion.
      whole.rotationQuaternion = top.rotationQuaternion?.clone() ?? null;
    }
    const pieces = this.#createNode('pieces', whole);
    return { whole: { modelRoot: whole, skeleton }, pieces: { modelRoot: pieces, skeleton } };
  }

  #createNode(name: string, parent: TransformNode): TransformNode {
    const node = new TransformNode(`${this.#name}:${name}`, parent.getScene());
    node.parent = parent;
    return node;
  }

  #add({ surfaces, meshes, materials }: Worn): void {
    this.#worn.push(...surfaces);
    this.meshes.push(...meshes);
    for (const material of materials) {
      // A piece may finish loading after `#release` has emptied its list, so its materials are
      // disposed here and now.
      if (this.root.isDisposed()) material.dispose();
      else this.#releases.push(() => material.dispose());
    }
  }

  async #wearWardrobe(scene: Scene, mount: Mount, outfit?: WardrobeItem): Promise<void> {
    const ids = wantedItemIds(this.#recipe);
    if (ids.length === 0) return;
    // The handler returns nothing, so a failed load continues with an undefined catalogue.
    const catalogue = await loadWardrobeCatalog().catch((failure: unknown) => {
      logger.warn('Wardrobe catalog unavailable; base avatar only', failure);
    });
    if (!catalogue || this.root.isDisposed()) return;
    const { pieces, hidesHair } = choosePieces(ids, catalogue.items, outfit);
    // Runs before the pieces load, so it reaches just the hair that came with the models.
    if (hidesHair) this.#hideHair();
    // Pieces load side by side and join `#worn` in the order they finish, which need not be the
    // order chosen.
    await Promise.all(pieces.map((item) => this.#wearPiece(scene, item, mount)));
  }

  async #wearPiece(
    scene: Scene,
    item: WardrobeItem,
    { modelRoot, skeleton }: Mount,
  ): Promise<void> {
    const recipe = this.#recipe;
    const colour = item.slot === 'hair' ? recipe.hairColor : recipe.velColors?.[item.slot];
    const figure = figureOf(recipe);
    try {
      this.#add(
        await wearWardrobeItem(scene, this.#name, item, modelRoot, skeleton, colour, figure),
      );
    } catch (failure) {
      // Once the scene is gone, a failed load is no longer worth a warning.
      if (!scene.isDisposed) logger.warn(`Wardrobe item ${item.id} could not be worn`, failure);
    }
  }

  #hideHair(): void {
    for (const { surface, mesh } of this.#worn) if (isHair(surface.source)) mesh.setEnabled(false);
  }

  #joinCrowd(whole: Mount, pieces: TransformNode): void {
    // `false` leaves the parents out: what counts is whether the mesh itself was hidden.
    const shown = this.#worn.filter(({ mesh }) => mesh.isEnabled(false));
    if (!StandIn.canReplace(shown)) return;
    // Hangs below `whole`, beside the pieces, so it stays visible when they are switched off.
    const standIn = new StandIn(`${this.#name}:stand-in`, shown, whole);
    this.meshes.push(standIn.mesh);
    this.#releases.push(joinCrowd(pieces, standIn), () => standIn.dispose());
  }
}

/**
 * Needs meshes whose names end in _LOD0, _LOD1 and _LOD2; if one is missing, nothing is chained.
 * At 15 metres the second is drawn, at 30 the third.
 */
function chainLevelsOfDetail(meshes: readonly Mesh[]): void {
  const [first, second, third] = [0, 1, 2].map((level) =>
    meshes.find(({ name }) => name.endsWith(`_LOD${level}`)),
  );
  if (!first || !second || !third) return;
  first.addLODLevel(LOD_DISTANCES_M.second, second);
  first.addLODLevel(LOD_DISTANCES_M.third, third);
  first.addLODLevel(LOD_DISTANCES_M.nothing, null);
}
