/*
 * Offers a way back to a draft that was set aside, whose world id waits in the store as
 * `overtakenDraft`. While that id is null nothing is drawn. Both buttons clear it; the first also
 * asks the engine to open the draft.
 */
import { Archive, X } from 'lucide-react';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { notifyFailure } from '#world/engine/notices.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';

const dismiss = () => builderToolStore.setState({ overtakenDraft: null });

/** Building began from the newer version, so the person's own work is out of sight. */
export function OvertakenDraft() {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  const worldId = builderToolStore(({ overtakenDraft }) => overtakenDraft);
  if (worldId === null) return null;

  // The id comes in as an argument, so clearing the store first does not lose it, and the hint is
  // gone while the world is still loading. A failed opening is reported as a notice.
  function open(id: string) {
    dismiss();
    engine.openSavedWorld(id, true).catch(notifyFailure);
  }

  return (
    <div className="vk-glass builder-hint builder-problem" role="status">
      <Archive />
      <p>{b('overtaken')}</p>
      <SecondaryButton size="sm" onClick={() => open(worldId)}>
        {b('openMyDraft')}
      </SecondaryButton>
      <IconButton size="sm" label={b('dismiss')} icon={<X />} onClick={dismiss} />
    </div>
  );
}
