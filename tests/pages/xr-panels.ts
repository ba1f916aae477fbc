// Headset panels on plain canvases. In the address: "lang", and "theme" as the headset names it.
import { onCanvas } from '#xr/panels/testing/on-canvas.ts';
import { WIDGET_PANELS } from '#xr/panels/testing/widget-panels.ts';
import { setPanelTheme } from '#xr/panels/theme.ts';
import { loadXrFonts } from '#xr/rules/panel-fonts.ts';

const theme = new URLSearchParams(location.search).get('theme');
setPanelTheme(theme === 'day' ? 'day' : 'night');
document.body.style.cssText =
  'margin:0;padding:24px;display:flex;flex-wrap:wrap;align-items:start;gap:24px';
document.body.style.background = theme === 'day' ? '#cfd6d2' : '#56605b';

await loadXrFonts();
for (const panel of WIDGET_PANELS) {
  const { canvas, problems } = onCanvas(panel);
  canvas.style.width = `${panel.width}px`;
  document.body.append(canvas);
  if (problems.length > 0) console.warn(`${panel.id}: ${problems.join('; ')}`);
}
document.body.dataset.drawn = 'true';
