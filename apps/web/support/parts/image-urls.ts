/*
 * Fetches pictures and hands them to components as object URLs, with a module-wide cache of
 * promises so that simultaneous requests for one address share a fetch. A failed fetch, a bad
 * status or a body that is no image all become null, so callers have no rejection to handle.
 */
import { useEffect, useState } from 'react';
import { logger } from '#core/kit/logger.ts';

const IMAGE_URL_CACHE_LIMIT = 200;

const objectUrls = new Map<string, Promise<string | null>>();

/** All avatars share one request for each address. What failed is asked for again next time. */
function loadImageObjectUrl(url: string): Promise<string | null> {
  const known = objectUrls.get(url);
  if (known) return known;

  const loading: Promise<string | null> = fetchObjectUrl(url).then((objectUrl) => {
    // Removes the entry only if it is still this request; after an eviction, a newer one may hold
    // the same address.
    if (!objectUrl && objectUrls.get(url) === loading) objectUrls.delete(url);
    return objectUrl;
  });
  objectUrls.set(url, loading);
  // A Map lists keys in insertion order, so the first is the oldest added, not the least recently
  // used.
  const [oldest = ''] = objectUrls.keys();
  if (objectUrls.size > IMAGE_URL_CACHE_LIMIT) objectUrls.delete(oldest);
  return loading;
}

export function useImageObjectUrl(url: string | null | undefined): string | null {
  const [loaded, setLoaded] = useState<{ url: string; objectUrl: string | null } | null>(null);
  useEffect(() => {
    if (!url) return;
    const wanted = new AbortController();
    void loadImageObjectUrl(url).then((objectUrl) => {
      if (!wanted.signal.aborted) setLoaded({ url, objectUrl });
    });
    return () => wanted.abort();
  }, [url]);
  // Until the effect for a changed address has finished, the state still holds the previous
  // picture; comparing addresses hides it.
  return loaded && loaded.url === url ? loaded.objectUrl : null;
}

async function fetchObjectUrl(url: string): Promise<string | null> {
  try {
    const answer = await fetch(url, { credentials: url.startsWith('/') ? 'same-origin' : 'omit' });
    const body = answer.ok ? await answer.blob() : null;
    return body?.type.startsWith('image/') ? URL.createObjectURL(body) : null;
  } catch (failure) {
    logger.debug('A picture could not be fetched', failure);
    return null;
  }
}
