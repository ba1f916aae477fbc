import { useEffect, useMemo, useRef } from 'react';
import type { Envelope } from '#contracts/sign/sign.ts';
import { useKeptBelow } from '#core/kit/forms/use-question-before-closing.ts';
import { followNews, useNews } from '#core/live/use-news.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { hasCode } from '#core/service/api-error.ts';
import { useSignApi } from '#sign/sign-api.ts';

export type DraftSource = ReturnType<typeof useDraftSource>;

/** By request, what ends the looks at it that began when its page was left. */
const looks = new Map<string, () => void>();

/**
 * What the service tells of a request passes through here: once it is no draft any more, and its page
 * is left, all that was written for it is forgotten. It may be sent in another tab or by a colleague,
 * so this goes on for as long as the browser would ask about something unsaved on other pages.
 */
export function useDraftSource(id: string) {
  const api = useSignApi();
  const kept = useKeptBelow(`envelope/${id}`);

  const isShown = useRef(false);
  const isSent = useRef(false);

  const { hear, load } = useMemo(() => {
    function hear(envelope: Envelope): Envelope {
      isSent.current = envelope.status !== 'draft';
      if (isSent.current && !isShown.current) kept.forget();
      return envelope;
    }
    async function load(): Promise<Envelope> {
      try {
        return hear(await api.envelope(id));
      } catch (failure) {
        if (hasCode(failure, 'NOT_FOUND')) kept.forget();
        throw failure;
      }
    }
    return { hear, load };
  }, [api, id, kept]);
  const resource = useResource(load, [load]);
  useNews(resource.reload);

  useEffect(() => {
    looks.get(id)?.();
    isShown.current = true;
    return () => {
      isShown.current = false;
      if (isSent.current) kept.forget();
      const end = followNews(() => {
        if (kept.isAskedAbout()) load().catch(() => undefined);
        else end();
      });
      looks.set(id, end);
    };
  }, [id, kept, load]);

  return { resource, hear, load };
}
