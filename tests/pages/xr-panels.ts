// Headset panels on plain canvases. In the address: "lang", and "theme" as the headset names it.
import { ENTRY_PANELS } from '#xr/entry/testing/entry-panels.ts';
import { loadXrFonts } from '#xr/panels/panel-fonts.ts';
import { onCanvas, testPanelContext } from '#xr/panels/testing/on-canvas.ts';
import { WIDGET_PANELS } from '#xr/panels/testing/widget-panels.ts';
import { setPanelTheme } from '#xr/panels/theme.ts';
import { BUILD_PANELS } from '#xr/surroundings/testing/build-panels.ts';

const theme = new URLSearchParams(location.search).get('theme');
setPanelTheme(theme === 'day' ? 'day' : 'night');
document.body.style.cssText =
  'margin:0;padding:24px;display:flex;flex-wrap:wrap;align-items:start;gap:24px';
document.body.style.background = theme === 'day' ? '#cfd6d2' : '#56605b';

await loadXrFonts();
/**
 * One timer shared by the panels, so a paint of any of them puts off the mark.
 */
let lastPaint: ReturnType<typeof setTimeout> | undefined;
// Each panel has its own frame and its own paint, so a late picture redraws that panel alone.
for (const panel of [...WIDGET_PANELS, ...BUILD_PANELS, ...ENTRY_PANELS]) {
  const frame = document.body.appendChild(document.createElement('div'));
  // Again for every picture that arrives.
  const paint = () => {
    clearTimeout(lastPaint);
    // The page counts as drawn after 500 ms without a paint. A picture that comes later still is
    // painted, but the mark stays.
    lastPaint = setTimeout(() => document.body.setAttribute('data-drawn', ''), 500);
    // paint hands itself over as invalidate, which is how a panel asks to be drawn again. The new
    // canvas then takes the place of the old one in the frame.
    const { canvas, problems } = onCanvas(panel, testPanelContext({ invalidate: paint }));
    canvas.style.width = `${panel.width}px`;
    frame.replaceChildren(canvas);
    if (problems.length > 0) console.warn(`${panel.id}: ${problems.join('; ')}`);
  };
  paint();
}
