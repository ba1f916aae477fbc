import { logger } from '#core/kit/logger.ts';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { PACK_INDEX_PATH } from '#rules/office/catalogue/catalogue-paths.ts';
import { deepCopy } from '#rules/office/plain-data.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';
import { characterRegistry } from '#world/avatar/registry.ts';
import { builderToolStore, forgetBuildSession } from '#world/builder/tool-settings.ts';
import type { StudioHost } from '#world/engine/building/drafts.ts';
import { fetchLiveSnapshot, type LiveEntry } from '#world/engine/people/live-entry.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { AssetCatalogue } from '#world/storage/asset-catalogue.ts';
import type { OfficeRepository } from '#world/storage/offices-on-this-device.ts';
import { mark } from './marks.ts';

export interface StartOptions {
  studio?: StudioHost;
  /** Holds over a given document and over `appearance`. */
  live?: LiveEntry;
  /** Without one, the look stored on this device. */
  appearance?: CharacterRecipe;
}

export interface ChosenOffice {
  /** The engine's own copy. */
  world: WorldDocument;
  appearance: CharacterRecipe | undefined;
  joining?: { entry: LiveEntry; version: number };
}

type Repository = Pick<OfficeRepository, 'loadWorld' | 'ensureBaseline'>;

export function announceStart({ studio }: StartOptions): void {
  // The stores outlive an engine that was disposed in the middle of a fade or of an edit.
  worldUiStore.setState({
    error: null,
    stay: null,
    loading: 5,
    interactionId: null,
    navigating: false,
    fading: false,
    builder: false,
  });
  forgetBuildSession();
  builderToolStore.setState({ studio: studio !== undefined });
}

/** The live office, else the given document, else the office last used on this device. */
export async function chooseOffice(
  given: WorldDocument | undefined,
  { live, appearance }: StartOptions,
  repository: Repository,
): Promise<ChosenOffice> {
  if (live) return chooseLiveOffice(live);
  await discoverCatalogues();
  if (given) return { world: deepCopy(given), appearance };
  const world = await repository.loadWorld();
  await repository.ensureBaseline(world);
  return { world, appearance };
}

async function chooseLiveOffice(entry: LiveEntry): Promise<ChosenOffice> {
  const loading = Promise.all([fetchLiveSnapshot(entry), discoverCatalogues()]);
  warmUpWebRtc();
  const [{ snapshot, version }] = await loading;
  const appearance = toCharacterRecipe(entry.appearance);
  return { world: snapshot, appearance, joining: { entry, version } };
}

async function discoverCatalogues(): Promise<void> {
  await Promise.all([discoverAssets(), characterRegistry.discover()]);
  mark('world-catalogues');
}

async function discoverAssets(): Promise<void> {
  const catalogue = new AssetCatalogue(assetRegistry);
  await catalogue.discover(PACK_INDEX_PATH);
  await catalogue.discoverPublished();
}

/** A page's first peer connection stalls it: better behind the loading screen than in mid-walk. */
export function warmUpWebRtc(): void {
  try {
    new RTCPeerConnection().close();
  } catch (failure) {
    logger.debug('WebRTC could not be warmed up.', failure);
  }
}
