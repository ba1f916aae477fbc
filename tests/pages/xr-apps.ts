// The headset's apps on plain canvases, with what the service has for the person who is signed in.
// In the address: "lang", and "theme" as the headset names it.
import { usePreferences } from '#core/preferences/preferences.ts';
import { productApi } from '#core/service/product-api.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { type AppScene, appScenes, clearStage } from '#xr/apps/testing/app-scenes.ts';
import { loadXrFonts } from '#xr/panels/panel-fonts.ts';
import { AsyncSlot } from '#xr/panels/slot/async-slot.ts';
import { onCanvas, testPanelContext } from '#xr/panels/testing/on-canvas.ts';
import { setPanelTheme } from '#xr/panels/theme.ts';
import { xrData } from '#xr/xr-data.ts';

const asked = new URLSearchParams(location.search);
if (asked.get('lang') === 'ar') usePreferences.setState({ language: 'ar' });
/**
 * A missing or unknown theme gives night.
 */
const isDay = asked.get('theme') === 'day';
setPanelTheme(isDay ? 'day' : 'night');
document.body.style.cssText =
  'margin:0;padding:24px;display:flex;flex-wrap:wrap;align-items:start;gap:24px';
document.body.style.background = isDay ? '#cfd6d2' : '#56605b';

await productApi.auth.session();
const { user, memberships } = await xrData.me();
/**
 * Someone without a company gets an empty id here, and the requests below are still sent with it.
 */
const org = memberships[0]?.organizationId ?? '';
const [office] = await xrData.worlds(org);
const { snapshot } = await productApi.worlds(org).snapshot(office?.id ?? '');
const world = snapshot as WorldDocument;
const { location: entrance } = worldUiStore.getState();
// Set before a panel opens. The old location is spread in so that just its floor changes, to that
// of the office's first room.
worldUiStore.setState({
  world,
  location: { ...entrance, floorId: world.rooms[0]?.floorId ?? '' },
});
const context = testPanelContext({
  org: () => org,
  me: () => ({ userId: user.id, name: user.name }),
});

// Text painted on a canvas is not redrawn when a font arrives later, so the fonts have to be there
// first.
await loadXrFonts();
// The scenes load side by side, yet their frames stand in the order of the list, because show()
// appends its frame before it first waits.
await Promise.all(appScenes().map(show));
document.body.dataset.drawn = 'true';

async function show({ panel, stage, act }: AppScene): Promise<void> {
  const frame = document.body.appendChild(document.createElement('div'));
  panel.onOpen(context);
  await loaded(panel);
  act?.(context);
  await loaded(panel);
  // From here to the end nothing is awaited. The stage is shared, and a pause would let another
  // scene clear or reset it between this one's staging and its drawing.
  clearStage();
  stage?.();
  // The first drawing knows how far there is to scroll, the second shows it.
  onCanvas(panel, context);
  const { canvas, problems } = onCanvas(panel, context);
  canvas.style.width = `${panel.width}px`;
  frame.replaceChildren(canvas);
  if (problems.length > 0) console.warn(`${panel.id}: ${problems.join('; ')}`);
}

/**
 * Looks again every 50 ms, with no time limit. It sees an "asking" flag and the slots held
 * directly in the panel's own fields, not slots nested deeper. It is called a second time in
 * show() because act may start new requests.
 */
async function loaded(panel: object): Promise<void> {
  const isLoading = () =>
    ('asking' in panel && panel.asking) ||
    Object.values(panel).some((part) => part instanceof AsyncSlot && part.state === 'loading');
  while (isLoading()) await new Promise((resolve) => setTimeout(resolve, 50));
}
