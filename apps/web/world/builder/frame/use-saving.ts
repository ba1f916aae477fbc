import { useEffect, useState } from 'react';
import { useAction } from '#core/async/use-action.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { officeToReplace } from '#world/state/office-stay.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

export type Saving = ReturnType<typeof useSaving>;

/** Saving and publishing, and how the last of them went. */
export function useSaving() {
  const engine = useWorldClient();
  const { run, clear, busyKey, failure } = useAction();
  // Not by `dirty`, which a saved draft clears as well.
  const [publishedRevision, setPublishedRevision] = useState<number | null>(null);
  const [replaced, setReplaced] = useState<string | null>(null);
  const worldId = worldUiStore(({ world }) => world?.worldId);

  // What went wrong with one office says nothing about the next.
  useEffect(() => clear, [worldId, clear]);

  async function publish(confirm: boolean): Promise<void> {
    try {
      if (!(await engine.publish(confirm))) return;
    } catch (refusal) {
      // The question would cover the answer.
      builderToolStore.setState({ officeConflicts: null });
      throw refusal;
    }
    const { dirty, revision } = builderToolStore.getState();
    if (!dirty) setPublishedRevision(revision);
  }

  const runPublish = (confirm: boolean) => run(() => publish(confirm), { key: 'publish' });

  return {
    publishedVersion: usePublishedVersion(publishedRevision),
    isPublishing: busyKey === 'publish',
    failure,
    dismiss: clear,
    save: () => run(() => engine.save()),
    publish() {
      const office = officeToReplace(worldUiStore.getState().stay);
      if (office) setReplaced(office.name);
      else void runPublish(false);
    },
    /** The company's office of which it is asked whether this one may take its place. */
    replaced,
    answerReplacing(isWanted: boolean) {
      setReplaced(null);
      if (isWanted) void runPublish(false);
    },
    publishDespiteConflicts: () => runPublish(true),
  };
}

/** Null while the office in sight is a draft. */
function usePublishedVersion(publishedRevision: number | null): number | null {
  const isJustPublished = builderToolStore(({ revision }) => revision === publishedRevision);
  const version = builderToolStore((tools) => tools.publishedVersion);
  const isAsPublished = builderToolStore((tools) => tools.isAsPublished);
  const companyVersion = worldUiStore(({ stay }) =>
    stay && stay.in !== 'own-layout' ? stay.office.version : null,
  );
  if (isJustPublished) return version;
  return isAsPublished ? companyVersion : null;
}
