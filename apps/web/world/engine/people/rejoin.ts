/*
 * Moves the person into a live session, behind a fade, and offers two ways there: going back to
 * the company's office and showing a new look to the others. The steps run in a fixed order:
 * fetch, preserve the current world, open the new one, dress, attach and wait for the join.
 * `Presence` is told for the whole time that a rejoin runs.
 */
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import type { OfficeDocument } from '#rules/office/editing/office-document.ts';
import { LOCAL_CHARACTER } from '#rules/office/world-document.ts';
import { toCharacterRecipe, toCompactAppearance } from '#world/avatar/conversions.ts';
import type { BuildMode } from '#world/engine/building/build-mode.ts';
import type { Drafts } from '#world/engine/building/drafts.ts';
import type { Following } from '#world/engine/building/newer-version.ts';
import type { SyncQueue } from '#world/engine/building/sync-queue.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import type { Fade } from '#world/engine/movement/fade.ts';
import type { Movement } from '#world/engine/movement/movement.ts';
import { closeOverlay, notify, notifyFailure } from '#world/engine/notices.ts';
import type { Appearance } from './appearance.ts';
import { awaitJoin, fetchLiveSnapshot, type LiveEntry } from './live-entry.ts';
import type { Presence } from './presence.ts';

interface Parts {
  lifetime: Lifetime;
  document: Pick<OfficeDocument, 'setCharacter'>;
  sync: Pick<SyncQueue, 'settled'>;
  fade: Pick<Fade, 'during'>;
  drafts: Pick<Drafts, 'preserveCurrentWorld'>;
  buildMode: Pick<BuildMode, 'openWorldState'>;
  following: Pick<Following, 'catchUp'>;
  presence: Pick<Presence, 'attach' | 'joinedOffice' | 'stay' | 'isRejoining'>;
  appearance: Pick<Appearance, 'current' | 'dress' | 'keep'>;
  movement: Pick<Movement, 'settleCamera'>;
}

/** When the office cannot be fetched, the person stays in the session that they had. */
export async function rejoin(entry: LiveEntry, parts: Parts): Promise<void> {
  const { fade, presence, following } = parts;
  // Set before the fade begins, so corrections in the meantime jump at once and a passing own
  // layout is not published.
  presence.isRejoining = true;
  try {
    await fade.during(() => enter(entry, parts));
  } finally {
    // Runs after a failure, too; otherwise corrections would stay without a fade. Catching up
    // follows once the flag is off.
    presence.isRejoining = false;
    following.catchUp();
  }
}

async function enter(entry: LiveEntry, parts: Parts): Promise<void> {
  const { lifetime, sync, drafts, buildMode, appearance, presence, movement } = parts;
  // Fetched before anything is changed, so a failure here leaves world and session as they were.
  const { snapshot, version } = await lifetime.unlessOver(fetchLiveSnapshot(entry));
  // Lets the queue settle before the current world is preserved and replaced.
  await sync.settled();
  // A full device keeps nobody away from the others: the draft is held in memory, too.
  await lifetime.unlessOver(drafts.preserveCurrentWorld().catch(notifyFailure));
  await buildMode.openWorldState(snapshot, { build: false });
  await lifetime.unlessOver(appearance.dress(toCharacterRecipe(entry.appearance)));
  // Attached only once the new world is open and the avatar dressed, so that what the service
  // reports meets the right scene.
  presence.attach(entry, version, snapshot.name);
  // A failed or slow connection gives null here and does not throw, so the person enters the
  // office anyway.
  await lifetime.unlessOver(awaitJoin(lifetime.signal));
  // Waits for the join, because a correction may still have moved the player.
  movement.settleCamera();
}

/** Opening an office from the library ends the live session; this begins another. */
export async function returnToCompany(parts: Parts): Promise<void> {
  // Looks at the stay and not at the joined office, since a person in an own layout is no longer
  // joined.
  const office = parts.presence.stay?.office;
  if (!office) return;
  await rejoin({ ...office, appearance: toCompactAppearance(parts.appearance.current()) }, parts);
}

/** A look travels only with a join, so the others see it after joining again. */
export async function saveAppearance(recipe: CharacterRecipe, parts: Parts): Promise<void> {
  const { lifetime, presence, appearance, document, sync } = parts;
  // Read before the first wait, so the place where saving began decides between joining again and
  // changing the document.
  const office = presence.joinedOffice;
  await lifetime.unlessOver(appearance.keep(recipe));
  if (office) {
    await rejoin({ ...office, appearance: toCompactAppearance(recipe) }, parts);
  } else {
    // Without a joined office the look goes into the document, and the queue must settle before
    // success is announced.
    document.setCharacter({ ...LOCAL_CHARACTER, appearance: recipe });
    await sync.settled();
  }
  // Reached only if everything above succeeded; after a failure the overlay stays open and no
  // success is reported.
  closeOverlay();
  notify('appearanceSaved');
}
