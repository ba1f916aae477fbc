// A page that does nothing but open an office: the headquarters, with "?live=SLUG" an office of
// the signed-in person's company, with "?closed" none until a test asks for one. With "&blind" no
// pixels are computed, so that several browsers can walk at once without a graphics card.
import { useLiveStore } from '#core/live/live-store.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { productApi } from '#core/service/product-api.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import type { LiveEntry } from '#world/engine/people/live-entry.ts';
import type { StartOptions } from '#world/engine/start/choose-office.ts';
import { type EngineOnPage, mountEngine } from '#world/engine/testing/engine-on-page.ts';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';
import { worldAnchorStore } from '#world/state/anchor-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { OfficeRepository } from '#world/storage/offices-on-this-device.ts';

declare global {
  interface Window {
    office: EngineOnPage;
    stores: typeof stores;
    openOffice: typeof openOffice;
  }
}

const stores = {
  ui: worldUiStore,
  anchors: worldAnchorStore,
  builder: builderToolStore,
  live: useLiveStore,
  preferences: usePreferences,
};

function openOffice(world?: WorldDocument, options?: StartOptions): Promise<void> {
  window.office = mountEngine('100vw', '100vh');
  return window.office.engine.start(world, options);
}

async function liveEntry(slug: string): Promise<LiveEntry> {
  const org = (await productApi.me.get()).memberships[0]?.organizationId ?? '';
  const world = (await productApi.worlds(org).list()).find((row) => row.slug === slug);
  return { org, worldId: world?.id ?? '', appearance: { presetId: 'casual' } };
}

Object.assign(window, { stores, openOffice });

const query = new URLSearchParams(location.search);
if (query.has('blind')) skipDrawing();
const slug = query.get('live');
if (slug) void openOffice(undefined, { live: await liveEntry(slug) });
else if (!query.has('closed')) {
  void openOffice(await new OfficeRepository().loadTemplate('vk-headquarters'));
}
