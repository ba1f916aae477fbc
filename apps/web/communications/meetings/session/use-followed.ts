import { useEffect, useEffectEvent, useReducer, useState } from 'react';
import { poll } from '#core/async/poll.ts';
import { onNews } from '#core/live/use-news.ts';
import { onLookAgain } from '#core/resources/look-again.ts';

export interface Followed<Value> {
  /** Stays through a failed reload. */
  data: Value | null;
  failure: unknown;
  reload(): void;
}

/**
 * Keeps `subject` fresh: at an interval, and when the service says that something changed. No
 * `useResource`: a failure here comes with advice, and guests have no frame that would say it.
 */
export function useFollowed<Value>(
  subject: string | null,
  load: (subject: string) => Promise<Value>,
  everyMs: number,
): Followed<Value> {
  const [last, setLast] = useState<{ subject: string; data: Value | null; failure: unknown }>();
  const [revision, reload] = useReducer((count: number) => count + 1, 0);
  const fetchValue = useEffectEvent(load);

  useEffect(() => {
    if (subject === null) return setLast(undefined);
    // An overtaken answer still counts unless a newer one came: on a slow line every one is.
    const runs = { begun: 0, shown: 0 };
    const stop = poll(
      async () => {
        const run = ++runs.begun;
        const outcome = await fetchValue(subject).then(
          (data) => ({ data, failure: null }),
          (failure: unknown) => ({ failure }),
        );
        if (run < runs.shown) return;
        runs.shown = run;
        setLast((was) => ({
          data: was?.subject === subject ? was.data : null,
          subject,
          ...outcome,
        }));
      },
      { everyMs, alsoOn: ['online'] },
    );
    return () => {
      stop();
      runs.shown = Number.POSITIVE_INFINITY;
    };
  }, [subject, everyMs, revision]);

  useEffect(() => (subject === null ? undefined : onNews(reload)), [subject]);
  useEffect(() => (subject === null ? undefined : onLookAgain(reload)), [subject]);

  const known = last?.subject === subject ? last : { data: null, failure: null };
  return { data: known.data, failure: known.failure, reload };
}
