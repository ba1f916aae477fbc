/*
 * Tells someone standing in the company's office that a higher version than theirs has been
 * announced, until they dismiss it.
 */
import { Megaphone, X } from 'lucide-react';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';

/** The service would refuse to publish over it. */
export function NewerVersion() {
  const { b } = useBuilderText();
  const announced = builderToolStore(({ announcedVersion }) => announcedVersion);
  const own = worldUiStore(({ stay }) => (stay?.in === 'company' ? stay.office.version : null));
  // With version 4 in sight, an announced 5 shows the hint, while 4 or lower does not. Anywhere
  // but in the company's office there is no version to compare, so nothing is shown. Dismissing
  // sets the announcement to null, and the next one can show again.
  if (announced === null || own === null || announced <= own) return null;
  return (
    <div className="vk-glass builder-hint builder-problem" role="status">
      <Megaphone />
      <p>{b('publishedMeanwhile')}</p>
      <IconButton
        size="sm"
        label={b('dismiss')}
        icon={<X />}
        onClick={() => builderToolStore.setState({ announcedVersion: null })}
      />
    </div>
  );
}
