import { useAction } from '#core/async/use-action.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { templatesApi } from '#mail/editor/editor-api.ts';
import type { DesignSaver } from './design-saver.ts';

/** What was let go with the earlier design then sends what is on the screen. */
export function useSendLatest(saver: DesignSaver) {
  const { organizationId } = useWorkspace();
  const { run, busy, error } = useAction();

  /** Tells whether it worked. What could not be saved says so itself. */
  async function send(): Promise<boolean> {
    if (mailBuilderStore.getState().changes > 0) await saver.save();
    if (!saver.isSettled()) return false;
    const { id, version } = saver.state.getState().template;
    const latest = await run(() => templatesApi(organizationId).sendLatest(id, { version }));
    // A save may have overtaken it.
    saver.state.setState(({ template }) =>
      latest?.version === template.version ? { template: latest } : {},
    );
    return !!latest;
  }
  return { send, busy, error };
}
