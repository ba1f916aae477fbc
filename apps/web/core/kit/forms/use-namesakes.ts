import { useCallback, useMemo } from 'react';
import { usePolling } from '#core/async/use-polling.ts';
import { callsStore } from '#core/calls/calls-store.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { knownMarks } from '#core/service/known-marks.ts';
import { useOptionalWorkspace } from '#core/session/workspace.tsx';
import { isolateText } from '#rules/texts/bidi.ts';

/** Beside a bare name, nothing says that its mail is missing, or offers to try again. */
const TRY_AGAIN_MS = 5000;

export function repeatedIn<Name>(names: readonly Name[]): ReadonlySet<Name> {
  const seen = new Set<Name>();
  return new Set(names.filter((name) => seen.size === seen.add(name).size));
}

/**
 * Where one of several is chosen, members of one name are told apart by their mail, or their job. It
 * takes all names that are offered, and then either id of a member; anything else that is offered
 * twice stays as it is.
 */
export function useNamesakes(names: readonly unknown[]): (id: string, name: string) => string {
  const markOf = useMarksOfNamesakes(names);
  return useCallback(
    (id, name) => {
      const mark = markOf(id, name);
      return mark ? `${name} · ${isolateText(mark)}` : name;
    },
    [markOf],
  );
}

/** Undefined for whoever shares their name with nobody. */
export function useMarksOfNamesakes(
  names: readonly unknown[],
): (id: string, name: string) => string | undefined {
  // Chats and meetings also lie over the pages, outside of every workspace.
  const reached = callsStore(({ member }) => member?.organizationId);
  const organizationId = useOptionalWorkspace()?.organizationId ?? reached;
  const repeated = useMemo(() => repeatedIn(names), [names]);
  const isWanted = repeated.size > 0;
  const marks = useResource(async () => {
    if (!organizationId || !isWanted) return null;
    const { marksOfMembers } = await import('./marks-of-members.ts');
    return marksOfMembers(organizationId);
  }, [organizationId, isWanted]);
  usePolling(marks, marks.state === 'error' ? TRY_AGAIN_MS : null);
  const { data } = marks;
  return useCallback(
    (id, name) => (repeated.has(name) ? (data ?? knownMarks()).get(id) : undefined),
    [repeated, data],
  );
}
