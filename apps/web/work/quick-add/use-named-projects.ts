/*
 * Looks up the projects a line may name, once typing pauses, and also hands out the search itself
 * for a caller who cannot wait. Without the right to read projects, both give none and no search
 * is sent.
 */
import { useCallback } from 'react';
import type { Named } from '#contracts/work/work.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { PROJECTS } from '#work/model/project-choice.ts';
import { useWorkPermissions } from '#work/model/work-hooks.ts';
import { projectsNamedIn } from './parse-quick-add.ts';

/**
 * One shared array, so that a memo depending on it does not run again on each render.
 */
const NONE: readonly Named[] = [];

/** Those that "#name" in the line may mean, and how to ask for them without waiting for a pause. */
export function useNamedProjects(text: string) {
  const { organizationId } = useWorkspace();
  const mayRead = useWorkPermissions().has('projects.read');
  const find = useCallback(
    async (line: string) =>
      mayRead ? projectsNamedIn(line, (text) => PROJECTS.search(organizationId, text)) : NONE,
    [organizationId, mayRead],
  );
  const settled = useDebouncedValue(text);
  return { projects: useResource(() => find(settled), [find, settled]).data ?? NONE, find };
}
