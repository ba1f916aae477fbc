/*
 * Marks the browser tab when messages are unread, with a number before the title and a dot on the
 * icon. Both hooks change the document in an effect and undo it in the cleanup.
 */
import { useEffect } from 'react';
import { logger } from '#core/kit/logger.ts';
import { shownCount } from '#rules/texts/formats.ts';

/**
 * Has to match what `showInTitle` writes, or old numbers would pile up before the title.
 */
const COUNT_PREFIX = /^\(\d+\+?\) /;
const ICON_PX = 64;

export function useUnreadTitleBadge(count: number): void {
  useEffect(() => {
    showInTitle(count);
    // Pages set the title too.
    const observer = new MutationObserver(() => showInTitle(count));
    const title = document.querySelector('title');
    if (title) observer.observe(title, { childList: true });
    return () => {
      observer.disconnect();
      showInTitle(0);
    };
  }, [count]);
}

function showInTitle(count: number): void {
  const base = document.title.replace(COUNT_PREFIX, '');
  // Before nothing, the browser would drop the prefix's blank, and the prefix grow for ever.
  const wanted = count > 0 && base ? `(${shownCount(count)}) ${base}` : base;
  // The write wakes the observer, which calls this again; finding the title as wanted ends the
  // loop.
  if (document.title !== wanted) document.title = wanted;
}

export function useUnreadFaviconBadge(isOn: boolean): void {
  useEffect(() => {
    const link = document.querySelector<HTMLLinkElement>('link[rel~="icon"]');
    if (!link || !isOn) return;
    // Remembered once, since `href` holds the marked icon later on.
    link.dataset.original ??= link.href;
    const { original } = link.dataset;
    // Does not stop the drawing, but keeps a late result from replacing the restored icon.
    const badge = new AbortController();
    withDot(original).then(
      (marked) => badge.signal.aborted || link.setAttribute('href', marked),
      (failure) => logger.debug('The icon could not be marked', failure),
    );
    return () => {
      badge.abort();
      link.href = original;
    };
  }, [isOn]);
}

async function withDot(address: string): Promise<string> {
  const icon = new Image();
  // Not `decode`, which waits while the tab is hidden: that is when the dot matters.
  await new Promise((onload, onerror) => Object.assign(icon, { onload, onerror, src: address }));
  const canvas = Object.assign(document.createElement('canvas'), {
    width: ICON_PX,
    height: ICON_PX,
  });
  const pen = canvas.getContext('2d');
  if (!pen) return address;
  pen.drawImage(icon, 0, 0, ICON_PX, ICON_PX);
  // With radius 12 and half of the 4 px outline, the dot just touches the top and right edges: 50
  // + 14 = 64 and 14 - 14 = 0.
  pen.arc(50, 14, 12, 0, 2 * Math.PI);
  pen.fillStyle = '#dc2626';
  pen.fill();
  pen.strokeStyle = '#ffffff';
  pen.lineWidth = 4;
  pen.stroke();
  return canvas.toDataURL('image/png');
}
