/*
 * Builds the HTML document in which the widget designer shows its preview: a style sheet, a script
 * and an otherwise empty body. The script fills the body once the designer sends it something to
 * draw. Looks that depend on the widget are left to custom properties and data attributes, which
 * the script sets, so the page itself takes only the origin for images.
 */
import { html, raw } from 'hono/html';
import { PREVIEW_SCRIPT } from './preview-script.ts';

/**
 * `--accent` and `--on-accent` are set on the body by the script, and `--size` on the launcher.
 * `data-theme` and `data-mobile` choose the dark colours and the full-bleed panel. Renaming one of
 * these here means renaming it in the script too.
 */
const STYLE = `
* { box-sizing: border-box; margin: 0; }
body { --paper: #fff; --ink: #1b1f1d; --soft: #f1f3f2; --quiet: #5c6561;
  block-size: 100vh; overflow: hidden; background: #e6e9e7; color: var(--ink);
  font: 14px/1.45 system-ui, sans-serif; overflow-wrap: anywhere; }
body[data-theme=dark] { --paper: #191d1b; --ink: #eef1ef; --soft: #292f2c; --quiet: #a7b0ab; background: #0f1211; }
main { position: fixed; inset: 16px; display: flex; flex-direction: column; overflow: hidden;
  border-radius: 16px; background: var(--paper); box-shadow: 0 6px 24px #0003; }
body[data-mobile=true] main { inset: 0; border-radius: 0; }
header { display: grid; gap: 4px; padding: 18px; background: var(--accent); color: var(--on-accent); }
h1 { font-size: 21px; }
img { max-inline-size: 120px; block-size: 24px; object-fit: contain; vertical-align: middle; }
section { display: grid; flex: 1; align-content: start; gap: 8px; padding: 14px; overflow: auto; }
small { display: block; color: var(--quiet); font-size: 12px; }
.row, .field, .theirs, .mine { padding: 9px 12px; border-radius: 12px; background: var(--soft); }
.field { background: none; box-shadow: inset 0 0 0 1px #8885; color: var(--quiet); }
.theirs, .mine { max-inline-size: 85%; justify-self: start; }
.mine { justify-self: end; background: var(--accent); color: var(--on-accent); }
footer { display: grid; gap: 6px; padding: 0 14px 12px; }
footer small { text-align: center; }
.launcher { position: fixed; display: flex; align-items: center; justify-content: center; gap: 8px;
  block-size: var(--size); min-inline-size: var(--size); border-radius: 99px; font-weight: 600;
  box-shadow: 0 4px 14px #0004; }
.launcher.pill { padding-inline: 20px; }
.launcher i { inline-size: 20px; block-size: 18px; border: 2px solid; border-radius: 9px 9px 9px 2px; }
`;

/** Stands in for the widget inside the designer. It stores nothing, and draws what it is sent. */
export function previewPage(imageOrigin: string) {
  // `html` escapes what is put in, as the image origin needs; `raw` keeps the quotes and angle
  // brackets of the style and script intact. The script reads `data-images` to resolve image
  // addresses.
  return html`<!doctype html>
    <html lang="en" data-images="${imageOrigin}">
      <head>
        <meta charset="utf-8" />
        <title>Website chat · دردشة الموقع</title>
        <style>${raw(STYLE)}</style>
      </head>
      <body>
        <script type="module">${raw(PREVIEW_SCRIPT)}</script>
      </body>
    </html>`;
}
