import { useEffect, useMemo, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { escapeHtml } from '#mailbox/kit/text-rules.ts';
import { withParts } from './long-texts.ts';
import { makeReadable } from './readable-mail.ts';

const FIRST_HEIGHT = 160;
const MAX_HEIGHT = 20_000;
/** It fits on every usual sheet. */
const PAPER_WIDTH = '600px';

const POLICY =
  "default-src 'none'; script-src 'none'; object-src 'none'; form-action 'none'; img-src 'self' data:; style-src 'unsafe-inline'; font-src data:; media-src 'none'; frame-src 'none'";

/** What was measured for a wider place gives way. */
const FITTING = `& table{table-layout:auto!important}& :is(div,table){min-width:auto!important;max-width:100%!important}
& table[data-wide]{width:100%!important}& :is(td,th)[data-wide]{width:auto!important}`;

// Only words that no cell could hold are broken: a wide table scrolls, and is never squeezed.
// A bar at the side would narrow the text, which then needs more height than was measured.
const STYLE = `:root{overflow:auto hidden!important;color-scheme:light!important;print-color-adjust:exact}
:root[data-cut]{overflow:auto!important}:root[data-paper] [data-part]{content-visibility:visible}
body{box-sizing:border-box;margin:0;background:Canvas;color:CanvasText;padding:12px 16px;font:14px/1.55 system-ui,-apple-system,"Segoe UI","Noto Sans Arabic",sans-serif;overflow-wrap:break-word}
img{max-width:100%!important;height:auto}table{max-width:100%}pre,pre *{white-space:pre-wrap!important}
/* What lay on a picture would cover the text. */body *{position:static!important;mix-blend-mode:normal!important;writing-mode:horizontal-tb!important}
table,table *{overflow-wrap:break-word;word-break:normal!important}
[data-part]{display:block!important;content-visibility:auto;contain-intrinsic-size:auto 10000px}
blockquote:where(:not([style*=border])){margin-inline:8px 0;padding-inline-start:12px;border-inline-start:2px solid GrayText}
/* Always to be seen, since a cut-off table looks complete. */
::-webkit-scrollbar{height:10px}::-webkit-scrollbar-thumb{border-radius:5px;background:#8888}
@media(max-width:640px){body{${FITTING}}
blockquote{margin-inline:0!important;padding-inline:8px 0!important}blockquote blockquote blockquote{padding-inline-start:3px!important}}
body[data-fits]{${FITTING}}`;

function messageDocument(html: string, direction: string): string {
  return `<!doctype html><html dir="${escapeHtml(direction)}"><head><meta charset="utf-8">
<meta http-equiv="Content-Security-Policy" content="${POLICY}">
<meta name="referrer" content="no-referrer"><meta name="color-scheme" content="light">
<base target="_blank"><style>${STYLE}</style></head><body>${withParts(html)}</body></html>`;
}

export function MessageFrame({
  html,
  direction,
  title,
}: {
  html: string;
  direction: string;
  title: string;
}) {
  const source = useMemo(() => messageDocument(html, direction), [html, direction]);
  const [height, setHeight] = useState(FIRST_HEIGHT);
  const observer = useRef<ResizeObserver>(null);
  const printing = useRef<AbortController>(null);
  useEffect(
    () => () => {
      observer.current?.disconnect();
      printing.current?.abort();
    },
    [],
  );

  function follow(frame: HTMLIFrameElement) {
    const content = frame.contentDocument;
    observer.current?.disconnect();
    if (!content?.body) return;
    makeReadable(content.body);
    const measure = () => {
      // Below a table that is wider than the frame.
      const scrollbar = frame.clientHeight - content.documentElement.clientHeight;
      // A document is never shorter than its frame, so the frame gives way while it is measured.
      const before = frame.style.height;
      frame.style.height = '0';
      // The body tells its own height as it was before it was made smaller.
      const zoom = Number(content.body.style.zoom) || 1;
      const needed = Math.max(
        content.documentElement.scrollHeight,
        content.body.scrollHeight * zoom,
      );
      frame.style.height = before;
      const isPaper = 'paper' in content.documentElement.dataset;
      const limit = isPaper ? Number.POSITIVE_INFINITY : MAX_HEIGHT;
      content.documentElement.toggleAttribute('data-cut', needed > limit);
      if (needed > 0) setHeight(Math.min(needed + scrollbar + 4, limit));
    };
    measure();
    // On paper nobody could scroll to what a narrower frame pushes out below, or to the side.
    const measureAt = (width: string) => () => {
      frame.style.width = width;
      const { body, documentElement: page } = content;
      page.toggleAttribute('data-paper', width !== '');
      body.style.zoom = '';
      const excess = page.scrollWidth / page.clientWidth;
      // Letters don't shrink quite as much as their lines.
      if (width && excess > 1) body.style.zoom = String(0.97 / excess);
      flushSync(measure);
    };
    printing.current?.abort();
    printing.current = new AbortController();
    const { signal } = printing.current;
    window.addEventListener('beforeprint', measureAt(PAPER_WIDTH), { signal });
    window.addEventListener('afterprint', measureAt(''), { signal });
    observer.current = new ResizeObserver(measure);
    observer.current.observe(content.body);
  }

  return (
    <div className="mb-frame" style={{ height }}>
      <iframe
        // The same origin lets the page measure it, and is safe only without scripts.
        sandbox="allow-same-origin allow-popups allow-popups-to-escape-sandbox"
        referrerPolicy="no-referrer"
        srcDoc={source}
        title={title}
        onLoad={(event) => follow(event.currentTarget)}
      />
    </div>
  );
}
