/*
 * Builds a complete HTML page with its own inline style and at most one inline script. The content
 * policy in the page's head names that script by its SHA-256 hash, so a browser refuses any other
 * script, even one that got into the markup. Title and lead texts pass through the escaping
 * template; the style and the script go in raw.
 */
import { createHash } from 'node:crypto';
import { html, raw } from 'hono/html';

export type Markup = ReturnType<typeof html>;

/**
 * Put in with raw, because browsers don't decode entities inside a style element: escaped quotes
 * would break [dir='auto'].
 */
const STYLE = `
  :root { color-scheme: light dark; font: 15px/1.5 system-ui, sans-serif; }
  body { max-width: 38rem; margin: 3rem auto; padding: 0 1rem; }
  h1 { font-size: 1.5rem; margin: 0; }
  h2 { font-size: 1rem; margin: 0.25rem 0; }
  p { margin: 0.25rem 0; white-space: pre-line; overflow-wrap: anywhere; }
  [dir='auto'] { unicode-bidi: plaintext; }
  header { margin-bottom: 1.5rem; }
  small, header p { color: light-dark(#555, #aaa); }
  .card { display: grid; gap: 0.25rem; margin: 0.75rem 0; padding: 1rem; }
  .card, button, input { border: 1px solid #8886; border-radius: 0.5rem; }
  .choices { grid-template-columns: repeat(auto-fill, minmax(14rem, 1fr)); gap: 0.5rem; }
  button, input { font: inherit; color: inherit; background: none; padding: 0.5rem 0.75rem; }
  input { min-width: 0; }
  button { cursor: pointer; }
  button:hover { background: #8882; }
  label, button small { display: grid; margin-bottom: 0.25rem; }`;

interface LocalPage {
  title: string;
  lead: [en: string, ar: string];
  body?: Markup;
  /** The only one that the page runs: it shares its origin with the application. */
  script?: string;
}

/** The frame of the pages under `/local`. Whatever is put into `html` templates gets escaped. */
export function localPage({ script, ...page }: LocalPage) {
  // The hash covers the exact text between the script tags, so even one space added there would
  // stop the script from running. Without a script, or with an empty one, the policy is 'none'.
  const scripts = script
    ? `'sha256-${createHash('sha256').update(script).digest('base64')}'`
    : "'none'";
  return html`<!doctype html>
    <html lang="en">
      <head>
        <meta charset="utf-8" />
        <meta http-equiv="Content-Security-Policy" content="script-src ${scripts}" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <link rel="icon" href="/kari.svg" />
        <title>${page.title}</title>
        <style>${raw(STYLE)}</style>
      </head>
      <body>
        <header>
          <h1>${page.title}</h1>
          <p>${page.lead[0]}</p>
          <p lang="ar" dir="rtl">${page.lead[1]}</p>
        </header>
        <main>${page.body}</main>
        ${script && raw(`<script type="module">${script}</script>`)}
      </body>
    </html>`;
}
